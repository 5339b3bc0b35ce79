import { formatDay } from '@/common/helpers/tools'

/**
 * Returns the date of birth that an identity number with 18 characters contains. Returns "" if the number has another
 * format, if the date doesn't exist, or if it isn't before the current year.
 */
export function getBirthday(idNumber: string, now = new Date()): string {
  const [, year, month, day] = /^\d{6}(\d{4})(\d\d)(\d\d)\d{3}[\dXx]$/.exec(idNumber) ?? []
  if (!year) return ''
  const birthday = `${year}-${month}-${day}`
  // `Date` turns February 30 into March 1 or 2, so a date that doesn't exist changes.
  const date = new Date(Number(year), Number(month) - 1, Number(day))
  const isValid = formatDay(date) === birthday && Number(year) < now.getFullYear()
  return isValid ? birthday : ''
}
