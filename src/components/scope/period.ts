import { formatDay } from '@/common/helpers/tools'

export interface DateRange {
  startDate: string
  endDate: string
}
/** `tabIndex` is the marked date tab, null for a range from the calendar. */
export type Period = DateRange & { tabIndex: number | null }

/** The first days of today, this week and this month; what counts all until today has none. Weeks begin on Monday. */
export function getPeriodStarts(now = new Date()): string[] {
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const monday = new Date(year, month, day - ((now.getDay() + 6) % 7))
  return [...[now, monday, new Date(year, month, 1)].map(formatDay), '']
}

/** Their places among the date tabs. */
export const [thisWeekIndex, thisMonthIndex] = [1, 2] as const

export const getPeriodRange = (index: number, now = new Date()): DateRange => ({
  startDate: getPeriodStarts(now)[index]!,
  endDate: formatDay(now),
})
export const getTabPeriod = (tabIndex: number): Period => ({ ...getPeriodRange(tabIndex), tabIndex })

/** Which of them a range was on `day`, the longest that it equals; null for any other. */
export function findPeriodIndex({ startDate, endDate }: DateRange, day = new Date()): number | null {
  const index = endDate === formatDay(day) ? getPeriodStarts(day).lastIndexOf(startDate) : -1
  return index < 0 ? null : index
}

/** What is asked for now: a marked tab goes on with the days, a range from the calendar stays. */
export const toCurrentPeriod = (period: Period): Period =>
  period.tabIndex === null ? period : getTabPeriod(period.tabIndex)

/** The same for a range without a tab, by what it was on `day`. */
export function toCurrentRange(period: DateRange, day: Date, now = new Date()): DateRange {
  const index = findPeriodIndex(period, day)
  return index === null ? period : getPeriodRange(index, now)
}

/** "(今日)", "(本周)", "(本月)" or nothing. */
export const periodName = ({ startDate, endDate }: DateRange, now = new Date()): string =>
  (endDate === formatDay(now) && ['(今日)', '(本周)', '(本月)'][getPeriodStarts(now).indexOf(startDate)]) ||
  ''

export const formatPeriod = (period: DateRange, now = new Date()): string =>
  `${period.startDate} - ${period.endDate}${periodName(period, now)}`
