import {
  carScrapSet,
  inOutStock,
  putOffVehicle,
  quickInOutStock,
  returnStock,
} from '@/common/api/module/carManage'
import type { CarDetail } from '@/common/api/types/carManage'

/** A short description of the car, for the screens that only name it. */
function carSummary(car: CarDetail) {
  const { firstImage, purchaseType, suggestedSellingType, name, registrationDate, drivenDistance, vin, id } =
    car
  const { plate, sellingPrice, newCarGuidePrice, specialLoanPrice } = car
  const { suggestedSellingPriceDollar, specialLoanPriceDollar, newCarGuidePriceDollar } = car
  return {
    firstImage,
    purchaseType,
    suggestedSellingType,
    name,
    registrationDate,
    drivenDistance,
    vin,
    id,
    plate,
    sellingPrice,
    newCarGuidePrice,
    specialLoanPrice,
    suggestedSellingPriceDollar,
    specialLoanPriceDollar,
    newCarGuidePriceDollar,
  }
}

export interface Operation {
  code: number
  text: string
  /** The car's own right to it. */
  perm: string
  icon?: string
  /** The screen that does the work. */
  opens?: (car: CarDetail) => [url: string, query: Record<string, unknown>]
  /** Or a short action of the stock, after a question. */
  asks?: string
  send?: (car: CarDetail) => Promise<unknown>
  done?: string
  doneIcon?: 'success'
  /** The name under which a tap is counted. */
  counted?: string
}

const icon = (file: string) => `app-icon/car/operation/${file}`
const order = (file: string) => `app-icon/order/${file}`
const byId = (url: string) => (car: CarDetail) => [url, { id: car.id }] as [string, Record<string, unknown>]

/** Everything that can be done with a stock car, in the order in which it is offered. */
export const operations: Operation[] = [
  { code: 15, text: '编辑', perm: 'vehicle:edit', opens: byId('/manageCar/carAdd/carAdd') },
  {
    code: 0,
    text: '检测派单',
    perm: 'vehicle:detect_dispatch',
    icon: icon('001.png'),
    opens: car => ['/manageCar/carInspectionDispatch/carInspectionDispatch', { data: carSummary(car) }],
  },
  { code: 1, text: '竞拍检测', perm: 'vehicle:bidding_detect', icon: icon('002.png') },
  {
    code: 2,
    text: '销售定价',
    perm: 'vehicle:sales_pricing',
    icon: icon('003.png'),
    opens: byId('/manageCar/carSalesPricing/carSalesPricing'),
  },
  {
    code: 3,
    text: '发拍',
    perm: 'vehicle:send_auction',
    icon: icon('004.png'),
    opens: byId('/manageCar/carSendOutAuction/carSendOutAuction'),
  },
  {
    code: 4,
    text: '上架',
    perm: 'vehicle:put_on',
    icon: icon('005.png'),
    opens: byId('/manageCar/carPutOnShelf/carPutOnShelf'),
    counted: '上架',
  },
  {
    code: 14,
    text: '下架',
    perm: 'vehicle:put_off',
    icon: icon('015.png'),
    asks: '是否确认下架？',
    send: ({ id }) => putOffVehicle({ id }),
    done: '下架成功！',
    counted: '下架',
  },
  {
    code: 5,
    text: '报废设置',
    perm: 'vehicle:scrapped_set',
    icon: icon('006.png'),
    asks: '是否确定设置车辆为报废车？',
    send: car => carScrapSet({ status: 1, vehicleId: car.id }),
    done: '报废设置成功！',
  },
  {
    code: 13,
    text: '取消报废',
    perm: 'vehicle:scrapped_set_cancel',
    icon: icon('014.png'),
    asks: '是否确认取消报废？',
    send: car => carScrapSet({ status: 0, vehicleId: car.id }),
    done: '取消报废成功！',
  },
  {
    code: 6,
    text: '车辆视频',
    perm: 'vehicle:video',
    icon: icon('007.png'),
    opens: ({ id, video }) => [
      '/manageCommon/commonImgUpload/commonCarVideoUpload',
      { id, video: video ?? '' },
    ],
    counted: '上传视频',
  },
  { code: 7, text: '快捷移库', perm: 'vehicle:quick_move_stock', icon: icon('008.png') },
  {
    code: 8,
    text: '费用申请',
    perm: 'vehicle:cost_apply',
    icon: icon('009.png'),
    opens: car => ['/manageCar/carCostApply/carCostApply', { carid: car.id }],
  },
  {
    code: 9,
    text: '结案处理',
    perm: 'common:closing_case:process',
    icon: icon('010.png'),
    opens: byId('/manageCar/carCaseHandle/carCaseHandle'),
  },
  {
    code: 18,
    text: '结案详情',
    perm: 'common:closing_case:view',
    icon: icon('010.png'),
    opens: byId('/manageCar/carCaseHandle/carCaseHandleDetail'),
  },
  {
    code: 10,
    text: '快捷入库',
    perm: 'vehicle:quick_in_stock',
    icon: icon('011.png'),
    asks: '是否确认快捷入库？',
    send: car => quickInOutStock({ type: 'in', vehicleId: car.id }),
    done: '入库成功！',
  },
  {
    code: 19,
    text: '入库',
    perm: 'vehicle:in_stock',
    icon: icon('011.png'),
    asks: '是否确认入库？',
    send: car => inOutStock({ type: 'in', vehicleId: car.id }),
    done: '入库成功！',
    doneIcon: 'success',
  },
  {
    code: 12,
    text: '快捷出库',
    perm: 'vehicle:quick_out_stock',
    icon: icon('013.png'),
    asks: '是否确认快捷出库？',
    send: car => quickInOutStock({ type: 'out', vehicleId: car.id }),
    done: '快捷出库成功！',
  },
  {
    code: 11,
    text: '入库检测',
    perm: 'vehicle:evaluate_detect',
    icon: icon('012.png'),
    opens: ({ id }) => ['/manageCommon/commonCarDetection/commonCarDetection', { type: 'vehicle', id }],
  },
  {
    code: 16,
    text: '申请退车',
    perm: 'vehicle:apply_return',
    icon: order('007.png'),
    opens: byId('/manageOrder/orderPurchaseApplyReturn/orderPurchaseApplyReturn'),
  },
  {
    code: 20,
    text: '返回库存',
    perm: 'vehicle:return_stock',
    icon: icon('016.png'),
    asks: '是否确认返回库存？',
    send: car => returnStock({ vehicleId: car.id }),
    done: '返回库存成功！',
    doneIcon: 'success',
  },
  {
    code: 21,
    text: '采购过户',
    perm: 'vehicle:purchase_transfer',
    icon: order('014.png'),
    opens: ({ id, purchaseTransferId }) => [
      '/manageCar/carTransferDetail/carTransferAdd',
      { carid: id, id: purchaseTransferId ?? '', type: 1 },
    ],
  },
  {
    code: 22,
    text: '销售过户',
    perm: 'vehicle:sales_transfer',
    icon: order('014.png'),
    opens: ({ id, saleTransferId }) => [
      '/manageCar/carTransferDetail/carTransferAdd',
      { carid: id, id: saleTransferId ?? '', type: 2 },
    ],
  },
  {
    code: 23,
    text: '新增报价',
    perm: 'vehicle:add_quotation_prices',
    icon: icon('018.png'),
    opens: car => ['/manageCar/carAddOffer/carAddOffer', { carid: car.id, carInfo: carSummary(car) }],
    counted: '新增报价单',
  },
  { code: 24, text: '遮挡车牌', perm: 'vehicle:cover_plate', icon: icon('019.png') },
]
