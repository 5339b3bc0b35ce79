import { getShareInfo } from '@/common/api/module/carManage'
import { clickReport } from '@/common/helpers/statistics'
import { goToMiddleDeskService } from '@/common/helpers/utilUrlJump'
import { host, hostInfo } from '@/host'
import { toast, type Page } from '@/runtime'
import { baseUrl, whenUserLoaded, type ToolItem } from '@/store'

/** Opens a tool of the home screen, the tools screen or the tools tab; `place` is where the tap is counted. */
export function openTool(page: Page, tool: ToolItem, place: string): void {
  const openPage = (url: string) => url && void page.open('/pages/webview/webview', { url })
  if (tool.type === 'webView') openPage(tool.url)
  else if (tool.type === 'customerService') openPage(baseUrl.customerServiceUrl)
  else if (tool.type === 'smallMarket') void openStoreProgram(page)
  else if (tool.type === '4S_WB')
    goToMiddleDeskService({ type: Number(tool.code), query: { vin: '', remark: '' } })
  else if (tool.type === 'marketMiniApp')
    void page.open('/manageOther/manageMarket/manageMarket', { marketType: tool.marketType })
  else if (tool.url) void page.open(tool.url)
  else toast('敬请期待')
  clickReport({ page: place, eventName: tool.title })
}

let programTaps = 0

/** The WeChat mini program of the user's own store. */
async function openStoreProgram(page: Page): Promise<void> {
  const own = ++programTaps
  const { data } = await whenUserLoaded(({ storeId }) =>
    getShareInfo({ businessId: storeId, businessType: '3' }),
  )
  // The answer may have taken so long that the user has tapped again, or left.
  if (own !== programTaps || !page.isTop()) return
  if (!data) return toast('暂无微店')
  const { originalId, pagePath: path } = data
  const type = data.miniProgramType || 0
  if (hostInfo.platform === 'android') {
    await host.launchWXMiniProgram({
      userName: originalId,
      miniprogramType: type,
      path,
      extData: '',
    })
  } else {
    await host.openMiniProgram({ id: originalId, type, path })
  }
}
