import type { CarFinancePlan } from '@/common/api/types/carManage'
import { isNotNumeric } from '@/common/helpers/amounts'
import { looseEqual } from '@/common/helpers/looseEqual'

type LoanAmounts = Pick<CarFinancePlan, 'firstPayment' | 'loanAmount' | 'monthlyPayment'>

/**
 * Returns the monthly payment in 元: an equal part of the loan, and the interest on the whole loan. The loan amount is
 * in 万, and the interest rate is the monthly one.
 */
function getMonthlyPayment(loanAmount: string, months: number, interestRate: number): string {
  const loanInYuan = 10000 * Number(loanAmount)
  return (loanInYuan / months + loanInYuan * interestRate).toFixed(2)
}

/**
 * Returns the first payment, the loan amount and the monthly payment for a car. Also writes the monthly payment of
 * each period into `plan.periodList`. If the price or the ratio of the first payment is missing, returns empty texts,
 * and the periods keep their previous payments.
 */
export function calculateLoan(plan: CarFinancePlan): LoanAmounts {
  const { sellingPrice, firstPaymentRatio, mortgagePeriods } = plan
  if (isNotNumeric(sellingPrice) || isNotNumeric(firstPaymentRatio)) {
    return { firstPayment: '', loanAmount: '', monthlyPayment: '' }
  }
  const firstPayment = ((Number(sellingPrice) * Number(firstPaymentRatio)) / 100).toFixed(2)
  // The first payment may exceed the price, because it is rounded.
  const loanAmount = Math.max(0, Number(sellingPrice) - Number(firstPayment)).toFixed(2)
  const periods = plan.periodList ?? []
  for (const period of periods) {
    const interestRate = Number(period.interestRate) || 0
    period.monthlyPayment = getMonthlyPayment(loanAmount, Number(period.value), interestRate)
  }
  const selectedPeriod = periods.findLast(({ value }) => looseEqual(value, mortgagePeriods))
  return { firstPayment, loanAmount, monthlyPayment: selectedPeriod?.monthlyPayment ?? '' }
}
