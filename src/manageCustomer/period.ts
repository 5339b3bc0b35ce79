import type { DateRange } from '@/components/scope/component-tab-date.vue'
import { dayText } from '@/common/helpers/tools'

/** From the first day of this month until today. */
export function thisMonth(now = new Date()): DateRange {
  return { startDate: dayText(new Date(now.getFullYear(), now.getMonth(), 1)), endDate: dayText(now) }
}

/** A period as it is read: today, this week and this month are named. Weeks begin on Monday. */
export function periodText({ startDate, endDate }: DateRange, now = new Date()): string {
  const today = dayText(now)
  const monday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - ((now.getDay() + 6) % 7))
  const names = [
    [today, '(今日)'],
    [dayText(monday), '(本周)'],
    [thisMonth(now).startDate, '(本月)'],
  ] as const
  const name = endDate === today && names.find(([start]) => start === startDate)?.[1]
  return `${startDate} - ${endDate}${name || ''}`
}
