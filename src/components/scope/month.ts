import { formatDay } from '@/common/helpers/tools'

/** A day that a calendar shows. */
export interface CalendarDay {
  date: string
  day: number
  /** False for a day of the previous or the next month. */
  isInMonth: boolean
}

/**
 * Returns the days that a calendar shows for a month (1 to 12): whole weeks that begin with the weekday `weekstart`
 * (0 is Sunday). The last week always ends in the next month.
 */
export function getCalendarDays(year: number, month: number, weekstart = 0): CalendarDay[] {
  const daysBefore = (new Date(year, month - 1, 1).getDay() - weekstart + 7) % 7
  const daysInMonth = new Date(year, month, 0).getDate()
  const daysAfter = 7 - ((daysBefore + daysInMonth) % 7)
  return Array.from({ length: daysBefore + daysInMonth + daysAfter }, (_, index) => {
    const date = new Date(year, month - 1, index - daysBefore + 1)
    return { date: formatDay(date), day: date.getDate(), isInMonth: date.getMonth() === month - 1 }
  })
}
