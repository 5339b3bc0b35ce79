/*
 * Checks the two calculations of a quotation with plain objects, without a form or a page. The
 * amounts mix numbers and texts because the form can hold both.
 */
import { expect, test } from 'vitest'
import type { FormNumber } from '@/common/api/types/common'
import { calculateMonthlyPayment, calculateTotals } from './quotation'

test.each<
  [price: FormNumber, firstPayment: FormNumber, months: FormNumber, interestRate: FormNumber, payment: string]
>([
  [100000, '30000', 36, '0.5', '2129.54'],
  // Without interest, the loan is divided by the number of months.
  [100000, '30000', 36, '0', '1944.44'],
  [100000, '100000', 12, '0.5', '0.00'],
  // The first payment is higher than the price of the car.
  ['30000', '42000', 12, '0', '-1000.00'],
  [100000, '', 36, '0.5', ''],
  [100000, '30000', '', '0.5', ''],
  [100000, '30000', 36, '.', ''],
])(
  'monthly payment for a price of %s, a first payment of %s, %s months and %s percent interest per month',
  (loanPurchasePrice, firstPaymentAmount, loanTerm, monthlyInterestRate, payment) => {
    // In the first case the loan is 100000 − 30000 = 70000 and the rate 0.5 / 100 = 0.005, which
    // gives 2129.54 over 36 months.
    const loan = { loanPurchasePrice, firstPaymentAmount, loanTerm, monthlyInterestRate }
    expect(calculateMonthlyPayment({ vehicleId: 1, insuranceList: [], ...loan })).toBe(payment)
  },
)

test('the totals are exact to the cent and ignore amounts that are missing or invalid', () => {
  // The valuation of the old car is set on purpose: both totals must stay at 0.00, as it isn't
  // part of them.
  const quotation = { vehicleId: 1, insuranceList: [], usedCarValuation: 50000 }
  expect(calculateTotals(quotation)).toEqual({ totalPayment: '0.00', mortgageDownPayment: '0.00' })
  // 0.1 + 0.2 is not exactly 0.3 in floating point. Both totals must still end in .30, with the
  // lone "." counted as nothing.
  const fees = { insuranceAmount: '0.1', extendedWarrantyFee: '0.2', decorationFee: '.' }
  expect(
    calculateTotals({ ...quotation, ...fees, vehiclePrice: 168000, firstPaymentAmount: '30000' }),
  ).toEqual({
    totalPayment: '168000.30',
    mortgageDownPayment: '30000.30',
  })
})
