/*
 * Checks one mixed argument list against a single total.
 */
import { expect, test } from 'vitest'
import { sum } from './amounts'

test('sum() is exact to the cent, and a missing amount counts as 0', () => {
  // 10 + 20 + 3541 = 3571 cents, divided by 100.
  expect(sum(0.1, '0.2', 35.41, '', null, '.')).toBe(35.71)
})
