import { expect, test } from 'vitest'
import type { FormNumber } from '@/common/api/types/common'
import { monthlyPayment, totals } from './quotation'

test.each<[price: FormNumber, first: FormNumber, months: FormNumber, percent: FormNumber, payment: string]>([
  [100000, '30000', 36, '0.5', '2129.54'],
  // Without interest the loan itself is divided.
  [100000, '30000', 36, '0', '1944.44'],
  [100000, '100000', 12, '0.5', '0.00'],
  // Whoever pays more at first than the car costs gets it back.
  ['30000', '42000', 12, '0', '-1000.00'],
  [100000, '', 36, '0.5', ''],
  [100000, '30000', '', '0.5', ''],
  [100000, '30000', 36, '.', ''],
])(
  'a car for %s with %s at first, over %s months at %s percent',
  (loanPurchasePrice, firstPaymentAmount, loanTerm, monthlyInterestRate, payment) => {
    const loan = { loanPurchasePrice, firstPaymentAmount, loanTerm, monthlyInterestRate }
    expect(monthlyPayment({ vehicleId: 1, insuranceList: [], ...loan })).toBe(payment)
  },
)

test('a total counts cents and leaves out what is not there yet', () => {
  const quotation = { vehicleId: 1, insuranceList: [], usedCarValuation: 50000 }
  expect(totals(quotation)).toEqual({ totalPayment: '0.00', mortgageDownPayment: '0.00' })
  const fees = { insuranceAmount: '0.1', extendedWarrantyFee: '0.2', decorationFee: '.' }
  expect(totals({ ...quotation, ...fees, vehiclePrice: 168000, firstPaymentAmount: '30000' })).toEqual({
    totalPayment: '168000.30',
    mortgageDownPayment: '30000.30',
  })
})
