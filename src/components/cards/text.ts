import type { OpenRecord } from '@/common/api/types/common'

/** A value as cards show it: "-" when there is none. 0 is a value. */
export const dash = (value: unknown, unit = '') => (String(value ?? '') === '' ? '-' : `${value}${unit}`)

/** The same for a price or a distance, which nobody knows yet while it is 0. */
export const known = (value: unknown, unit: string) => dash(value || '', unit)

/**
 * What there is to say of a record, on one line. A gap parts them: where the line ends, a stroke would be left hanging.
 * A date does not end the line at its hyphens.
 */
export const facts = (...values: unknown[]) =>
  values.map(value => dash(value).replace(/(\d)-(?=\d)/g, '$1-\u2060')).join('\u2002 ')

export const place = ({ regionName, storeName }: OpenRecord) => `${dash(regionName)}/${dash(storeName)}`

/** How late the next follow-up is; 0 days are late too. */
export const overdue = ({ overdueDays }: OpenRecord) =>
  (overdueDays ?? null) === null ? '' : `逾期${overdueDays}天`

/** A phone number that others may look at: "138****8000". */
export const maskPhone = (phone?: string | null) =>
  phone ? `${phone.slice(0, 3)}****${phone.slice(7)}` : '-'
