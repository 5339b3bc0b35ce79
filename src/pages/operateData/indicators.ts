import { computed } from 'vue'
import { useDisplayedChoice } from '@/blocks/record/displayedChoice'
import type { IndicatorBlock } from '@/common/api/types/biManage'
import type { StoreChoice } from '@/manageCommon/commonChooseStore/storeChoice'
import { onShow, usePage, type Page } from '@/runtime'
import { useUserInfoStore } from '@/store'

/** Returns the name of the selected store or region, or "全部" if the user has selected all of them. */
export const getScopeName = ({ storeName, areaName }: StoreChoice) => storeName || areaName || '全部'

/** Returns the region and the store to which the user belongs. */
function getUserStore(): StoreChoice {
  const { regionId, regionName, storeId, storeName } = useUserInfoStore().userInfo
  return { areaID: regionId, areaName: regionName, storeID: storeId, storeName }
}

/**
 * Lets the user choose the region or store whose indicators a screen shows. The choice applies only to this screen, not to
 * the rest of the app. `onScopeChange` must load the indicators of the new region or store.
 */
export function useIndicatorScope(onScopeChange: () => unknown, initialScope = getUserStore()) {
  const page = usePage()
  const scope = useDisplayedChoice(initialScope)
  let hasNewScope = false
  const scopeName = computed(() => getScopeName(scope.displayed))

  /** Opens the screen on which the user chooses a region or a store. */
  async function chooseScope() {
    // "nocache" means that the choice doesn't apply to the whole app.
    const query = { type: 'nocache', isShowAll: true, storeId: scope.selected.storeID ?? '' }
    const picker = await page.open('/manageCommon/commonChooseStore/commonChooseStore', query)
    picker.on('onChangeChooseStore', choice => {
      scope.selected = choice
      hasNewScope = true
    })
  }
  // Load the indicators only after the picker has closed. A loading overlay is not visible while the picker covers this screen.
  onShow(() => {
    if (hasNewScope) void onScopeChange()
    hasNewScope = false
  })

  /**
   * Returns the request parameters for a region or store. Each request contains the region that is selected in the app, unless
   * it has a region of its own or `regionDisabled`. So `regionDisabled` is needed to get the indicators of all regions.
   */
  const toScopeQuery = ({ areaID, storeID } = scope.selected) => {
    const region = areaID ? { regionId: areaID } : { regionDisabled: true }
    return { storeId: storeID || '', ...region }
  }
  return { scope, scopeName, chooseScope, toScopeQuery }
}

/** Opens a panel that explains the given indicators of a block. */
export const openIndicatorHelp = (page: Page, { typeName }: IndicatorBlock, indicators: object[]) =>
  page.open('/manageCommon/commonMessagePopup/commonMessagePopup', {
    param: { typeName: `${typeName}指标说明`, list: indicators },
  })
