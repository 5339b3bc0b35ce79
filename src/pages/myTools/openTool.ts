import { getShareInfo } from '@/common/api/module/carManage'
import { SharedSubject, type ShareInfo } from '@/common/api/types/carManage'
import { clickReport } from '@/common/helpers/statistics'
import { goToMiddleDeskService } from '@/common/helpers/utilUrlJump'
import { host, hostInfo } from '@/host'
import { toast, type Page } from '@/runtime'
import { baseUrl, whenUserLoaded, type ToolItem } from '@/store'

/** Opens a tool that the user has tapped. The usage statistics count the tap under `screenName`. */
export function openTool(page: Page, tool: ToolItem, screenName: string): void {
  openToolTarget(page, tool)
  clickReport({ page: screenName, eventName: tool.title })
}

/** Opens the screen, the web page or the mini program of a tool. If it has none yet, shows "敬请期待" (coming soon). */
function openToolTarget(page: Page, tool: ToolItem): void {
  switch (tool.type) {
    case 'webView':
      openWebPage(page, tool.url)
      break
    case 'customerService':
      openWebPage(page, baseUrl.customerServiceUrl)
      break
    case 'smallMarket':
      void openOnlineShop(page)
      break
    case '4S_WB':
      // The code of such a tool is the index of a page on the report server.
      goToMiddleDeskService({ type: Number(tool.code), query: { vin: '', remark: '' } })
      break
    case 'marketMiniApp':
      void page.open('/manageOther/manageMarket/manageMarket', { marketType: tool.marketType })
      break
    default:
      if (tool.url) void page.open(tool.url)
      else toast('敬请期待')
  }
}

function openWebPage(page: Page, url: string): void {
  if (url) void page.open('/pages/webview/webview', { url })
}

/** The code for the published version of a mini program, not a test version. */
const publishedProgramType = 0

/** How often the user has tapped the online shop. Only the latest tap opens it. */
let shopTapCount = 0

/** Opens the online shop of the user's store, which is a WeChat mini program. */
async function openOnlineShop(page: Page): Promise<void> {
  shopTapCount++
  const tapNumber = shopTapCount
  const { data } = await whenUserLoaded(({ storeId }) =>
    getShareInfo({ businessId: storeId, businessType: String(SharedSubject.store) }),
  )
  // While the response was pending, the user may have tapped again or left the screen.
  const isLatestTap = tapNumber === shopTapCount
  if (!isLatestTap || !page.isTop()) return
  if (!data) return toast('暂无微店')
  await openMiniProgram(data)
}

/** Opens a WeChat mini program. Android and iOS have different commands for this. */
async function openMiniProgram({ originalId, pagePath: path, miniProgramType }: ShareInfo): Promise<void> {
  const type = miniProgramType || publishedProgramType
  if (hostInfo.platform === 'android') {
    await host.launchWXMiniProgram({ userName: originalId, miniprogramType: type, path, extData: '' })
  } else {
    await host.openMiniProgram({ id: originalId, type, path })
  }
}
