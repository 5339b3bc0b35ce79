import type { ExtensibleRecord } from '@/common/api/types/common'

/** Formats a value for a card. A missing value is shown as "-", but 0 as "0". */
export const orDash = (value: unknown, unit = '') => (String(value ?? '') === '' ? '-' : `${value}${unit}`)

/** Formats a price or a mileage. 0 is shown as "-" too, because it means that the value isn't known yet. */
export const nonZeroOrDash = (value: unknown, unit: string) => orDash(value || '', unit)

/** Adds an invisible character after each hyphen between digits, so that a line can't break within a date. */
const keepDateOnOneLine = (text: string) => text.replace(/(\d)-(?=\d)/g, '$1-\u2060')

/** Joins the texts of a record, with a wide space between them. A "|" would look wrong at the end of a line. */
export function joinTexts(...values: unknown[]): string {
  const wideSpace = '\u2002 '
  return values.map(value => keepDateOnOneLine(orDash(value))).join(wideSpace)
}

export const formatRegionAndStore = ({ regionName, storeName }: ExtensibleRecord) =>
  `${orDash(regionName)}/${orDash(storeName)}`

/** How many days the next follow-up is overdue. 0 days are shown too; the text is empty if nothing is overdue. */
export function formatOverdue({ overdueDays }: ExtensibleRecord): string {
  const isOverdue = overdueDays !== undefined && overdueDays !== null
  return isOverdue ? `逾期${overdueDays}天` : ''
}

/** Hides the middle of a phone number, so that other people can't read it: "138****8000". */
export const maskPhone = (phone?: string | null) =>
  phone ? `${phone.slice(0, 3)}****${phone.slice(7)}` : '-'
