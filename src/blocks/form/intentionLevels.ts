import { onScopeDispose, reactive, ref, watch } from 'vue'
import { getIntentionLevel } from '@/common/api/module/configManage'
import type { RequestControl } from '@/common/api/request'
import type { Id } from '@/common/api/types/common'
import type { IntentionLevel } from '@/common/api/types/configManage'
import { logFault } from '@/common/helpers/logFault'
import { same } from '@/common/helpers/same'
import { dateFormat } from '@/common/helpers/tools'
import { useStore } from '@/store'

/**
 * The intention levels of a region, which may differ: of purchase leads (1), work orders (2) or sales leads (3). An
 * empty region is that of the scope; undefined asks for none. `loaded` hears of each new list.
 */
export function useIntentionLevels(
  type: 1 | 2 | 3,
  regionId: () => Id | null | undefined,
  loaded?: () => void,
) {
  const store = useStore()
  const levels = ref<IntentionLevel[]>([])
  let asked = 0
  let again: ReturnType<typeof setTimeout> | undefined

  async function load(region: Id | null | undefined, quietly: RequestControl = {}): Promise<void> {
    clearTimeout(again)
    const question = ++asked
    if (region === undefined) return
    try {
      const answer = await getIntentionLevel({
        regionId: region || store.scope.regionId,
        type,
        ...quietly,
      })
      if (question !== asked) return
      levels.value = answer.data ?? []
      loaded?.()
    } catch (error) {
      logFault(error)
      // Without a level the form can't be saved, and leaving it would lose what was typed.
      const retry = () => void load(region, { hideLoading: true, hideErrorToast: true })
      if (question === asked) again = setTimeout(retry, 5000)
    }
  }
  watch(regionId, region => void load(region), { immediate: true })
  onScopeDispose(() => void load(undefined))

  /** When a level asks for the next follow-up, counted from today; empty without a level. */
  function nextDate(code: unknown): string {
    if ((code ?? '') === '') return ''
    const { day } = levels.value.find(level => same(level.code, code)) ?? {}
    const date = new Date()
    date.setDate(date.getDate() + Number(day ?? 0))
    return dateFormat('YYYY-mm-dd', date)
  }
  return reactive({ levels, nextDate })
}
