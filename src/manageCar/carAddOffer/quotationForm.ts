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
import { calculateMonthlyPayment, calculateTotals } from './quotation'

type Row = FormRow<Quotation>
const row = createRowBuilder<Quotation>()

/** Creates a row for an amount in 元. */
const createAmountRow = (field: Row['field'], label: string, options: Partial<Row> = {}) =>
  row.decimal(field, label, { unit: '元', max: 10, ...options })

/**
 * Returns an error text if the amount of an insurance is not a number, for example a single ".". The amount may be
 * empty.
 */
function getInsuranceError(insurances: QuotationInsurance[]) {
  const invalidInsurance = insurances.find(
    ({ model, typeVal }) => model === 'number' && !isBlank(typeVal) && isNotNumeric(typeVal),
  )
  return invalidInsurance && `请输入${invalidInsurance.name}`
}

/** Makes a row required if the user has entered the name of a loan. */
const requiredForLoan = (message: string) => (quotation: Quotation) => !!quotation.loanProduct && message

const loanRows: Row[] = [
  createAmountRow('loanPurchasePrice', '金融购车价'),
  row.text('loanProduct', '产品名称'),
  row.single('loanTerm', '贷款期限', {
    options: () => [12, 24, 36, 48, 60].map(code => ({ name: `${code}期`, code })),
    required: requiredForLoan('请选择贷款期限'),
  }),
  createAmountRow('firstPaymentAmount', '首付款', { required: requiredForLoan('请输入首付款') }),
  createAmountRow('monthlyInterestRate', '月利率', {
    unit: '%',
    required: requiredForLoan('请输入月利率'),
  }),
  createAmountRow('monthlyPaymentAmount', '月供', {
    placeholder: '系统自动计算',
    required: requiredForLoan('请输入月供'),
  }),
  createAmountRow('consultingServiceFee', '咨询服务费'),
]
const warrantyRows: Row[] = [
  row.integer('extendedWarrantyYear', '延保年限', { unit: '年', max: 5 }),
  createAmountRow('extendedWarrantyFee', '延保费用'),
  row.text('extendedWarrantyOther', '其他', { placeholder: '请输入其他延保项' }),
  createAmountRow('extendedWarrantyOtherFee', '', { placeholder: '请输入其他延保费用' }),
]
const insuranceRows: Row[] = [
  createAmountRow('insuranceAmount', '保险预估'),
  row.custom('insuranceList', { validate: getInsuranceError }),
]

/**
 * Calculates the totals and the monthly payment whenever their inputs change. The user can replace the monthly payment.
 * Their amount stays until the data of the loan change.
 */
function useCalculatedAmounts(quotation: Quotation): void {
  watchEffect(() => Object.assign(quotation, calculateTotals(quotation)))
  const updateMonthlyPayment = () => (quotation.monthlyPaymentAmount = calculateMonthlyPayment(quotation))
  watch(() => [quotation.firstPaymentAmount, quotation.loanTerm], updateMonthlyPayment)
  // Skip an empty field: the user is probably about to enter another number, so the current payment stays.
  for (const field of ['loanPurchasePrice', 'monthlyInterestRate'] as const) {
    watch(
      () => quotation[field],
      value => {
        if (!isNotNumeric(value)) updateMonthlyPayment()
      },
    )
  }
}

/** A quotation is valid for 1 to 7 days. Replaces a lower or higher number by 1 or 7. */
function useValidDaysLimit(quotation: Quotation): void {
  watch(
    () => quotation.validDays,
    days => {
      if (days) quotation.validDays = Math.min(7, Math.max(1, Number(days)))
    },
    // The input field must have shown the wrong number before it is replaced. Otherwise the field would keep the wrong
    // number.
    { flush: 'post' },
  )
}

/**
 * Returns the sections of the form with their cards. `validateHiddenRows` checks the cards that the user has not
 * expanded.
 */
export function useQuotationForm(quotation: Quotation) {
  const commonStore = useCommonStore()
  useCalculatedAmounts(quotation)
  useValidDaysLimit(quotation)

  const expandableCards: { rows: Row[]; isOpen: Ref<boolean> }[] = []
  /** Creates a card whose rows are hidden until the user expands it. */
  function createExpandableCard(title: string, rows: Row[]): FormCard<Quotation> {
    const isOpen = ref(false)
    expandableCards.push({ rows, isOpen })
    const when = () => isOpen.value
    return {
      title,
      rows: rows.map(hiddenRow => ({ ...hiddenRow, when })),
      link: createToggleLink(isOpen, '展开'),
    }
  }
  /**
   * Returns the first error in the expandable cards, and expands that card. The form itself doesn't validate hidden
   * rows.
   */
  function validateHiddenRows(): string | undefined {
    for (const { rows, isOpen } of expandableCards) {
      const error = rows.map(hiddenRow => getRowError(hiddenRow, quotation)).find(Boolean)
      if (!error) continue
      isOpen.value = true
      return error
    }
  }

  const basicRows = [
    row.custom('quotationDate', '报价日期', { showsRequiredMark: true }),
    row.integer('validDays', '报价单有效期', { unit: '天', max: 1, required: true }),
    row.custom('vehicleId', '车辆信息', { wide: true }),
    row.text('customerName', '客户名称', { placeholder: '请输入或选择客户', required: '请选择客户名称' }),
    row.phone('customerPhone', '联系方式', {
      max: 18,
      required: true,
      validate: (phone: string) => !isPhone(phone) && '请输入正确手机号',
    }),
    row.single('leadSource', '线索来源', { options: () => commonStore.customerSource, required: true }),
    createAmountRow('vehiclePrice', '车价', { required: true }),
    createAmountRow('comprehensiveServiceFee', '综合服务费', { required: true }),
    row.custom('newCarGuidePrice', '新车指导价'),
  ]
  const sections: { title: string; cards: FormCard<Quotation>[] }[] = [
    { title: '基础信息', cards: [{ rows: basicRows }] },
    {
      title: '购车方式',
      cards: [
        { title: '一次性付款', rows: [row.custom('totalPayment', '全款', { showsRequiredMark: true })] },
        createExpandableCard('按揭付款', loanRows),
      ],
    },
    {
      title: '增值服务',
      cards: [
        createExpandableCard('保险', insuranceRows),
        { title: '延保', rows: warrantyRows },
        { rows: [createAmountRow('decorationFee', '装潢')] },
      ],
    },
    {
      title: '旧车置换',
      cards: [
        {
          rows: [row.text('replacementVehicleName', '车型'), createAmountRow('usedCarValuation', '旧车估值')],
        },
      ],
    },
  ]
  return { sections, validateHiddenRows }
}
