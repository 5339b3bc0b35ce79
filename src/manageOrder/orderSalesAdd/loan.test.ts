import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { getFinanceProductsInfo } from '@/common/api/module/system'
import type { SaleOrderForm } from '@/common/api/types/orderManage'
import { useUserInfoStore } from '@/store'
import { runOnPage } from '../../../tests/runOnPage'
import { toPercent, findLoanMistake, calculateMonthlyPayment } from './loan'
import { useSaleLoan } from './saleLoan'

vi.mock('@/common/api/module/system', () => ({ getFinanceProductsInfo: vi.fn() }))

test.each([
  ['100000', 36, '0.58', '3357.78'],
  // The exact result ends with half a cent. With binary fractions it would be rounded down.
  ['1.01', 2, '0', '0.51'],
  ['99999999.99', 60, '0.57', '2236666.67'],
  ['100000', 36, 0, '2777.78'],
  // Saved orders may have a rate with more than two decimals.
  ['3000000', 36, '0.291667', '92083.34'],
  ['', 36, '0.58', ''],
  ['.', 36, '0.58', ''],
  ['100000', '', '0.58', ''],
  ['100000', 36, null, ''],
])('a loan of %s over %s months at a rate of %s costs %s a month', (loanAmount, loanTerm, rate, payment) => {
  expect(calculateMonthlyPayment({ loanAmount, loanTerm, monthlyInterestRate: rate as string })).toBe(payment)
})

test('the interest rate of a term is converted to percent with two decimals', () => {
  expect([0.0058, 0.00575, 0.005, 0.01005].map(toPercent)).toEqual([0.58, 0.58, 0.5, 1.01])
})

test('a loan is invalid if it is a cent too high for the minimum down payment, or if data is missing', () => {
  const product = { minFirstPaymentRatio: 30, periodList: [] }
  const loan = { financeProductId: 1, sellingPrice: '500', loanAmount: '350', loanTerm: 12 }
  const findNote = (changes: object) =>
    findLoanMistake({ ...loan, monthlyInterestRate: 0, ...changes }, product)?.note
  expect(findNote({})).toBeUndefined()
  expect(findNote({ loanAmount: '350.01', loanTerm: '' })).toBe('贷款金额需小于等于最大贷款金额')
  expect(findNote({ loanTerm: '', loanAmount: '' })).toBe('请选择贷款期限')
  expect(findNote({ loanAmount: '.' })).toBe('请输入贷款金额')
  expect(findNote({ monthlyInterestRate: '' })).toBe('请输入月利率')
  expect(findNote({ financeProductId: '', loanAmount: '900', loanTerm: '' })).toBeUndefined()
})

const agreedLoan = { loanTerm: 36, loanAmount: 100000, monthlyInterestRate: 0.3556, sellingPrice: 148000 }
const tooHigh = '贷款金额需小于等于最大贷款金额'
test.each<[string, Partial<SaleOrderForm>[], rate: number | string, payment: string, error?: string]>([
  // The changed field, its new values, the expected interest rate and payment, and the error if there is one.
  ['the remark', [{ remark: '周五提车' }], 0.3556, '3133.40'],
  ['the term, but to the same value', [{ loanTerm: '36' }], 0.3556, '3133.40'],
  ['the amount, and back', [{ loanAmount: '9' }, { loanAmount: '100000' }], 0.3556, '3133.40'],
  ['the way to pay, and back', [{ paymentType: 2 }, { paymentType: 1 }], 0.3556, '3133.40'],
  ['the price', [{ sellingPrice: '149000' }], 0.3556, '3133.38', tooHigh],
  ['the amount', [{ loanAmount: '90000' }], 0.3556, '2820.04', tooHigh],
  ['the amount, within the limit of the product', [{ loanAmount: '70000' }], 0.3556, '2193.36'],
  ['the rate', [{ monthlyInterestRate: '0.4' }], '0.4', '3177.78', tooHigh],
  ['the term', [{ loanTerm: 24 }], 0.58, '4746.67', tooHigh],
])(
  'an agreed loan ignores the current terms of its product until the loan or the price changes: %s',
  async (_, changes, rate, payment, error) => {
    useUserInfoStore().userInfo.roles = ['ROOT']
    const periodList = [24, 36].map(value => ({ label: `${value}期`, value, interestRate: 0.0058 }))
    vi.mocked(getFinanceProductsInfo).mockResolvedValue({
      code: '00000',
      data: { minFirstPaymentRatio: 50, periodList },
    })
    const order = reactive({} as SaleOrderForm)
    const { result: loan } = runOnPage(() => useSaleLoan(order))
    Object.assign(order, {
      ...agreedLoan,
      paymentType: '1',
      financeProductId: 1,
      monthlyPaymentAmount: '3133.40',
    })
    loan.onOrderLoaded()
    await flushPromises()

    for (const change of changes) {
      Object.assign(order, change)
      if (change.loanTerm) loan.rows.find(row => row.control === 'single')!.onChoose!(change.loanTerm)
      await flushPromises()
    }
    const { monthlyInterestRate, monthlyPaymentAmount } = order
    expect([monthlyInterestRate, monthlyPaymentAmount, loan.findMistake()?.note]).toEqual([
      rate,
      payment,
      error,
    ])
  },
)

test('a user without the permission for finance products changes the price, and the loan stays as agreed', async () => {
  useUserInfoStore().userInfo.roles = ['SALES']
  const loan = { ...agreedLoan, paymentType: 1, financeProductId: 1, monthlyPaymentAmount: '3133.40' }
  const order = reactive({} as SaleOrderForm)
  const { result } = runOnPage(() => useSaleLoan(order))
  Object.assign(order, loan)
  result.onOrderLoaded()
  order.sellingPrice = '90000'
  await flushPromises()
  expect(order).toEqual({ ...loan, sellingPrice: '90000' })
  expect(result.rows.filter(row => row.when(order))).toEqual([])
  expect(result.findMistake()).toBeUndefined()
})
