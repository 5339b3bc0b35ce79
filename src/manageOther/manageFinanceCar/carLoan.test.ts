import { expect, test } from 'vitest'
import type { CarFinancePlan } from '@/common/api/types/carManage'
import { reckon } from './carLoan'

const terms = () => [12, 24, 36].map(value => ({ label: `${value}期`, value, interestRate: 0.00375 }))

test.each([
  ['10', '30', 12, ['3.00', '7.00', '6095.83'], ['6095.83', '3179.17', '2206.94']],
  // Exactly half a cent goes up.
  ['12.5', '33', '', ['4.13', '8.37', ''], expect.any(Array)],
  ['10', '100', 24, ['10.00', '0.00', '0.00'], ['0.00', '0.00', '0.00']],
  ['0.005', '100', 12, ['0.01', '0.00', '0.00'], ['0.00', '0.00', '0.00']],
  // A term that the plan does not have.
  ['10', '30', 48, ['3.00', '7.00', ''], expect.any(Array)],
  ['10', '', 12, ['', '', ''], [undefined, undefined, undefined]],
  ['.', '30', 12, ['', '', ''], [undefined, undefined, undefined]],
])(
  'a car for %s万 with %s percent at first',
  (sellingPrice, firstPaymentRatio, mortgagePeriods, figures, payments) => {
    const plan = { sellingPrice, firstPaymentRatio, mortgagePeriods, periodList: terms() } as CarFinancePlan
    expect(Object.values(reckon(plan))).toEqual(figures)
    expect(plan.periodList.map(it => it.monthlyPayment)).toEqual(payments)
  },
)
