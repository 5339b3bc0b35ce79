import { dayText } from '@/common/helpers/tools'

export interface DateRange {
  startDate: string
  endDate: string
}
/** `tabIndex` is the marked date tab, null for a range from the calendar. */
export type Period = DateRange & { tabIndex: number | null }

/** The first days of today, this week and this month; what counts all until today has none. Weeks begin on Monday. */
export function periodStarts(now = new Date()): string[] {
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const monday = new Date(year, month, day - ((now.getDay() + 6) % 7))
  return [...[now, monday, new Date(year, month, 1)].map(dayText), '']
}

/** Their places among the date tabs. */
export const [thisWeek, thisMonth] = [1, 2] as const

export const periodOf = (index: number, now = new Date()): DateRange => ({
  startDate: periodStarts(now)[index]!,
  endDate: dayText(now),
})
export const tabOf = (tabIndex: number): Period => ({ ...periodOf(tabIndex), tabIndex })

/** Which of them a range was on `day`, the longest that it equals; null for any other. */
export function periodIndex({ startDate, endDate }: DateRange, day = new Date()): number | null {
  const index = endDate === dayText(day) ? periodStarts(day).lastIndexOf(startDate) : -1
  return index < 0 ? null : index
}

/** What is asked for now: a marked tab goes on with the days, a range from the calendar stays. */
export const present = (period: Period): Period =>
  period.tabIndex === null ? period : tabOf(period.tabIndex)

/** The same for a range without a tab, by what it was on `day`. */
export function onwards(period: DateRange, day: Date, now = new Date()): DateRange {
  const index = periodIndex(period, day)
  return index === null ? period : periodOf(index, now)
}

/** "(今日)", "(本周)", "(本月)" or nothing. */
export const periodName = ({ startDate, endDate }: DateRange, now = new Date()): string =>
  (endDate === dayText(now) && ['(今日)', '(本周)', '(本月)'][periodStarts(now).indexOf(startDate)]) || ''

export const periodText = (period: DateRange, now = new Date()): string =>
  `${period.startDate} - ${period.endDate}${periodName(period, now)}`
