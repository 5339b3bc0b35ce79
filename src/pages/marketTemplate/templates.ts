import { getUserInStockListId } from '@/common/api/module/configManage'
import { ShareTemplateType } from '@/common/api/types/carManage'
import type { MarketTemplate } from '@/common/api/types/configManage'
import { usePage, type Channel, type Page } from '@/runtime'

/** The screens for topics and posters. Templates of other types have none. */
const templateScreens: Record<number, string> = {
  [ShareTemplateType.topic]: 'marketTemplateDetail',
  [ShareTemplateType.creativePoster]: 'marketCreativePosterDetail',
}

/** Opens the screen on which the user edits and shares a template. */
export function openTemplate(page: Page, { id, type }: MarketTemplate): void {
  const screen = templateScreens[Number(type)]
  if (screen) void page.open(`/pages/marketTemplate/${screen}`, { id })
}

/**
 * Returns a function that opens a car picker. The picker shows the user's view "在库" (cars in stock). The id of this view
 * is loaded at once, and a tap waits for it.
 */
export function useStockCarPicker() {
  const page = usePage()
  let viewIdRequest: ReturnType<typeof getUserInStockListId> | undefined

  function loadViewId() {
    viewIdRequest ??= getUserInStockListId().catch(error => {
      // Forget the failed request, so that the next tap sends a new one.
      viewIdRequest = undefined
      throw error
    })
    return viewIdRequest
  }

  async function openPicker(screen: 'carShareList' | 'carShareListSelect'): Promise<Channel | undefined> {
    const { data: viewId } = await loadViewId()
    // The user may have left this screen while the id was loading.
    if (!page.isTop()) return
    return page.open(`/manageCar/carList/${screen}`, { typeCode: 'stock_manage', status: viewId })
  }

  void loadViewId()
  return openPicker
}
