import { computed } from 'vue'
import { useDisplayedChoice } from '@/blocks/record/displayedChoice'
import type { IndicatorBlock } from '@/common/api/types/biManage'
import type { StoreChoice } from '@/manageCommon/commonChooseStore/storeChoice'
import { onShow, usePage, type Page } from '@/runtime'
import { useUserInfoStore } from '@/store'

export const placeName = ({ storeName, areaName }: StoreChoice) => storeName || areaName || '全部'

function ownStore(): StoreChoice {
  const { regionId, regionName, storeId, storeName } = useUserInfoStore().userInfo
  return { areaID: regionId, areaName: regionName, storeID: storeId, storeName }
}

/** Whose figures are shown: at first those of the user's own store. The scope of the app stays as it is. */
export function useFigureScope(changed: () => unknown, first = ownStore()) {
  const page = usePage()
  const scope = useDisplayedChoice(first)
  let isChanged = false
  const scopeName = computed(() => placeName(scope.displayed))

  async function choose() {
    const query = { type: 'nocache', isShowAll: true, storeId: scope.selected.storeID ?? '' }
    const chooser = await page.open('/manageCommon/commonChooseStore/commonChooseStore', query)
    chooser.on('onChangeChooseStore', choice => {
      scope.selected = choice
      isChanged = true
    })
  }
  // Once the chooser has gone the user sees that they are on their way.
  onShow(() => {
    if (isChanged) void changed()
    isChanged = false
  })

  /** All stores are all of them: the app's region stays out of it. */
  const query = ({ areaID, storeID } = scope.selected) => ({
    storeId: storeID || '',
    ...(areaID ? { regionId: areaID } : { regionDisabled: true }),
  })
  return { scope, scopeName, choose, query }
}

/** Says what the figures of a block mean. */
export const explain = (page: Page, { typeName }: IndicatorBlock, list: object[]) =>
  page.open('/manageCommon/commonMessagePopup/commonMessagePopup', {
    param: { typeName: `${typeName}指标说明`, list },
  })
