/*
 * Checks the loan amounts for a car, including rounding, a full down payment, an unknown period
 * and missing input.
 */
import { expect, test } from 'vitest'
import type { CarFinancePlan } from '@/common/api/types/carManage'
import { calculateLoan } from './carLoan'

/**
 * Each case needs new periods, because `calculateLoan` writes the monthly payments into them.
 */
const createPeriods = () => [12, 24, 36].map(value => ({ label: `${value}期`, value, interestRate: 0.00375 }))

// In the first case 7万 remain: 70000 / 12 + 70000 * 0.00375 = 5833.33 + 262.50 = 6095.83.
test.each([
  ['10', '30', 12, ['3.00', '7.00', '6095.83'], ['6095.83', '3179.17', '2206.94']],
  // Half a cent is rounded up.
  ['12.5', '33', '', ['4.13', '8.37', ''], expect.any(Array)],
  ['10', '100', 24, ['10.00', '0.00', '0.00'], ['0.00', '0.00', '0.00']],
  ['0.005', '100', 12, ['0.01', '0.00', '0.00'], ['0.00', '0.00', '0.00']],
  // The finance product has no period of 48 months.
  ['10', '30', 48, ['3.00', '7.00', ''], expect.any(Array)],
  ['10', '', 12, ['', '', ''], [undefined, undefined, undefined]],
  ['.', '30', 12, ['', '', ''], [undefined, undefined, undefined]],
])(
  'calculates the loan for a car of %s万 with a first payment of %s percent',
  (sellingPrice, firstPaymentRatio, mortgagePeriods, expectedAmounts, expectedPayments) => {
    const plan = {
      sellingPrice,
      firstPaymentRatio,
      mortgagePeriods,
      periodList: createPeriods(),
    } as CarFinancePlan
    // The amounts are compared in the order of the returned keys: down payment, loan, monthly
    // payment.
    expect(Object.values(calculateLoan(plan))).toEqual(expectedAmounts)
    expect(plan.periodList.map(period => period.monthlyPayment)).toEqual(expectedPayments)
  },
)
