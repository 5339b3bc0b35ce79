import { formatDay } from '@/common/helpers/tools'

/** A day in the grid of a month. */
export interface CalendarDay {
  date: string
  day: number
  /** False for the days of the neighbouring months. */
  isInMonth: boolean
}

/** The weeks of a month (1 to 12) from the first column's weekday on; the next month always follows. */
export function getCalendarDays(year: number, month: number, weekstart = 0): CalendarDay[] {
  const before = (new Date(year, month - 1, 1).getDay() - weekstart + 7) % 7
  const length = new Date(year, month, 0).getDate()
  const after = 7 - ((before + length) % 7)
  return Array.from({ length: before + length + after }, (_, index) => {
    const date = new Date(year, month - 1, index - before + 1)
    return { date: formatDay(date), day: date.getDate(), isInMonth: date.getMonth() === month - 1 }
  })
}
