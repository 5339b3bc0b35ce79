import type { InfoRow } from '@/blocks/record/InfoRows.vue'
import type { PurchaseLead, OfferedCar, WantedCar } from '@/common/api/types/clueManage'
import { createCopyAction } from '@/common/helpers/copyText'
import { orDash, nonZeroOrDash } from '@/components/cards/format'

/** Where a lead comes from. */
export const originFacts = (lead: PurchaseLead, number?: string): InfoRow[] => [
  ['线索编号', number, createCopyAction(number)],
  ['创建时间', lead.createTime],
  ['创建人', lead.creator],
  ['线索来源', lead.sourceName],
  ['线索提供人', lead.provider],
]

export const offerFacts = (car: OfferedCar): InfoRow[] => [
  ['车辆类型', car.carTypeName],
  ['品牌车系', car.brandModel],
  ['行驶里程', nonZeroOrDash(car.mileage, '公里')],
  ['车牌号码', car.plateNumber],
  ['上牌时间', car.licensingDate],
  ['车身颜色', car.carBodyName, { color: car.carBodyColor }],
  ['期望价格', orDash(car.expectedPrice, '万元')],
  ['备注', car.remark],
]

/** The cars of interest follow their row. */
export const wishFacts = (wish: WantedCar): InfoRow[] => [
  ['预算', wish.budget],
  ['付款方式', wish.paymentMethodName],
  ['车辆类型', wish.carTypeName],
  ['客户意向', wish.customerIntention],
  ['关注车辆', wish.attentionCarList?.length ? false : ''],
  ['预计买车时间', wish.expectedBuyTime],
  ['意向描述', wish.intentionDescription],
]

/** The wishes that few customers have. */
export const rareWishFacts = (wish: WantedCar): InfoRow[] => [
  ['关注点', wish.focusPointList],
  ['上牌时间', wish.licensingDate],
  ['车身颜色', '', { colors: wish.carBodyColorList }],
  ['行驶里程', wish.mileageList],
  ['变速箱', wish.gearboxList],
  ['排放标准', wish.emissionStandardList],
]
