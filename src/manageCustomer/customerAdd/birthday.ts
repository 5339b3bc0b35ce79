import { formatDay } from '@/common/helpers/tools'

/**
 * Returns the date of birth from an identity number with 18 characters. Returns "" if the number has another format, if the
 * date doesn't exist, or if its year isn't in the past.
 */
export function getBirthday(idNumber: string, now = new Date()): string {
  const [, year, month, day] = /^\d{6}(\d{4})(\d\d)(\d\d)\d{3}[\dXx]$/.exec(idNumber) ?? []
  if (!year) return ''
  const birthday = `${year}-${month}-${day}`
  // `Date` turns a date that doesn't exist into another one, for example February 30 into March 1 or 2.
  const date = new Date(Number(year), Number(month) - 1, Number(day))
  const isValid = formatDay(date) === birthday && Number(year) < now.getFullYear()
  return isValid ? birthday : ''
}
