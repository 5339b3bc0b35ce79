import { tradeInTypes, type CarDetail, type CarRecord } from '@/common/api/types/carManage'
import type { Id } from '@/common/api/types/common'
import type { TradeIn } from '@/common/api/types/orderManage'
import { createCopyAction } from '@/common/helpers/copyText'
import { orDash, nonZeroOrDash } from '@/components/cards/format'
import type { InfoRow } from '../record/InfoRows.vue'

/**
 * Returns the main data of a car. If the car belongs to the user's institution (`isOwn`), the user also sees the number
 * of keys, and can copy the VIN and the plate.
 */
export const createCarInfoRows = (car: CarRecord, isOwn = false): InfoRow[] => [
  ['VIN码', car.vin, isOwn ? createCopyAction(car.vin, { icon: 'success' }) : undefined],
  ['品牌车系', car.name],
  ['车牌号码', car.plate, isOwn ? createCopyAction(car.plate, { icon: 'success' }) : undefined],
  ['车牌所属地', car.belongPlace],
  ['注册日期', car.registrationDate],
  ['表显里程', nonZeroOrDash(car.drivenDistance, '公里')],
  ['出厂日期', car.productionDate],
  ['使用性质', car.natureOfuseName],
  ['曾经为租赁或汽车服务公司车辆', car.isUsedToRentName],
  ['车身颜色', car.exteriorColorName, { color: car.exteriorColorCode }],
  ['座椅颜色', car.chairColorName, { color: car.chairColorCode }],
  ...(isOwn ? [['车辆钥匙', orDash(car.keyCount, '把')] as const] : []),
  ['排放标准', car.emissionStdName || '不限'],
]

/** Whether the purchase of a car is a trade-in: the seller takes another car in return. */
export const isTradeIn = ({ purchaseTypeSecond }: { purchaseTypeSecond?: Id }) =>
  tradeInTypes.includes(String(purchaseTypeSecond))

/**
 * Returns the data of a trade-in: the car that the seller takes, and the subsidy. Returns no rows for other
 * purchases.
 */
export function createTradeInInfoRows(purchase: TradeIn & { purchaseTypeSecond?: Id }): InfoRow[] {
  if (!isTradeIn(purchase)) return []
  return [
    ['置换车型', purchase.replaceVehicleName],
    ['是否抵充车款', purchase.isOffsetPriceName],
    ['置换补贴', orDash(purchase.replaceSubsidy, '元')],
  ]
}

/** Returns the less important data of a car. They are hidden until the user taps "查看更多信息". */
export const createMoreCarInfoRows = (car: CarRecord, isOwn = false): InfoRow[] => [
  ['品牌型号', car.brandModelNumber],
  ['客车类型', car.busTypeName],
  ['强制报废日期', car.scrapDate],
  ['码表是否改动', car.isChangeStopwatchName],
  ...(isOwn ? [['车主类型', car.ownersTypeName] as const] : []),
  ['随车工具', car.isHaveToolsName],
  ['车辆使用说明', car.isHaveUseIllustrateName],
  ['车辆保养手册', car.isMaintenanceStrategyName],
  ['是否抵充新车款', car.isOffsetPriceName],
  ['厂商置换补贴', orDash(car.replaceSubsidy, '元')],
]

/** Returns the data about the documents of a car, such as its inspection, insurances and traffic fines. */
export const createDocumentInfoRows = (car: CarDetail): InfoRow[] => [
  ['年检有效期', car.njValidityPeriod],
  ['交强险有效期', car.jqxValidityPeriod],
  ['商业险有效期', car.syxValidityPeriod],
  ['购置税', car.purchaseTaxName],
  ['办证状态', car.certificateStatusName],
  ['产证变更记录', car.certificateRecordName],
  ['违规扣分', orDash(car.violationDeduction, '分')],
  ['违规罚款', orDash(car.violationFine, '元')],
]
