/*
 * Maps the two codes '06' and '08' to what can be shown of a lead: the field that holds its id and
 * its facts as pairs of label and value. The functions only read the record they get, so an entry
 * is chosen by code first and then applied to the loaded record.
 */
import type { Fact } from '@/blocks/record/FactRows.vue'
import type { DefeatDetail } from '@/common/api/types/approvalManage'
import type { Id } from '@/common/api/types/common'
import { dash, known } from '@/components/cards/text'

interface LeadView {
  /** The word by which the customer's screen knows the lead. */
  customerType: string
  idOf(record: DefeatDetail): Id | undefined
  wishes(record: DefeatDetail): Fact[]
  /** Those that few customers have. */
  rareWishes?(record: DefeatDetail): Fact[]
}

/**
 * Joins with spaces, so ['A', 'B'] becomes 'A B'. A null or missing list gives undefined instead
 * of throwing.
 */
const sideBySide = (texts?: string[] | null) => texts?.join(' ')

export const leads: Record<'06' | '08', LeadView> = {
  '06': {
    customerType: 'purchaseClue',
    idOf: record => record.purchaseLeadId,
    wishes: record => [
      ['车辆类型', record.carTypeName],
      ['品牌车系', record.brandModel],
      ['行驶里程', known(record.mileage, '公里')],
      ['车牌号码', record.plateNumber],
      ['上牌时间', record.licensingDate],
      ['车身颜色', record.carBodyColorName, { colour: record.carBodyColor }],
      ['期望价格', dash(record.expectedPrice, '万元')],
      ['备注', record.remark],
    ],
  },
  '08': {
    customerType: 'saleClue',
    idOf: record => record.saleLeadId,
    // The value of 关注车辆 never names the cars: it is false if the list has some, and an empty text
    // if it is empty or missing.
    wishes: record => [
      ['预算', record.budget],
      ['付款方式', record.paymentMethodName],
      ['车辆类型', record.carTypeName],
      ['客户意向', record.customerIntention],
      ['关注车辆', record.attentionCarList?.length ? false : ''],
      ['预计买车时间', record.expectedBuyTime],
      ['意向描述', record.intentionDescription],
    ],
    rareWishes: record => [
      ['关注点', sideBySide(record.focusPointList)],
      ['上牌时间', record.licensingDate],
      ['车身颜色', '', { colours: record.carBodyColorList }],
      ['行驶里程', sideBySide(record.mileageList)],
      ['变速箱', sideBySide(record.gearboxList)],
      ['排放标准', sideBySide(record.emissionStandardList)],
    ],
  },
}
