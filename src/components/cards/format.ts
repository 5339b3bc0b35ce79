/** Formats a value for a card. A missing value is shown as "-", but 0 as "0". */
export const orDash = (value: unknown, unit = '') => (String(value ?? '') === '' ? '-' : `${value}${unit}`)

/** Formats a price or a mileage. 0 is shown as "-", because it means that the price or mileage isn't known yet. */
export const nonZeroOrDash = (value: unknown, unit: string) => orDash(value || '', unit)

/** Adds an invisible character after each hyphen between digits, so that a line can't break within a date. */
const keepDateOnOneLine = (text: string) => text.replace(/(\d)-(?=\d)/g, '$1-\u2060')

/** Joins texts with wide spaces. A separator such as "|" would look wrong at the end of a line. */
export function joinTexts(...values: unknown[]): string {
  const wideSpace = '\u2002 '
  return values.map(value => keepDateOnOneLine(orDash(value))).join(wideSpace)
}

interface RegionAndStore {
  regionName?: string
  storeName?: string
}
export const formatRegionAndStore = ({ regionName, storeName }: RegionAndStore) =>
  `${orDash(regionName)}/${orDash(storeName)}`

/** Returns a text such as "逾期3天" (3 days overdue). The text is empty if the server sends no number, but not for 0. */
export function formatOverdue({ overdueDays }: { overdueDays?: number | null }): string {
  const hasOverdueDays = overdueDays !== undefined && overdueDays !== null
  return hasOverdueDays ? `逾期${overdueDays}天` : ''
}

/** Hides the middle of a phone number, so that other people can't read it: "138****8000". */
export const maskPhone = (phone?: string | null) =>
  phone ? `${phone.slice(0, 3)}****${phone.slice(7)}` : '-'
