import type { ExtensibleRecord } from '@/common/api/types/common'

/** A value as cards show it: "-" when there is none. 0 is a value. */
export const orDash = (value: unknown, unit = '') => (String(value ?? '') === '' ? '-' : `${value}${unit}`)

/** The same for a price or a distance, which nobody knows yet while it is 0. */
export const nonZeroOrDash = (value: unknown, unit: string) => orDash(value || '', unit)

/**
 * What there is to say of a record, on one line. A gap parts them: where the line ends, a stroke would be left hanging.
 * A date does not end the line at its hyphens.
 */
export const joinTexts = (...values: unknown[]) =>
  values.map(value => orDash(value).replace(/(\d)-(?=\d)/g, '$1-\u2060')).join('\u2002 ')

export const formatRegionAndStore = ({ regionName, storeName }: ExtensibleRecord) =>
  `${orDash(regionName)}/${orDash(storeName)}`

/** How late the next follow-up is; 0 days are late too. */
export const formatOverdue = ({ overdueDays }: ExtensibleRecord) =>
  (overdueDays ?? null) === null ? '' : `逾期${overdueDays}天`

/** A phone number that others may look at: "138****8000". */
export const maskPhone = (phone?: string | null) =>
  phone ? `${phone.slice(0, 3)}****${phone.slice(7)}` : '-'
