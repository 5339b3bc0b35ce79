import { expect, test } from 'vitest'
import { formatUnit, formatUnitMillion } from './formatData'

test.each([
  ['12.5', '125', '12.5'],
  ['1.2.3', '12.3', '1.2.'],
  ['12.', '12', '12.'],
  ['0.129', '0129', '0.12'],
  ['125', '125', '125'],
  [3.14159, 3.14159, '3.14'],
  ['', '', ''],
  [null, null, null],
])('%j typed as a whole number is %j, as an amount %j', (typed, whole, amount) => {
  expect([formatUnit(typed), formatUnitMillion(typed)]).toEqual([whole, amount])
})
