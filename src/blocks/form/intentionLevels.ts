import { onScopeDispose, reactive, ref, watch } from 'vue'
import { getIntentionLevel } from '@/common/api/module/configManage'
import type { Id } from '@/common/api/types/common'
import type { IntentionLevel, IntentionLevelType } from '@/common/api/types/configManage'
import { looseEqual } from '@/common/helpers/looseEqual'
import { dateFormat } from '@/common/helpers/tools'
import { createRetryingLoader } from '@/common/helpers/createRetryingLoader'
import { useStore } from '@/store'

/**
 * Loads the intention levels of a region for purchase leads, tickets or sales leads. If the region id is empty, the
 * region of the current scope is used. If it is undefined, nothing is loaded. `onLoaded` is called after each load.
 */
export function useIntentionLevels(
  type: IntentionLevelType,
  getRegionId: () => Id | null | undefined,
  onLoaded?: () => void,
) {
  const store = useStore()
  const levels = ref<IntentionLevel[]>([])
  // Retry until the levels have loaded. The form can't be saved without a level, so the user would lose their input.
  const loadLevels = createRetryingLoader(
    requestOptions => {
      const regionId = getRegionId() || store.scope.regionId
      return getIntentionLevel({ regionId, type, ...requestOptions })
    },
    ({ data }) => {
      levels.value = data ?? []
      onLoaded?.()
    },
  )
  watch(
    getRegionId,
    regionId => {
      if (regionId === undefined) loadLevels.stop()
      else void loadLevels()
    },
    { immediate: true },
  )
  onScopeDispose(loadLevels.stop)

  /**
   * Returns the date of the next follow-up. The level decides after how many days the customer must be contacted again.
   * Returns an empty text if no level is chosen.
   */
  function getNextDate(levelCode: unknown): string {
    const isLevelMissing = (levelCode ?? '') === ''
    if (isLevelMissing) return ''
    const { day: daysUntilFollowUp } = levels.value.find(level => looseEqual(level.code, levelCode)) ?? {}
    const date = new Date()
    date.setDate(date.getDate() + Number(daysUntilFollowUp ?? 0))
    return dateFormat('YYYY-mm-dd', date)
  }
  return reactive({ levels, getNextDate })
}
