import { getUserInStockListId } from '@/common/api/module/configManage'
import type { MarketTemplate } from '@/common/api/types/configManage'
import { usePage, type Channel, type Page } from '@/runtime'

const screens: Record<number, string> = { 2: 'marketTemplateDetail', 3: 'marketCreativePosterDetail' }

/** Topics and posters have a screen; templates of other types open nothing. */
export function openTemplate(page: Page, { id, type }: MarketTemplate): void {
  const screen = screens[Number(type)]
  if (screen) void page.open(`/pages/marketTemplate/${screen}`, { id })
}

/** Opens a chooser of cars with the user's list of those in stock. A tap waits until it is known which one that is. */
export function useStockChooser() {
  const page = usePage()
  let asked: ReturnType<typeof getUserInStockListId> | undefined
  const ask = () =>
    (asked ??= getUserInStockListId().catch(failure => {
      asked = undefined
      throw failure
    }))
  void ask()
  return async (screen: 'carShareList' | 'carShareListSelect'): Promise<Channel | undefined> => {
    const { data: status } = await ask()
    // The user may have gone on in the meantime.
    if (page.isTop()) return page.open(`/manageCar/carList/${screen}`, { typeCode: 'stock_manage', status })
  }
}
