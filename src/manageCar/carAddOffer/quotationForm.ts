import { ref, watch, watchEffect, type Ref } from 'vue'
import {
  getRowError,
  createRowBuilder,
  createToggleLink,
  type FormCard,
  type FormRow,
} from '@/blocks/form/formRows'
import type { Quotation, QuotationInsurance } from '@/common/api/types/carManage'
import { isBlank, isNotNumeric } from '@/common/helpers/amounts'
import { isPhone } from '@/common/helpers/verification'
import { useCommonStore } from '@/store'
import { monthlyPayment, totals } from './quotation'

type Row = FormRow<Quotation>
const row = createRowBuilder<Quotation>()

const amount = (field: Row['field'], label: string, more: Partial<Row> = {}) =>
  row.decimal(field, label, { unit: '元', max: 10, ...more })

/** A kind may stand without its amount, but a point alone is none. */
function insuranceFault(kinds: QuotationInsurance[]) {
  const wrong = kinds.find(
    ({ model, typeVal }) => model === 'number' && !isBlank(typeVal) && isNotNumeric(typeVal),
  )
  return wrong && `请输入${wrong.name}`
}

/** Keeps the amounts that are reckoned. A monthly payment that was typed stays until the terms change. */
function useReckoning(quotation: Quotation): void {
  watchEffect(() => Object.assign(quotation, totals(quotation)))
  const reckon = () => (quotation.monthlyPaymentAmount = monthlyPayment(quotation))
  watch(() => [quotation.firstPaymentAmount, quotation.loanTerm], reckon)
  // What is taken out to be typed anew leaves the last payment.
  for (const field of ['loanPurchasePrice', 'monthlyInterestRate'] as const) {
    watch(
      () => quotation[field],
      value => isNotNumeric(value) || reckon(),
    )
  }
}

/** The cards of a quotation under their headings, and what is wrong in those that are folded. */
export function useOfferForm(quotation: Quotation) {
  const common = useCommonStore()
  useReckoning(quotation)
  watch(
    () => quotation.validDays,
    days => {
      if (days) quotation.validDays = Math.min(7, Math.max(1, Number(days)))
    },
    // The field must have shown the new text to take it back.
    { flush: 'post' },
  )

  const panels: { rows: Row[]; isOpen: Ref<boolean> }[] = []
  function folded(title: string, rows: Row[]): FormCard<Quotation> {
    const isOpen = ref(false)
    panels.push({ rows, isOpen })
    const when = () => isOpen.value
    return { title, rows: rows.map(it => ({ ...it, when })), link: createToggleLink(isOpen, '展开') }
  }
  /** The form asks no rows that are hidden: a fault among them opens their panel. */
  function check(): string | undefined {
    for (const { rows, isOpen } of panels) {
      const failure = rows.map(it => getRowError(it, quotation)).find(Boolean)
      if (!failure) continue
      isOpen.value = true
      return failure
    }
  }

  const basics = [
    row.custom('quotationDate', '报价日期', { showsRequiredMark: true }),
    row.integer('validDays', '报价单有效期', { unit: '天', max: 1, required: true }),
    row.custom('vehicleId', '车辆信息', { wide: true }),
    row.text('customerName', '客户名称', { placeholder: '请输入或选择客户', required: '请选择客户名称' }),
    row.phone('customerPhone', '联系方式', {
      max: 18,
      required: true,
      validate: (phone: string) => !isPhone(phone) && '请输入正确手机号',
    }),
    row.single('leadSource', '线索来源', { options: () => common.customerSource, required: true }),
    amount('vehiclePrice', '车价', { required: true }),
    amount('comprehensiveServiceFee', '综合服务费', { required: true }),
    row.custom('newCarGuidePrice', '新车指导价'),
  ]
  /** A loan whose product is named must be a whole one. */
  const forLoan = (text: string) => (it: Quotation) => !!it.loanProduct && text
  const loan = [
    amount('loanPurchasePrice', '金融购车价'),
    row.text('loanProduct', '产品名称'),
    row.single('loanTerm', '贷款期限', {
      options: () => [12, 24, 36, 48, 60].map(code => ({ name: `${code}期`, code })),
      required: forLoan('请选择贷款期限'),
    }),
    amount('firstPaymentAmount', '首付款', { required: forLoan('请输入首付款') }),
    amount('monthlyInterestRate', '月利率', { unit: '%', required: forLoan('请输入月利率') }),
    amount('monthlyPaymentAmount', '月供', {
      placeholder: '系统自动计算',
      required: forLoan('请输入月供'),
    }),
    amount('consultingServiceFee', '咨询服务费'),
  ]
  const warranty = [
    row.integer('extendedWarrantyYear', '延保年限', { unit: '年', max: 5 }),
    amount('extendedWarrantyFee', '延保费用'),
    row.text('extendedWarrantyOther', '其他', { placeholder: '请输入其他延保项' }),
    amount('extendedWarrantyOtherFee', '', { placeholder: '请输入其他延保费用' }),
  ]
  const insurance = [
    amount('insuranceAmount', '保险预估'),
    row.custom('insuranceList', { validate: insuranceFault }),
  ]

  const sections: { title: string; cards: FormCard<Quotation>[] }[] = [
    { title: '基础信息', cards: [{ rows: basics }] },
    {
      title: '购车方式',
      cards: [
        { title: '一次性付款', rows: [row.custom('totalPayment', '全款', { showsRequiredMark: true })] },
        folded('按揭付款', loan),
      ],
    },
    {
      title: '增值服务',
      cards: [
        folded('保险', insurance),
        { title: '延保', rows: warranty },
        { rows: [amount('decorationFee', '装潢')] },
      ],
    },
    {
      title: '旧车置换',
      cards: [{ rows: [row.text('replacementVehicleName', '车型'), amount('usedCarValuation', '旧车估值')] }],
    },
  ]
  return { sections, check }
}
