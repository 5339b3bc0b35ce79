/*
 * Checks that getPeriods starts its periods on real calendar days.
 */
import { expect, test } from 'vitest'
import { getPeriods } from './filter'

// Months count from 0: 31 March minus one month gives 28 February.
test.each([
  [new Date(2026, 2, 31), ['2026-02-28', '2025-12-31', '2025-09-30', '2026-01-01']],
  [new Date(2026, 0, 1), ['2025-12-01', '2025-10-01', '2025-07-01', '2026-01-01']],
])('the periods that end on %s begin on days that exist', (today, expectedStarts) => {
  expect(getPeriods(today).map(({ date }) => date[0])).toEqual(expectedStarts)
})
