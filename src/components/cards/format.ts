import type { ExtensibleRecord } from '@/common/api/types/common'

/** Formats a value for a card. A missing value is shown as "-", but 0 as "0". */
export const orDash = (value: unknown, unit = '') => (String(value ?? '') === '' ? '-' : `${value}${unit}`)

/** Formats a price or a mileage. 0 is shown as "-" too, because it means that the value isn't known yet. */
export const nonZeroOrDash = (value: unknown, unit: string) => orDash(value || '', unit)

/**
 * Joins the texts of a record into one. They are separated by a wide space: a "|" would look wrong at the end of a line.
 * The invisible character after each hyphen of a date prevents a line break there.
 */
export const joinTexts = (...values: unknown[]) =>
  values.map(value => orDash(value).replace(/(\d)-(?=\d)/g, '$1-\u2060')).join('\u2002 ')

export const formatRegionAndStore = ({ regionName, storeName }: ExtensibleRecord) =>
  `${orDash(regionName)}/${orDash(storeName)}`

/** How many days the next follow-up is overdue. 0 days are shown too; the text is empty if nothing is overdue. */
export const formatOverdue = ({ overdueDays }: ExtensibleRecord) =>
  (overdueDays ?? null) === null ? '' : `逾期${overdueDays}天`

/** Hides the middle of a phone number, so that other people can't read it: "138****8000". */
export const maskPhone = (phone?: string | null) =>
  phone ? `${phone.slice(0, 3)}****${phone.slice(7)}` : '-'
