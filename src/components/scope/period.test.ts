import { expect, test } from 'vitest'
import { toCurrentRange, formatPeriod } from './period'

test.for([
  ['2026-06-01', '2026-06-01', '2026-06-01', '(今日)'],
  ['2026-06-03', '2026-06-01', '2026-06-03', '(本周)'],
  ['2026-06-10', '2026-06-01', '2026-06-10', '(本月)'],
  // Sunday is the last day of a week.
  ['2026-06-14', '2026-06-08', '2026-06-14', '(本周)'],
  ['2026-06-10', '2026-06-01', '2026-06-09', ''],
])('on %s, formatPeriod() names the range %s to %s "%s"', ([now, startDate, endDate, name]) => {
  const range = { startDate: startDate!, endDate: endDate! }
  expect(formatPeriod(range, new Date(`${now}T12:00`))).toBe(`${startDate} - ${endDate}${name}`)
})

test.for([
  ['until today', '', '2026-06-30', '', '2026-07-01'],
  ['this month', '2026-06-01', '2026-06-30', '2026-07-01', '2026-07-01'],
  ['a range from the calendar', '2026-06-05', '2026-06-30', '2026-06-05', '2026-06-30'],
  ['a range that ended before that day', '2026-06-01', '2026-06-20', '2026-06-01', '2026-06-20'],
])('toCurrentRange() after midnight: %s', ([, startDate, endDate, ...expected]) => {
  const range = { startDate: startDate!, endDate: endDate! }
  const currentRange = toCurrentRange(range, new Date('2026-06-30T23:00'), new Date('2026-07-01T08:00'))
  expect(Object.values(currentRange)).toEqual(expected)
})
