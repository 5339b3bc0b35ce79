/*
 * Checks two rules of the form rows: a trade-in pick writes only to the `replace…` fields, and the
 * owner-change count depends on the certificate code. The rows' callbacks are called directly,
 * without rendering.
 */
import { expect, test } from 'vitest'
import type { TradeInForm } from '@/common/api/types/carManage'
import { createPaperworkRows, createTradeInRows } from './carRows'

test('the car that the seller takes in return does not replace the car that the dealer buys', () => {
  const form = { purchaseTypeSecond: '0101', brandId: 1, brandName: '奥迪' } as TradeInForm
  // Answers synchronously, so the form is already filled in when `onTap` returns.
  const pick = (_: unknown, onPicked: (model: object) => void) => onPicked({ brandId: 2, brandName: '宝马' })
  const rows = createTradeInRows(form, { pick } as never)
  rows.find(({ label }) => label === '置换车型')!.onTap!()
  expect(form).toMatchObject({ brandId: 1, brandName: '奥迪', replaceBrandId: 2, replaceBrandName: '宝马' })
})

test.each([
  ['1401', false],
  ['1402', true],
])(
  'a change of the registration certificate with the code %s requires the number of owner changes: %s',
  (code, isRequired) => {
    const row = createPaperworkRows().find(({ label }) => label === '过户次数')!
    expect(row.when!({ certificateChangeRecordList: [code] })).toBe(isRequired)
  },
)
