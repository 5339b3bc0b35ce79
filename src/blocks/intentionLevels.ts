import { reactive, ref, watch } from 'vue'
import { getIntentionLevel } from '@/common/api/module/configManage'
import { logFault } from '@/common/helpers/logFault'
import { dateFormat } from '@/common/helpers/tools'
import { useStore, type Id } from '@/store'

export interface IntentionLevel {
  code: Id
  name: string
  /** Days until the next follow-up. */
  day?: number
}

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
  watch(
    regionId,
    async region => {
      if (region === undefined) return
      const question = ++asked
      try {
        const { data } = await getIntentionLevel({ regionId: region || store.storeInfo.areaID, type })
        if (question !== asked) return
        levels.value = (data ?? []) as IntentionLevel[]
        loaded?.()
      } catch (error) {
        logFault(error)
      }
    },
    { immediate: true },
  )

  /** When a level asks for the next follow-up, counted from today; empty without a level. */
  function nextDate(code: unknown): string {
    if ((code ?? '') === '') return ''
    const { day } = levels.value.find(level => String(level.code) === String(code)) ?? {}
    const date = new Date()
    date.setDate(date.getDate() + Number(day ?? 0))
    return dateFormat('YYYY-mm-dd', date)
  }
  return reactive({ levels, nextDate })
}
