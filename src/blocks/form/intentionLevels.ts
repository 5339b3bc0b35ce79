import { onScopeDispose, reactive, ref, watch } from 'vue'
import { getIntentionLevel } from '@/common/api/module/configManage'
import type { Id } from '@/common/api/types/common'
import type { IntentionLevel } from '@/common/api/types/configManage'
import { looseEqual } from '@/common/helpers/looseEqual'
import { dateFormat } from '@/common/helpers/tools'
import { createRetryingLoader } from '@/common/helpers/createRetryingLoader'
import { useStore } from '@/store'

/**
 * The intention levels of a region, which may differ: of purchase leads (1), work orders (2) or sales leads (3). An
 * empty region is that of the scope; undefined asks for none. `loaded` hears of each new list.
 */
export function useIntentionLevels(
  type: 1 | 2 | 3,
  regionId: () => Id | null | undefined,
  onLoaded?: () => void,
) {
  const store = useStore()
  const levels = ref<IntentionLevel[]>([])
  // Without a level the form can't be saved, and leaving it would lose what was typed.
  const ask = createRetryingLoader(
    control => getIntentionLevel({ regionId: regionId() || store.scope.regionId, type, ...control }),
    ({ data }) => {
      levels.value = data ?? []
      onLoaded?.()
    },
  )
  watch(regionId, region => (region === undefined ? ask.stop() : void ask()), { immediate: true })
  onScopeDispose(ask.stop)

  /** When a level asks for the next follow-up, counted from today; empty without a level. */
  function getNextDate(code: unknown): string {
    if ((code ?? '') === '') return ''
    const { day } = levels.value.find(level => looseEqual(level.code, code)) ?? {}
    const date = new Date()
    date.setDate(date.getDate() + Number(day ?? 0))
    return dateFormat('YYYY-mm-dd', date)
  }
  return reactive({ levels, getNextDate })
}
