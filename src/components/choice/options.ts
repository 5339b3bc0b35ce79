/** Which fields of an option hold its text, its value and its sub-entries. */
export interface OptionKeys {
  label?: string
  value?: string
  children?: string
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Option = Record<string, any>

/** The keys of a dictionary entry. */
export const dictionaryKeys = { label: 'name', value: 'code' }

/** Forms hold numbers where the service sends texts and the other way round: 1 and "1" are one value. */
export const same = (one: unknown, other: unknown) => String(one ?? '') === String(other ?? '')

export const has = (list: unknown, value: unknown) => Array.isArray(list) && list.some(it => same(it, value))

/** "None" and "any" stand alone among several choices. */
const isExclusive = (value: unknown) => same(value, 0) || same(value, 999)

/** A tap among several choices, as a new list: forms share their presets. */
export function toggled(chosen: unknown[], value: unknown): unknown[] {
  if (has(chosen, value)) return chosen.filter(it => !same(it, value))
  return isExclusive(value) ? [value] : [...chosen.filter(it => !isExclusive(it)), value]
}
