import type { CarFinancePlan } from '@/common/api/types/carManage'
import { isNotNumeric } from '@/common/helpers/amounts'
import { looseEqual } from '@/common/helpers/looseEqual'

type LoanAmounts = Pick<CarFinancePlan, 'firstPayment' | 'loanAmount' | 'monthlyPayment'>

/**
 * Returns the monthly payment in 元 for a loan in 万元. Each month the buyer pays an equal part of the loan, and the
 * interest on the whole loan.
 */
function getMonthlyPayment(loanAmount: string, months: number, monthlyInterestRate: number): string {
  const loanInYuan = 10000 * Number(loanAmount)
  return (loanInYuan / months + loanInYuan * monthlyInterestRate).toFixed(2)
}

/**
 * Calculates the down payment, the loan amount and the monthly payment for a car. Also writes the monthly payment of
 * each period into `plan.periodList`. If the price or the down payment ratio is missing, returns empty texts
 * and doesn't change the periods.
 */
export function calculateLoan(plan: CarFinancePlan): LoanAmounts {
  const { sellingPrice, firstPaymentRatio, mortgagePeriods } = plan
  if (isNotNumeric(sellingPrice) || isNotNumeric(firstPaymentRatio)) {
    return { firstPayment: '', loanAmount: '', monthlyPayment: '' }
  }
  const firstPayment = ((Number(sellingPrice) * Number(firstPaymentRatio)) / 100).toFixed(2)
  // The down payment is rounded, so it can be larger than the price.
  const loanAmount = Math.max(0, Number(sellingPrice) - Number(firstPayment)).toFixed(2)
  const periods = plan.periodList ?? []
  for (const period of periods) {
    const interestRate = Number(period.interestRate) || 0
    period.monthlyPayment = getMonthlyPayment(loanAmount, Number(period.value), interestRate)
  }
  // If the finance product contains a period twice, its last entry counts.
  const selectedPeriod = periods.findLast(({ value }) => looseEqual(value, mortgagePeriods))
  return { firstPayment, loanAmount, monthlyPayment: selectedPeriod?.monthlyPayment ?? '' }
}
