import { getUserInStockListId } from '@/common/api/module/configManage'
import type { MarketTemplate } from '@/common/api/types/configManage'
import { usePage, type Channel, type Page } from '@/runtime'

/** The screens for topics (2) and posters (3). Templates of other types have none. */
const templateScreens: Record<number, string> = { 2: 'marketTemplateDetail', 3: 'marketCreativePosterDetail' }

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
  const loadViewId = () =>
    (viewIdRequest ??= getUserInStockListId().catch(error => {
      viewIdRequest = undefined
      throw error
    }))
  void loadViewId()
  return async (screen: 'carShareList' | 'carShareListSelect'): Promise<Channel | undefined> => {
    const { data: viewId } = await loadViewId()
    // The user may have left this screen while the id was loading.
    if (page.isTop())
      return page.open(`/manageCar/carList/${screen}`, { typeCode: 'stock_manage', status: viewId })
  }
}
