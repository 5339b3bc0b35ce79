import { computed } from 'vue'
import { useDisplayedChoice } from '@/blocks/record/displayedChoice'
import type { IndicatorBlock } from '@/common/api/types/biManage'
import type { StoreChoice } from '@/manageCommon/commonChooseStore/storeChoice'
import { onShow, usePage, type Page } from '@/runtime'
import { useUserInfoStore } from '@/store'

/** Returns the name of the selected store or region, or "全部" if the user has selected all of them. */
export const getScopeName = ({ storeName, areaName }: StoreChoice) => storeName || areaName || '全部'

function getUserStore(): StoreChoice {
  const { regionId, regionName, storeId, storeName } = useUserInfoStore().userInfo
  return { areaID: regionId, areaName: regionName, storeID: storeId, storeName }
}

/**
 * The region or store whose indicators a screen shows. The user can select another one on this screen without changing
 * the scope of the app. `onScopeChange` is called after that, to load the indicators again.
 */
export function useIndicatorScope(onScopeChange: () => unknown, initialScope = getUserStore()) {
  const page = usePage()
  const scope = useDisplayedChoice(initialScope)
  let hasNewScope = false
  const scopeName = computed(() => getScopeName(scope.displayed))

  async function chooseScope() {
    const query = { type: 'nocache', isShowAll: true, storeId: scope.selected.storeID ?? '' }
    const picker = await page.open('/manageCommon/commonChooseStore/commonChooseStore', query)
    picker.on('onChangeChooseStore', choice => {
      scope.selected = choice
      hasNewScope = true
    })
  }
  // Load only now that the picker has closed. While it covers this screen, the loading overlay would not be shown.
  onShow(() => {
    if (hasNewScope) void onScopeChange()
    hasNewScope = false
  })

  /**
   * Returns the request parameters for a region or store. If all of them are selected, `regionDisabled` keeps the request
   * layer from adding the region of the app's scope.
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
