import { expect, test } from 'vitest'
import { periods } from './filter'

test.each([
  [new Date(2026, 2, 31), ['2026-02-28', '2025-12-31', '2025-09-30', '2026-01-01']],
  [new Date(2026, 0, 1), ['2025-12-01', '2025-10-01', '2025-07-01', '2026-01-01']],
])('periods end today and begin on a day that exists: %s', (today, starts) => {
  expect(periods(today).map(({ date }) => date[0])).toEqual(starts)
})
