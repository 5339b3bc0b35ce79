/*
 * Checks the name that `periodText` appends. On Monday 2026-06-01 the day, week and month begin
 * together, and the day's name wins; a period that ends before today gets none.
 */
import { expect, test } from 'vitest'
import { periodText } from './period'

test.for([
  ['2026-06-01', '2026-06-01', '2026-06-01', '(今日)'],
  ['2026-06-03', '2026-06-01', '2026-06-03', '(本周)'],
  ['2026-06-10', '2026-06-01', '2026-06-10', '(本月)'],
  // A Sunday ends its week.
  ['2026-06-14', '2026-06-08', '2026-06-14', '(本周)'],
  ['2026-06-10', '2026-06-01', '2026-06-09', ''],
])('on %s the period %s to %s is named %s', ([now, startDate, endDate, name]) => {
  const range = { startDate: startDate!, endDate: endDate! }
  expect(periodText(range, new Date(`${now}T12:00`))).toBe(`${startDate} - ${endDate}${name}`)
})
