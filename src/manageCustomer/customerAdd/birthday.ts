import { formatDay } from '@/common/helpers/tools'

/** The day of birth that an identity number of 18 characters tells; empty if that is no day before this year. */
export function birthdayIn(idNumber: string, now = new Date()): string {
  const [, year, month, day] = /^\d{6}(\d{4})(\d\d)(\d\d)\d{3}[\dXx]$/.exec(idNumber) ?? []
  const text = `${year}-${month}-${day}`
  const isDay = year && formatDay(new Date(Number(year), Number(month) - 1, Number(day))) === text
  return isDay && Number(year) < now.getFullYear() ? text : ''
}
