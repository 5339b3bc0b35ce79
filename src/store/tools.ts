import { settings } from '@/settings'
import { baseUrl } from './baseUrl'

/** A button that opens a screen, a web page or another app. */
export interface ToolItem {
  title: string
  icon: string
  url: string
  type?: 'webView' | 'customerService' | 'smallMarket' | '4S_WB' | 'marketMiniApp'
  /** Identifies the tool in the home menu that the user saves. For the type "4S_WB", the index of the report page. */
  code?: string | number
  /** The permission that the user needs. */
  perm?: string
  marketType?: 'douyin' | 'kuaishou' | 'videoWechat' | 'workWeChat'
}

export interface ToolGroup {
  title: string
  children: ToolItem[]
}

/** Creates a tool of the home screen. `icon` is the name of an image file on the server. */
const createTool = (title: string, icon: string, options: Partial<ToolItem>): ToolItem => ({
  title,
  icon: `app-icon/home/icon/${icon}.png`,
  url: '',
  ...options,
})
/** A tool that opens a screen of this app. */
const screenTool = (title: string, icon: string, url: string, perm: string, code?: string) =>
  createTool(title, icon, { url, perm, code })
/** A tool that opens a web page. */
const webPageTool = (title: string, icon: string, url: string, code: string) =>
  createTool(title, icon, { type: 'webView', url, code })
/** A tool that opens a page of the report server. `code` is the index of the page in `reportPages`. */
const reportTool = (title: string, icon: string, code: number) =>
  createTool(title, icon, { type: '4S_WB', code })

/** The online-shop pages show this phone number. */
const phoneQuery = `?tel=${settings.customerServicePhone}`
const shopTools = [
  webPageTool('抖音号微店', '009', baseUrl.douYinUrl + phoneQuery, 'manageDYLink'),
  webPageTool('快手微店', '021', baseUrl.kuaiShouUrl + phoneQuery, 'manageKSLink'),
  webPageTool('视频号微店', '010', baseUrl.wechatVideo + phoneQuery, 'manageSPHLink'),
  webPageTool('企业微信', '011', baseUrl.qyWechatUrl + phoneQuery, 'manageQWXLink'),
]
/** The platforms of `shopTools`, in the same order. */
const marketTypes = ['douyin', 'kuaishou', 'videoWechat', 'workWeChat'] as const

const reportTools = [
  reportTool('维保查询', '038', 1),
  reportTool('出险查询', '039', 2),
  reportTool('事故查询', '040', 3),
]
const valuationTool = webPageTool('估价助手', '012', baseUrl.carPriceUrl, 'manageGJLink')
const thirdSyncUrl = '/manageThirdSync/manageThirdSyncList/manageThirdSyncList'
const financeListUrl = '/manageOther/manageFinanceList/manageFinanceList'
const financeTool = screenTool('金融方案', '036', financeListUrl, 'finance_product:manage')

/** The four quick buttons of the home screen. */
export const defaultTool = [
  createTool('微店', '024', { type: 'smallMarket' }),
  createTool('营销工具', '025', { url: '/pages/marketTemplate/marketTemplate' }),
  createTool('名片', '026', { url: '/pages/myBusinessCard/myBusinessCard' }),
  createTool('客服', '027', { type: 'customerService' }),
]

/** The tools of the tools screen. The user chooses some of them for the home screen. */
// prettier-ignore
export const baseTool: ToolGroup[] = [
  { title: '车辆管理', children: [
    screenTool('车辆管理', '028', '/manageCar/carManage/carManage', 'vehicle:manage', 'manageCar'),
    screenTool('订单管理', '029', '/manageOrder/orderManage/orderManage', 'order:manage', 'manageOrder'),
    screenTool('评估工单', '002', '/manageWorkOrder/assessManage/assessManage', 'ticket:manage', 'manageTicket'),
    screenTool('竞拍管理', '001', '/manageAuction/auctionManage/auctionManage', 'auction:manage', 'manageAuction'),
    screenTool('办证处理', '023', '/pages/certificateHandle/certificateHandleList', 'accreditation:manage', 'manageAccreditation'),
    screenTool('共享库存', '030', '/manageShareStock/shareStockList/shareStockList', 'vehicle:share:manage', 'manageShareCar'),
  ] },
  { title: '客户管理', children: [
    screenTool('客户管理', '004', '/manageCustomer/customerManage/customerManage', 'customer:manage', 'manageCustomer'),
    screenTool('线索管理', '005', '/manageClue/clueManage/clueManage', 'clew:manage', 'manageClue'),
    screenTool('审批管理', '006', '/manageApproval/approvalManage/approvalManage', 'approval:manage', 'manageApproval'),
    screenTool('财务管理', '022', '/manageFinance/financeManage/financeManage', 'finance:manage', 'manageFinance'),
  ] },
  { title: '营销管理', children: [
    ...shopTools,
    screenTool('第三方同步管理', '031', thirdSyncUrl, 'syncthird:manage', 'manageThirdSync'),
  ] },
  { title: '其他', children: [valuationTool, ...reportTools, financeTool] },
]

/** The tools of the tools tab. */
// prettier-ignore
export const tabbarToolAll: ToolGroup[] = [
  { title: '营销助手', children: [
    screenTool('汽车之家同步', '032', thirdSyncUrl, 'syncthird:manage', 'manageThirdSync'),
    ...shopTools.map((tool, index) => ({ ...tool, type: 'marketMiniApp' as const, marketType: marketTypes[index] })),
  ] },
  { title: '车况查询', children: reportTools },
  { title: '其他', children: [
    valuationTool,
    screenTool('事故车买断', '037', '/manageOther/accidentCarBuyout/accidentCarBuyout', 'accident_car:buyout:manage', 'manageAccidentCarBuyout'),
    reportTool('车型无忧', '041', 4),
    reportTool('自动遮挡车牌', '042', 7),
    reportTool('长途代驾', '043', 8),
    reportTool('办证过户', '044', 9),
    financeTool,
  ] },
]
