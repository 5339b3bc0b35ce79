import { settings } from '@/settings'
import { baseUrl } from './baseUrl'

export interface ToolItem {
  title: string
  icon: string
  url: string
  type?: 'webView' | 'customerService' | 'smallMarket' | '4S_WB' | 'marketMiniApp'
  /** Names the tool in saved home menus; for "4S_WB" the number of the report service. */
  code?: string | number
  perm?: string
  marketType?: 'douyin' | 'kuaishou' | 'videoWechat' | 'workWeChat'
}

export interface ToolGroup {
  title: string
  children: ToolItem[]
}

const tool = (title: string, icon: string, more: Partial<ToolItem>): ToolItem => ({
  title,
  icon: `app-icon/home/icon/${icon}.png`,
  url: '',
  ...more,
})
const screen = (title: string, icon: string, url: string, perm: string, code?: string) =>
  tool(title, icon, { url, perm, code })
const webPage = (title: string, icon: string, url: string, code: string) =>
  tool(title, icon, { type: 'webView', url, code })
/** A page of the report service, by its number there. */
const report = (title: string, icon: string, code: number) => tool(title, icon, { type: '4S_WB', code })

const hotline = `?tel=${settings.customerServicePhone}`
const shops = [
  webPage('抖音号微店', '009', baseUrl.douYinUrl + hotline, 'manageDYLink'),
  webPage('快手微店', '021', baseUrl.kuaiShouUrl + hotline, 'manageKSLink'),
  webPage('视频号微店', '010', baseUrl.wechatVideo + hotline, 'manageSPHLink'),
  webPage('企业微信', '011', baseUrl.qyWechatUrl + hotline, 'manageQWXLink'),
]
const marketTypes = ['douyin', 'kuaishou', 'videoWechat', 'workWeChat'] as const

const reports = [report('维保查询', '038', 1), report('出险查询', '039', 2), report('事故查询', '040', 3)]
const valuation = webPage('估价助手', '012', baseUrl.carPriceUrl, 'manageGJLink')
const thirdSync = '/manageThirdSync/manageThirdSyncList/manageThirdSyncList'
const financeList = '/manageOther/manageFinanceList/manageFinanceList'
const finance = screen('金融方案', '036', financeList, 'finance_product:manage')

/** The four quick buttons of the home screen. */
export const defaultTool = [
  tool('微店', '024', { type: 'smallMarket' }),
  tool('营销工具', '025', { url: '/pages/marketTemplate/marketTemplate' }),
  tool('名片', '026', { url: '/pages/myBusinessCard/myBusinessCard' }),
  tool('客服', '027', { type: 'customerService' }),
]

/** The tools of the tools screen and of the home grid. */
// prettier-ignore
export const baseTool: ToolGroup[] = [
  { title: '车辆管理', children: [
    screen('车辆管理', '028', '/manageCar/carManage/carManage', 'vehicle:manage', 'manageCar'),
    screen('订单管理', '029', '/manageOrder/orderManage/orderManage', 'order:manage', 'manageOrder'),
    screen('评估工单', '002', '/manageWorkOrder/assessManage/assessManage', 'ticket:manage', 'manageTicket'),
    screen('竞拍管理', '001', '/manageAuction/auctionManage/auctionManage', 'auction:manage', 'manageAuction'),
    screen('办证处理', '023', '/pages/certificateHandle/certificateHandleList', 'accreditation:manage', 'manageAccreditation'),
    screen('共享库存', '030', '/manageShareStock/shareStockList/shareStockList', 'vehicle:share:manage', 'manageShareCar'),
  ] },
  { title: '客户管理', children: [
    screen('客户管理', '004', '/manageCustomer/customerManage/customerManage', 'customer:manage', 'manageCustomer'),
    screen('线索管理', '005', '/manageClue/clueManage/clueManage', 'clew:manage', 'manageClue'),
    screen('审批管理', '006', '/manageApproval/approvalManage/approvalManage', 'approval:manage', 'manageApproval'),
    screen('财务管理', '022', '/manageFinance/financeManage/financeManage', 'finance:manage', 'manageFinance'),
  ] },
  { title: '营销管理', children: [
    ...shops,
    screen('第三方同步管理', '031', thirdSync, 'syncthird:manage', 'manageThirdSync'),
  ] },
  { title: '其他', children: [valuation, ...reports, finance] },
]

/** The tools of the tools tab. */
// prettier-ignore
export const tabbarToolAll: ToolGroup[] = [
  { title: '营销助手', children: [
    screen('汽车之家同步', '032', thirdSync, 'syncthird:manage', 'manageThirdSync'),
    ...shops.map((shop, at) => ({ ...shop, type: 'marketMiniApp' as const, marketType: marketTypes[at] })),
  ] },
  { title: '车况查询', children: reports },
  { title: '其他', children: [
    valuation,
    screen('事故车买断', '037', '/manageOther/accidentCarBuyout/accidentCarBuyout', 'accident_car:buyout:manage', 'manageAccidentCarBuyout'),
    report('车型无忧', '041', 4),
    report('自动遮挡车牌', '042', 7),
    report('长途代驾', '043', 8),
    report('办证过户', '044', 9),
    finance,
  ] },
]
