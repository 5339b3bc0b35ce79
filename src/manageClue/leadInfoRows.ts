import type { InfoRow } from '@/blocks/record/InfoRows.vue'
import type { Lead, OfferedCar, WantedCar } from '@/common/api/types/clueManage'
import { createCopyAction } from '@/common/helpers/copyText'
import { orDash, nonZeroOrDash } from '@/components/cards/format'

/** Returns the rows about the origin of a lead: its source, and who has created it and when. */
export const createOriginRows = (lead: Lead, leadNumber?: string): InfoRow[] => [
  ['线索编号', leadNumber, createCopyAction(leadNumber)],
  ['创建时间', lead.createTime],
  ['创建人', lead.creator],
  ['线索来源', lead.sourceName],
  ['线索提供人', lead.provider],
]

/** Returns the rows about the car that the customer of a purchase lead wants to sell. */
export const createOfferedCarRows = (car: OfferedCar): InfoRow[] => [
  ['车辆类型', car.carTypeName],
  ['品牌车系', car.brandModel],
  ['行驶里程', nonZeroOrDash(car.mileage, '公里')],
  ['车牌号码', car.plateNumber],
  ['上牌时间', car.licensingDate],
  ['车身颜色', car.carBodyName, { color: car.carBodyColor }],
  ['期望价格', orDash(car.expectedPrice, '万元')],
  ['备注', car.remark],
]

/** Returns the rows about the car that the customer of a sales lead wants to buy. */
export const createWantedCarRows = (wantedCar: WantedCar): InfoRow[] => [
  ['预算', wantedCar.budget],
  ['付款方式', wantedCar.paymentMethodName],
  ['车辆类型', wantedCar.carTypeName],
  ['客户意向', wantedCar.customerIntention],
  // The screen shows the cars of interest below this row, so the row has no text (false). Without cars it shows "-".
  ['关注车辆', wantedCar.attentionCarList?.length ? false : ''],
  ['预计买车时间', wantedCar.expectedBuyTime],
  ['意向描述', wantedCar.intentionDescription],
]

/** Returns the details of the wanted car that few customers specify. A screen may hide them at first. */
export const createMoreWantedCarRows = (wantedCar: WantedCar): InfoRow[] => [
  ['关注点', wantedCar.focusPointList],
  ['上牌时间', wantedCar.licensingDate],
  ['车身颜色', '', { colors: wantedCar.carBodyColorList }],
  ['行驶里程', wantedCar.mileageList],
  ['变速箱', wantedCar.gearboxList],
  ['排放标准', wantedCar.emissionStandardList],
]
