import type { CarFinancePlan } from '@/common/api/types/carManage'
import { isNotNumeric } from '@/common/helpers/amounts'
import { looseEqual } from '@/common/helpers/looseEqual'

type Figures = Pick<CarFinancePlan, 'firstPayment' | 'loanAmount' | 'monthlyPayment'>

/** Each month an equal part of the loan, in 万, and the interest on the whole of it, in 元. */
const monthly = (loan: string, months: number, rate: number) =>
  ((10000 * Number(loan)) / months + 10000 * Number(loan) * rate).toFixed(2)

/**
 * What a car costs the buyer at first and each month. The terms get their monthly payments; while price or first payment
 * is missing they keep the last ones.
 */
export function reckon(plan: CarFinancePlan): Figures {
  const { sellingPrice, firstPaymentRatio, mortgagePeriods } = plan
  if (isNotNumeric(sellingPrice) || isNotNumeric(firstPaymentRatio))
    return { firstPayment: '', loanAmount: '', monthlyPayment: '' }
  const firstPayment = ((Number(sellingPrice) * Number(firstPaymentRatio)) / 100).toFixed(2)
  // A first payment that was rounded up may exceed the price.
  const loanAmount = Math.max(0, Number(sellingPrice) - Number(firstPayment)).toFixed(2)
  const terms = plan.periodList ?? []
  for (const term of terms)
    term.monthlyPayment = monthly(loanAmount, Number(term.value), Number(term.interestRate) || 0)
  const chosen = terms.findLast(({ value }) => looseEqual(value, mortgagePeriods))
  return { firstPayment, loanAmount, monthlyPayment: chosen?.monthlyPayment ?? '' }
}
