import type { CarFinancePlan } from '@/common/api/types/carManage'
import { isNotNumeric } from '@/common/helpers/amounts'
import { looseEqual } from '@/common/helpers/looseEqual'

type LoanAmounts = Pick<CarFinancePlan, 'firstPayment' | 'loanAmount' | 'monthlyPayment'>

/**
 * Returns the monthly payment in 元 for a loan amount in 万: an equal part of the loan, and the interest on the whole
 * loan.
 */
const getMonthlyPayment = (loanAmount: string, months: number, rate: number) =>
  ((10000 * Number(loanAmount)) / months + 10000 * Number(loanAmount) * rate).toFixed(2)

/**
 * Returns the first payment, the loan amount and the monthly payment for a car. Also writes the monthly payment of
 * each period into `plan.periodList`. If the price or the ratio of the first payment is missing, these keep their
 * previous values.
 */
export function calculateLoan(plan: CarFinancePlan): LoanAmounts {
  const { sellingPrice, firstPaymentRatio, mortgagePeriods } = plan
  if (isNotNumeric(sellingPrice) || isNotNumeric(firstPaymentRatio))
    return { firstPayment: '', loanAmount: '', monthlyPayment: '' }
  const firstPayment = ((Number(sellingPrice) * Number(firstPaymentRatio)) / 100).toFixed(2)
  // The first payment may exceed the price, because it is rounded.
  const loanAmount = Math.max(0, Number(sellingPrice) - Number(firstPayment)).toFixed(2)
  const periods = plan.periodList ?? []
  for (const period of periods)
    period.monthlyPayment = getMonthlyPayment(
      loanAmount,
      Number(period.value),
      Number(period.interestRate) || 0,
    )
  const selectedPeriod = periods.findLast(({ value }) => looseEqual(value, mortgagePeriods))
  return { firstPayment, loanAmount, monthlyPayment: selectedPeriod?.monthlyPayment ?? '' }
}
