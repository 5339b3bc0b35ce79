import { expect, test } from 'vitest'
import { inPercent, loanFault, monthlyPayment } from './loan'

test.each([
  ['100000', 36, '0.58', '3357.78'],
  // Half a cent, which binary fractions would round down.
  ['1.01', 2, '0', '0.51'],
  ['99999999.99', 60, '0.57', '2236666.67'],
  ['100000', 36, 0, '2777.78'],
  ['', 36, '0.58', ''],
  ['.', 36, '0.58', ''],
  ['100000', '', '0.58', ''],
  ['100000', 36, null, ''],
])('a loan of %s over %s months at a rate of %s costs %s a month', (loanAmount, loanTerm, rate, payment) => {
  expect(monthlyPayment({ loanAmount, loanTerm, monthlyInterestRate: rate as string })).toBe(payment)
})

test('the rate of a term is rounded to the nearest hundredth', () => {
  expect([0.0058, 0.00575, 0.005, 0.01005].map(inPercent)).toEqual([0.58, 0.58, 0.5, 1.01])
})

test('a loan leaves the down payment to the buyer, to the cent, and misses nothing', () => {
  const product = { minFirstPaymentRatio: 30, periodList: [] }
  const loan = { financeProductId: 1, sellingPrice: '500', loanAmount: '350', loanTerm: 12 }
  const note = (changes: object) => loanFault({ ...loan, monthlyInterestRate: 0, ...changes }, product)?.note
  expect(note({})).toBeUndefined()
  expect(note({ loanAmount: '350.01', loanTerm: '' })).toBe('贷款金额需小于等于最大贷款金额')
  expect(note({ loanTerm: '', loanAmount: '' })).toBe('请选择贷款期限')
  expect(note({ loanAmount: '.' })).toBe('请输入贷款金额')
  expect(note({ monthlyInterestRate: '' })).toBe('请输入月利率')
  expect(note({ financeProductId: '', loanAmount: '900', loanTerm: '' })).toBeUndefined()
})
