import type { RowError } from '@/blocks/form/formRows'
import type { SaleOrderForm } from '@/common/api/types/orderManage'
import type { FinanceProductInfo } from '@/common/api/types/system'
import { toHundredths, isNotNumeric } from '@/common/helpers/amounts'
import type { Page } from '@/runtime'

type Loan = Pick<
  SaleOrderForm,
  'financeProductId' | 'loanTerm' | 'loanAmount' | 'monthlyInterestRate' | 'sellingPrice'
>

/**
 * Calculates the monthly payment: an equal part of the loan, plus the interest on the complete loan. Returns an empty
 * text if data is missing.
 */
export function calculateMonthlyPayment({ loanAmount, loanTerm, monthlyInterestRate }: Loan): string {
  const months = Number(loanTerm)
  const isIncomplete = [loanAmount, loanTerm, monthlyInterestRate].some(isNotNumeric)
  if (isIncomplete || !(months > 0)) return ''
  const monthlyRatio = 1 / months + Number(monthlyInterestRate) / 100
  // `toPrecision` removes the errors of binary fractions, otherwise half a cent could be rounded down.
  const cents = Number((toHundredths(loanAmount) * monthlyRatio).toPrecision(14))
  return (Math.round(cents) / 100).toFixed(2)
}

/** Opens a dialog that shows the formula of the monthly payment. */
export const explainMonthlyPayment = (page: Page) =>
  page.open('/manageCommon/commonMessagePopup/commonMessagePopup', {
    param: {
      typeName: '月供金额',
      list: [{ name: '月供计算公式', tip: '每月还款金额 = 贷款金额/期数 + 贷款金额x月利率' }],
    },
  })

/** Converts an interest rate to percent, for example 0.0058 to 0.58. */
export const toPercent = (rate: number) => Math.round(Number((rate * 10000).toPrecision(12))) / 100

/** Returns the first mistake in a loan. If `product` is set, the loan must not exceed the maximum of this product. */
export function findLoanMistake(loan: Loan, product?: FinanceProductInfo): RowError | undefined {
  const { financeProductId, loanTerm, loanAmount, monthlyInterestRate } = loan
  const hasProduct = (financeProductId ?? '') !== ''
  if (!hasProduct) return
  if (product && exceedsMaxLoan(loan, product)) {
    const note = '贷款金额需小于等于最大贷款金额'
    return { field: 'loanAmount', note, toast: `${note}（最大贷款金额=车辆成交价-最低首付额）` }
  }
  if (isNotNumeric(loanTerm)) return { field: 'loanTerm', note: '请选择贷款期限' }
  if (isNotNumeric(loanAmount)) return { field: 'loanAmount', note: '请输入贷款金额' }
  if (isNotNumeric(monthlyInterestRate)) return { field: 'monthlyInterestRate', note: '请输入月利率' }
}

/**
 * Whether the loan is larger than the price minus the minimum down payment. Calculates with whole numbers only, so that
 * the result is exact to the cent.
 */
function exceedsMaxLoan({ loanAmount, sellingPrice }: Loan, { minFirstPaymentRatio }: FinanceProductInfo) {
  if (isNotNumeric(loanAmount) || isNotNumeric(sellingPrice)) return false
  const fullPercentage = toHundredths(100)
  const maxLoanPercentage = fullPercentage - toHundredths(minFirstPaymentRatio ?? 0)
  return toHundredths(loanAmount) * fullPercentage > toHundredths(sellingPrice) * maxLoanPercentage
}
