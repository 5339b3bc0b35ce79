import { formatDay } from '@/common/helpers/tools'

export interface DateRange {
  startDate: string
  endDate: string
}
/** A range with the index of its date tab: 0 is today, 1 this week, 2 this month. Null if no tab has this range. */
export type Period = DateRange & { tabIndex: number | null }

/**
 * Returns the start dates of four periods that end today: today, this week (since Monday), this month, and everything
 * until today. The last one has no start date, so its entry is "".
 */
export function getPeriodStarts(now = new Date()): string[] {
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const daysSinceMonday = (now.getDay() + 6) % 7
  const monday = new Date(year, month, day - daysSinceMonday)
  const firstOfMonth = new Date(year, month, 1)
  return [formatDay(now), formatDay(monday), formatDay(firstOfMonth), '']
}

/** The position of "本周" among the date tabs. */
export const thisWeekIndex = 1
/** The position of "本月" among the date tabs. */
export const thisMonthIndex = 2

/** Returns a range that ends today. Index 0 is today, 1 this week, 2 this month, and 3 everything until today. */
export const getPeriodRange = (index: number, now = new Date()): DateRange => ({
  startDate: getPeriodStarts(now)[index]!,
  endDate: formatDay(now),
})
/** Returns the period of a date tab: today, this week or this month. */
export const getTabPeriod = (tabIndex: number): Period => ({ ...getPeriodRange(tabIndex), tabIndex })

/**
 * Returns which period a range was on the given day: 0 is today, 1 this week, 2 this month, and 3 everything until
 * today. Returns the longest period if several match, and null if none matches.
 */
export function findPeriodIndex({ startDate, endDate }: DateRange, day = new Date()): number | null {
  if (endDate !== formatDay(day)) return null
  const index = getPeriodStarts(day).lastIndexOf(startDate)
  return index < 0 ? null : index
}

/** Returns the new dates of "today", "this week" or "this month" after midnight. Any other period stays the same. */
export const toCurrentPeriod = (period: Period): Period =>
  period.tabIndex === null ? period : getTabPeriod(period.tabIndex)

/**
 * Updates a range that was calculated on a previous day. If it was "today", "this week", "this month" or "everything
 * until today" on that day, returns the new dates of this period. Any other range stays the same.
 */
export function toCurrentRange(range: DateRange, previousDay: Date, now = new Date()): DateRange {
  const index = findPeriodIndex(range, previousDay)
  return index === null ? range : getPeriodRange(index, now)
}

/**
 * Returns the name of a range: "(今日)", "(本周)" or "(本月)". Any other range has the name "". If several names match, the
 * shortest period is used: on a Monday, the range of today is "(今日)".
 */
export function getPeriodName({ startDate, endDate }: DateRange, now = new Date()): string {
  if (endDate !== formatDay(now)) return ''
  const index = getPeriodStarts(now).indexOf(startDate)
  return ['(今日)', '(本周)', '(本月)'][index] ?? ''
}

/** Formats a range with its name, if it has one: "2026-06-01 - 2026-06-10(本月)". */
export const formatPeriod = (range: DateRange, now = new Date()): string =>
  `${range.startDate} - ${range.endDate}${getPeriodName(range, now)}`
