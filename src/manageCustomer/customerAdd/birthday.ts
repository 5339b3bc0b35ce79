import { formatDay } from '@/common/helpers/tools'

/**
 * Returns the date of birth that an identity number with 18 characters contains. Returns "" if the number has another
 * format, if the date doesn't exist, or if it isn't before the current year.
 */
export function getBirthday(idNumber: string, now = new Date()): string {
  const [, year, month, day] = /^\d{6}(\d{4})(\d\d)(\d\d)\d{3}[\dXx]$/.exec(idNumber) ?? []
  const birthday = `${year}-${month}-${day}`
  const isExistingDate =
    year && formatDay(new Date(Number(year), Number(month) - 1, Number(day))) === birthday
  return isExistingDate && Number(year) < now.getFullYear() ? birthday : ''
}
