import { formatDay } from '@/common/helpers/tools'

export interface DateRange {
  startDate: string
  endDate: string
}
/** `tabIndex` is the date tab with this period: 0 today, 1 this week, 2 this month. Null if no tab has it. */
export type Period = DateRange & { tabIndex: number | null }

/**
 * Returns the first days of today, this week and this month. Weeks begin on Monday. The last entry is "", for the
 * period that includes everything until today.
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

/** Returns a period that ends today. Index 0 is today, 1 this week, 2 this month, and 3 everything until today. */
export const getPeriodRange = (index: number, now = new Date()): DateRange => ({
  startDate: getPeriodStarts(now)[index]!,
  endDate: formatDay(now),
})
/** Returns the period of a date tab: today, this week or this month. */
export const getTabPeriod = (tabIndex: number): Period => ({ ...getPeriodRange(tabIndex), tabIndex })

/**
 * Finds out whether a range was "today" (0), "this week" (1), "this month" (2) or "everything until today" (3) on the
 * given day. Returns the longest of them if several match, and null if none does.
 */
export function findPeriodIndex({ startDate, endDate }: DateRange, day = new Date()): number | null {
  if (endDate !== formatDay(day)) return null
  const index = getPeriodStarts(day).lastIndexOf(startDate)
  return index < 0 ? null : index
}

/** Updates the period of a date tab after midnight. A period that belongs to no tab stays the same. */
export const toCurrentPeriod = (period: Period): Period =>
  period.tabIndex === null ? period : getTabPeriod(period.tabIndex)

/**
 * Updates a range after midnight if it was "today", "this week", "this month" or "everything until today" on the given
 * day. Any other range stays the same.
 */
export function toCurrentRange(range: DateRange, day: Date, now = new Date()): DateRange {
  const index = findPeriodIndex(range, day)
  return index === null ? range : getPeriodRange(index, now)
}

/** Returns "(今日)", "(本周)" or "(本月)", or "" for any other range. */
export function getPeriodName({ startDate, endDate }: DateRange, now = new Date()): string {
  if (endDate !== formatDay(now)) return ''
  const index = getPeriodStarts(now).indexOf(startDate)
  return ['(今日)', '(本周)', '(本月)'][index] ?? ''
}

/** Formats a range with its name, if it has one: "2026-06-01 - 2026-06-10(本月)". */
export const formatPeriod = (range: DateRange, now = new Date()): string =>
  `${range.startDate} - ${range.endDate}${getPeriodName(range, now)}`
