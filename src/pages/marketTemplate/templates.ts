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
 * Returns a function that opens a screen on which the user selects stock cars. This screen needs the id of the user's view
 * "在库" (in stock), which starts to load at once. If the user taps earlier, the screen opens once the id has loaded.
 */
export function useStockCarPicker() {
  const page = usePage()
  let viewIdRequest: ReturnType<typeof getUserInStockListId> | undefined

  /** Loads the id of the view "在库" only once. */
  function loadViewId() {
    viewIdRequest ??= getUserInStockListId().catch(error => {
      // Forget the failed request, so that the next tap sends a new one.
      viewIdRequest = undefined
      throw error
    })
    return viewIdRequest
  }

  /** Opens the screen and returns the channel for messages to it. */
  async function openPicker(screen: 'carShareList' | 'carShareListSelect'): Promise<Channel | undefined> {
    const { data: viewId } = await loadViewId()
    // The user may have left this screen while the id was loading.
    if (!page.isTop()) return
    return page.open(`/manageCar/carList/${screen}`, { typeCode: 'stock_manage', status: viewId })
  }

  void loadViewId()
  return openPicker
}
