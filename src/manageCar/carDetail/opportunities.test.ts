/*
 * Checks that a chosen period becomes the right first and last day when the local day has only
 * just begun.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { toOpportunityQuery, type OpportunityChoice } from './opportunities'

afterEach(() => void vi.useRealTimers())

test.each<[OpportunityChoice['time'], string, string]>([
  ['昨天', '2024-03-30', '2024-03-30'],
  ['最近三天', '2024-03-29', '2024-03-31'],
  ['最近30天', '2024-03-02', '2024-03-31'],
])('the period "%s" is calculated from the local date, not from the UTC date', (time, beginDate, endDate) => {
  // In a zone such as UTC+8, the UTC date is still 30 March here, so each expected date would be
  // off.
  vi.useFakeTimers({ now: new Date(2024, 2, 31, 0, 30) })
  const query = toOpportunityQuery({ time, sort: '按同款车辆浏览量', level: '全部' })
  expect(query).toEqual({ beginDate, endDate, level: null, order: 'desc', orderBy: 'browseSameTypeTimes' })
})
