/*
 * Defines as data what a user can do with a stock car; importing it sends nothing. An entry either
 * names a screen through `getScreen`, or has a question, a `send` and a success text for a
 * request. Both functions receive the car only when they are called, so the shared list holds no
 * data of a single car. Three entries have just a text, a permission and an icon, so this table
 * doesn't decide what a tap on them does.
 */
import {
  carScrapSet,
  inOutStock,
  putOffVehicle,
  quickInOutStock,
  returnStock,
} from '@/common/api/module/carManage'
import { TransferType, type CarDetail } from '@/common/api/types/carManage'

/** Returns the fields that other screens need to show the car. */
const toCarSummary = (car: CarDetail) => ({
  firstImage: car.firstImage,
  purchaseType: car.purchaseType,
  suggestedSellingType: car.suggestedSellingType,
  name: car.name,
  registrationDate: car.registrationDate,
  drivenDistance: car.drivenDistance,
  vin: car.vin,
  id: car.id,
  plate: car.plate,
  sellingPrice: car.sellingPrice,
  newCarGuidePrice: car.newCarGuidePrice,
  specialLoanPrice: car.specialLoanPrice,
  suggestedSellingPriceDollar: car.suggestedSellingPriceDollar,
  specialLoanPriceDollar: car.specialLoanPriceDollar,
  newCarGuidePriceDollar: car.newCarGuidePriceDollar,
})

/** Something that the user can do with a stock car. It either opens another screen or sends a request. */
export interface Operation {
  /**
   * The label also appears elsewhere with another meaning, so code should identify an entry by
   * `perm`, not by this text.
   */
  text: string
  /** The permission that the user needs. It is different for each operation, so it also identifies the operation. */
  perm: string
  /**
   * A path inside the app's icons. The entry for editing has none, so whoever draws the list must
   * cope with that.
   */
  icon?: string
  /** Returns the screen to open. */
  getScreen?: (car: CarDetail) => [url: string, query: Record<string, unknown>]
  /** The question in the dialog before the request is sent. */
  confirmText?: string
  /**
   * Picks the parameters of the request from the car. The returned promise must be passed on,
   * since the success toast depends on how it ends.
   */
  send?: (car: CarDetail) => Promise<unknown>
  /** The text of the toast after the request has succeeded. */
  successText?: string
  /**
   * Set for "入库" and "返回库存" only; the other requests leave it out.
   */
  successIcon?: 'success'
  /** The name of this operation in the usage statistics. Without a name, taps are not counted. */
  eventName?: string
}

/**
 * File numbers count per folder: "007.png" is the video icon here, but the one for returning a car
 * in the order folder. Take care to use the matching helper.
 */
const getCarIcon = (file: string) => `app-icon/car/operation/${file}`
const getOrderIcon = (file: string) => `app-icon/order/${file}`
/** Creates the `getScreen` of an operation whose screen only needs the id of the car. */
const openWithId = (url: string) => (car: CarDetail) =>
  [url, { id: car.id }] as [string, Record<string, unknown>]

/** All operations for stock cars, in the order in which the screen shows them. */
export const operations: Operation[] = [
  { text: '编辑', perm: 'vehicle:edit', getScreen: openWithId('/manageCar/carAdd/carAdd') },
  {
    text: '检测派单',
    perm: 'vehicle:detect_dispatch',
    icon: getCarIcon('001.png'),
    // Passes a summary under `data` instead of an id. A field that the next screen needs must
    // therefore be listed in `toCarSummary`.
    getScreen: car => ['/manageCar/carInspectionDispatch/carInspectionDispatch', { data: toCarSummary(car) }],
  },
  { text: '竞拍检测', perm: 'vehicle:bidding_detect', icon: getCarIcon('002.png') },
  {
    text: '销售定价',
    perm: 'vehicle:sales_pricing',
    icon: getCarIcon('003.png'),
    getScreen: openWithId('/manageCar/carSalesPricing/carSalesPricing'),
  },
  {
    text: '发拍',
    perm: 'vehicle:send_auction',
    icon: getCarIcon('004.png'),
    getScreen: openWithId('/manageCar/carSendOutAuction/carSendOutAuction'),
  },
  {
    text: '上架',
    perm: 'vehicle:put_on',
    icon: getCarIcon('005.png'),
    getScreen: openWithId('/manageCar/carPutOnShelf/carPutOnShelf'),
    eventName: '上架',
  },
  {
    text: '下架',
    perm: 'vehicle:put_off',
    icon: getCarIcon('015.png'),
    confirmText: '是否确认下架？',
    // This request names the car `id`, while the others in this list call it `vehicleId`.
    send: ({ id }) => putOffVehicle({ id }),
    successText: '下架成功！',
    eventName: '下架',
  },
  {
    text: '报废设置',
    perm: 'vehicle:scrapped_set',
    icon: getCarIcon('006.png'),
    confirmText: '是否确定设置车辆为报废车？',
    // Setting and cancelling share one request and differ only in `status`: 1 here, 0 in the next
    // entry.
    send: car => carScrapSet({ status: 1, vehicleId: car.id }),
    successText: '报废设置成功！',
  },
  {
    text: '取消报废',
    perm: 'vehicle:scrapped_set_cancel',
    icon: getCarIcon('014.png'),
    confirmText: '是否确认取消报废？',
    send: car => carScrapSet({ status: 0, vehicleId: car.id }),
    successText: '取消报废成功！',
  },
  {
    text: '车辆视频',
    perm: 'vehicle:video',
    icon: getCarIcon('007.png'),
    // A car without a video passes an empty text, so the query never contains `undefined` or
    // `null`.
    getScreen: ({ id, video }) => [
      '/manageCommon/commonImgUpload/commonCarVideoUpload',
      { id, video: video ?? '' },
    ],
    eventName: '上传视频',
  },
  { text: '快捷移库', perm: 'vehicle:quick_move_stock', icon: getCarIcon('008.png') },
  {
    text: '费用申请',
    perm: 'vehicle:cost_apply',
    icon: getCarIcon('009.png'),
    // The key is `carid` in lower case here, unlike the `id` that `openWithId` sends.
    getScreen: car => ['/manageCar/carCostApply/carCostApply', { carid: car.id }],
  },
  {
    text: '结案处理',
    perm: 'common:closing_case:process',
    icon: getCarIcon('010.png'),
    getScreen: openWithId('/manageCar/carCaseHandle/carCaseHandle'),
  },
  {
    text: '结案详情',
    perm: 'common:closing_case:view',
    icon: getCarIcon('010.png'),
    getScreen: openWithId('/manageCar/carCaseHandle/carCaseHandleDetail'),
  },
  {
    text: '快捷入库',
    perm: 'vehicle:quick_in_stock',
    icon: getCarIcon('011.png'),
    confirmText: '是否确认快捷入库？',
    // The quick variants use `quickInOutStock` and the ordinary one below uses `inOutStock`. The
    // parameters look the same, so the two are easy to mix up.
    send: car => quickInOutStock({ type: 'in', vehicleId: car.id }),
    successText: '入库成功！',
  },
  {
    text: '入库',
    perm: 'vehicle:in_stock',
    icon: getCarIcon('011.png'),
    confirmText: '是否确认入库？',
    send: car => inOutStock({ type: 'in', vehicleId: car.id }),
    successText: '入库成功！',
    successIcon: 'success',
  },
  {
    text: '快捷出库',
    perm: 'vehicle:quick_out_stock',
    icon: getCarIcon('013.png'),
    confirmText: '是否确认快捷出库？',
    // The direction is given only by `type`, as both quick entries call the same function.
    send: car => quickInOutStock({ type: 'out', vehicleId: car.id }),
    successText: '快捷出库成功！',
  },
  {
    text: '入库检测',
    perm: 'vehicle:evaluate_detect',
    icon: getCarIcon('012.png'),
    // Needs `type` besides the id, which is why `openWithId` isn't enough.
    getScreen: ({ id }) => ['/manageCommon/commonCarDetection/commonCarDetection', { type: 'vehicle', id }],
  },
  {
    text: '申请退车',
    perm: 'vehicle:apply_return',
    icon: getOrderIcon('007.png'),
    getScreen: openWithId('/manageOrder/orderPurchaseApplyReturn/orderPurchaseApplyReturn'),
  },
  {
    text: '返回库存',
    perm: 'vehicle:return_stock',
    icon: getCarIcon('016.png'),
    confirmText: '是否确认返回库存？',
    send: car => returnStock({ vehicleId: car.id }),
    successText: '返回库存成功！',
    successIcon: 'success',
  },
  {
    text: '采购过户',
    perm: 'vehicle:purchase_transfer',
    icon: getOrderIcon('014.png'),
    // Two ids travel together: `carid` is the car and `id` its transfer. Car 5 without a purchase
    // transfer gives `carid: 5` and an empty `id`.
    getScreen: ({ id, purchaseTransferId }) => [
      '/manageCar/carTransferDetail/carTransferAdd',
      { carid: id, id: purchaseTransferId ?? '', type: TransferType.purchase },
    ],
  },
  {
    text: '销售过户',
    perm: 'vehicle:sales_transfer',
    icon: getOrderIcon('014.png'),
    // Opens the same screen as the purchase transfer. `type` and the source of `id` must change
    // together, or the screen would get the transfer of the other kind.
    getScreen: ({ id, saleTransferId }) => [
      '/manageCar/carTransferDetail/carTransferAdd',
      { carid: id, id: saleTransferId ?? '', type: TransferType.sale },
    ],
  },
  {
    text: '新增报价',
    perm: 'vehicle:add_quotation_prices',
    icon: getCarIcon('018.png'),
    // Sends the id as well as the summary, which carries the name, plate and prices of the car
    // along.
    getScreen: car => ['/manageCar/carAddOffer/carAddOffer', { carid: car.id, carInfo: toCarSummary(car) }],
    eventName: '新增报价单',
  },
  { text: '遮挡车牌', perm: 'vehicle:cover_plate', icon: getCarIcon('019.png') },
]
