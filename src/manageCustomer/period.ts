import type { DateRange } from '@/components/scope/component-tab-date.vue'
import { dayText } from '@/common/helpers/tools'
import { periodStarts } from '@/components/scope/month'

/** From the first day of this month until today. */
export function thisMonth(now = new Date()): DateRange {
  return { startDate: periodStarts(now)[2]!, endDate: dayText(now) }
}

/** A period as it is read: today, this week and this month are named. Weeks begin on Monday. */
export function periodText({ startDate, endDate }: DateRange, now = new Date()): string {
  const name =
    endDate === dayText(now) && ['(今日)', '(本周)', '(本月)'][periodStarts(now).indexOf(startDate)]
  return `${startDate} - ${endDate}${name || ''}`
}

/** What was until today, this week or this month on `day` goes on with the days; other periods stay. */
export function onwards(period: DateRange, day: Date, now = new Date()): DateRange {
  const { startDate, endDate } = period
  const at = periodStarts(day).lastIndexOf(startDate)
  if (endDate !== dayText(day) || (startDate && at < 0)) return period
  return { startDate: periodStarts(now)[at] ?? '', endDate: dayText(now) }
}
