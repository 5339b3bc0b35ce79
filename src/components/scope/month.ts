/** A day in the grid of a month, with its date as "YYYY-MM-DD". */
export interface Day {
  date: string
  day: number
  /** False for the days of the neighbouring months. */
  isOwn: boolean
}

const two = (part: number) => String(part).padStart(2, '0')
export const dayText = (date: Date) =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`

/** The weeks of a month (1 to 12) from its first column's weekday; it always ends with days of the next one. */
export function monthDays(year: number, month: number, weekstart = 0): Day[] {
  const before = (new Date(year, month - 1, 1).getDay() - weekstart + 7) % 7
  const length = new Date(year, month, 0).getDate()
  const after = 7 - ((before + length) % 7)
  return Array.from({ length: before + length + after }, (_, index) => {
    const date = new Date(year, month - 1, index - before + 1)
    return { date: dayText(date), day: date.getDate(), isOwn: date.getMonth() === month - 1 }
  })
}
