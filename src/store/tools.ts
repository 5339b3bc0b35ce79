import type { ToolGroup, ToolItem } from './types'

const icon = (file: string) => `app-icon/home/icon/${file}`

/** The four quick buttons of the home screen. */
export const defaultTool: ToolItem[] = [
  { title: '微店', icon: icon('024.png'), url: '', type: 'smallMarket' },
  { title: '营销工具', icon: icon('025.png'), url: '/pages/marketTemplate/marketTemplate' },
  { title: '名片', icon: icon('026.png'), url: '/pages/myBusinessCard/myBusinessCard' },
  { title: '客服', icon: icon('027.png'), url: '', type: 'customerService' },
]

/** The tools of the tools screen and of the home grid. */
export const baseTool: ToolGroup[] = [
  {
    title: '车辆管理',
    children: [
      {
        title: '车辆管理',
        icon: icon('028.png'),
        url: '/manageCar/carManage/carManage',
        perm: 'vehicle:manage',
        code: 'manageCar',
      },
      {
        title: '订单管理',
        icon: icon('029.png'),
        url: '/manageOrder/orderManage/orderManage',
        perm: 'order:manage',
        code: 'manageOrder',
      },
      {
        title: '评估工单',
        icon: icon('002.png'),
        url: '/manageWorkOrder/assessManage/assessManage',
        perm: 'ticket:manage',
        code: 'manageTicket',
      },
      {
        title: '竞拍管理',
        icon: icon('001.png'),
        url: '/manageAuction/auctionManage/auctionManage',
        perm: 'auction:manage',
        code: 'manageAuction',
      },
      {
        title: '办证处理',
        icon: icon('023.png'),
        url: '/pages/certificateHandle/certificateHandleList',
        perm: 'accreditation:manage',
        code: 'manageAccreditation',
      },
      {
        title: '共享库存',
        icon: icon('030.png'),
        url: '/manageShareStock/shareStockList/shareStockList',
        perm: 'vehicle:share:manage',
        code: 'manageShareCar',
      },
    ],
  },
  {
    title: '客户管理',
    children: [
      {
        title: '客户管理',
        icon: icon('004.png'),
        url: '/manageCustomer/customerManage/customerManage',
        perm: 'customer:manage',
        code: 'manageCustomer',
      },
      {
        title: '线索管理',
        icon: icon('005.png'),
        url: '/manageClue/clueManage/clueManage',
        perm: 'clew:manage',
        code: 'manageClue',
      },
      {
        title: '审批管理',
        icon: icon('006.png'),
        url: '/manageApproval/approvalManage/approvalManage',
        perm: 'approval:manage',
        code: 'manageApproval',
      },
      {
        title: '财务管理',
        icon: icon('022.png'),
        url: '/manageFinance/financeManage/financeManage',
        perm: 'finance:manage',
        code: 'manageFinance',
      },
    ],
  },
  {
    title: '营销管理',
    children: [
      { title: '抖音号微店', icon: icon('009.png'), url: '', type: 'webView', code: 'manageDYLink' },
      { title: '快手微店', icon: icon('021.png'), url: '', type: 'webView', code: 'manageKSLink' },
      { title: '视频号微店', icon: icon('010.png'), url: '', type: 'webView', code: 'manageSPHLink' },
      { title: '企业微信', icon: icon('011.png'), url: '', type: 'webView', code: 'manageQWXLink' },
      {
        title: '第三方同步管理',
        icon: icon('031.png'),
        url: '/manageThirdSync/manageThirdSyncList/manageThirdSyncList',
        perm: 'syncthird:manage',
        code: 'manageThirdSync',
      },
    ],
  },
  {
    title: '其他',
    children: [
      { title: '估价助手', icon: icon('012.png'), url: '', type: 'webView', code: 'manageGJLink' },
      { title: '维保查询', icon: icon('038.png'), url: '', type: '4S_WB', code: 1 },
      { title: '出险查询', icon: icon('039.png'), url: '', type: '4S_WB', code: 2 },
      { title: '事故查询', icon: icon('040.png'), url: '', type: '4S_WB', code: 3 },
      {
        title: '金融方案',
        icon: icon('036.png'),
        url: '/manageOther/manageFinanceList/manageFinanceList',
        perm: 'finance_product:manage',
      },
    ],
  },
]

/** The tools of the tools tab. */
export const tabbarToolAll: ToolGroup[] = [
  {
    title: '营销助手',
    children: [
      {
        title: '汽车之家同步',
        icon: icon('032.png'),
        url: '/manageThirdSync/manageThirdSyncList/manageThirdSyncList',
        perm: 'syncthird:manage',
        code: 'manageThirdSync',
      },
      {
        title: '抖音号微店',
        icon: icon('009.png'),
        url: '',
        type: 'marketMiniApp',
        marketType: 'douyin',
        code: 'manageDYLink',
      },
      {
        title: '快手微店',
        icon: icon('021.png'),
        url: '',
        type: 'marketMiniApp',
        marketType: 'kuaishou',
        code: 'manageKSLink',
      },
      {
        title: '视频号微店',
        icon: icon('010.png'),
        url: '',
        type: 'marketMiniApp',
        marketType: 'videoWechat',
        code: 'manageSPHLink',
      },
      {
        title: '企业微信',
        icon: icon('011.png'),
        url: '',
        type: 'marketMiniApp',
        marketType: 'workWeChat',
        code: 'manageQWXLink',
      },
    ],
  },
  {
    title: '车况查询',
    children: [
      { title: '维保查询', icon: icon('038.png'), url: '', type: '4S_WB', code: 1 },
      { title: '出险查询', icon: icon('039.png'), url: '', type: '4S_WB', code: 2 },
      { title: '事故查询', icon: icon('040.png'), url: '', type: '4S_WB', code: 3 },
    ],
  },
  {
    title: '其他',
    children: [
      { title: '估价助手', icon: icon('012.png'), url: '', type: 'webView', code: 'manageGJLink' },
      {
        title: '事故车买断',
        icon: icon('037.png'),
        url: '/manageOther/accidentCarBuyout/accidentCarBuyout',
        perm: 'accident_car:buyout:manage',
        code: 'manageAccidentCarBuyout',
      },
      { title: '车型无忧', icon: icon('041.png'), url: '', type: '4S_WB', code: 4 },
      { title: '自动遮挡车牌', icon: icon('042.png'), url: '', type: '4S_WB', code: 7 },
      { title: '长途代驾', icon: icon('043.png'), url: '', type: '4S_WB', code: 8 },
      { title: '办证过户', icon: icon('044.png'), url: '', type: '4S_WB', code: 9 },
      {
        title: '金融方案',
        icon: icon('036.png'),
        url: '/manageOther/manageFinanceList/manageFinanceList',
        perm: 'finance_product:manage',
      },
    ],
  },
]
