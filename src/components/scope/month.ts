import { formatDay } from '@/common/helpers/tools'

export interface CalendarDay {
  date: string
  day: number
  /** False for a day of the previous or the next month. */
  isInMonth: boolean
}

/**
 * Returns the days that a calendar shows for a month (1 to 12). These are whole weeks, so they include some days of the
 * previous and the next month. `weekstart` is the first weekday of a week: 0 is Sunday.
 */
export function getCalendarDays(year: number, month: number, weekstart = 0): CalendarDay[] {
  const firstWeekday = new Date(year, month - 1, 1).getDay()
  const daysOfPreviousMonth = (firstWeekday - weekstart + 7) % 7
  const daysInMonth = new Date(year, month, 0).getDate()
  // If the last week of the month is complete, a whole week of the next month follows.
  const daysOfNextMonth = 7 - ((daysOfPreviousMonth + daysInMonth) % 7)
  const dayCount = daysOfPreviousMonth + daysInMonth + daysOfNextMonth
  return Array.from({ length: dayCount }, (_, index) => {
    const date = new Date(year, month - 1, index - daysOfPreviousMonth + 1)
    return { date: formatDay(date), day: date.getDate(), isInMonth: date.getMonth() === month - 1 }
  })
}
