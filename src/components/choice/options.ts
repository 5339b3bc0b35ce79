import { looseEqual } from '@/common/helpers/looseEqual'

/** The value of an option or of a form field. The server sends texts, numbers, lists and objects. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Value = any
/** An option of a picker, as the server sends it. Its `children` are the options of the next level. */
export type Option = Record<string, Value>

/** The names of the two fields in which an option has its text and its value. */
export interface OptionKeys {
  label: string
  value: string
}

/** Loads the options of a picker. The result of `useRecord` has these fields, so a form can pass it directly. */
export interface LoadSource {
  loadStatus: string
  loadMore(): unknown
}
/** Returns what a picker shows while its options are loading or after loading has failed; otherwise undefined. */
export function getOptionStatusText(source?: LoadSource): string | undefined {
  if (source?.loadStatus === 'loading') return '加载中...'
  if (source?.loadStatus === 'failed') return '加载失败，点击重试'
  return undefined
}

/** The props that all pickers have. A form can therefore show any picker in the same way. */
export interface PickerProps {
  /** The value that the form holds now. */
  choiceValue?: Value
  data?: Option[]
  /** Loads the options. Only needed if the form doesn't know them yet. */
  source?: LoadSource
  /** The names of the fields in which an option has its text and its value. The default is `dictionaryKeys`. */
  props?: OptionKeys
  title?: string
  /** The HTML id of this field. The label beside the field refers to it. */
  id?: string
}

/** In the dictionaries of the server, the text of an option is its `name`, and the value is its `code`. */
export const dictionaryKeys: OptionKeys = { label: 'name', value: 'code' }

/** Whether a value is chosen. `chosen` is one value or a list of values. The number 1 and the text "1" are equal. */
export const looseIncludes = (chosen: unknown, value: unknown) =>
  [chosen].flat().some(chosenValue => looseEqual(chosenValue, value))

const noneCode = 0
const anyCode = 999
/** Whether an option can't be combined with others. This is the case for "none" and "any". */
export const isExclusive = (value: unknown) => looseIncludes([noneCode, anyCode], value)

/** Returns the chosen values as a list. Records may also contain a single value, or null or "" if nothing is chosen. */
export function toArray(chosen: unknown): Value[] {
  if (Array.isArray(chosen)) return chosen
  const isEmpty = chosen === undefined || chosen === null || chosen === ''
  return isEmpty ? [] : [chosen]
}

/**
 * Returns the chosen values after the user has tapped an option: its value is added or removed. The given list isn't
 * changed, because several forms may use the same list as their default value.
 */
export function toggleChoice(chosen: unknown, value: Value): Value[] {
  const otherValues = toArray(chosen).filter(chosenValue => !looseEqual(chosenValue, value))
  if (looseIncludes(chosen, value)) return otherValues
  if (isExclusive(value)) return [value]
  const combinableValues = otherValues.filter(other => !isExclusive(other))
  return [...combinableValues, value]
}

/**
 * Finds the options that are chosen in a tree, one on each level. For example, the codes of a province and a city
 * return the province and the city. The search ends at the first value that the tree doesn't contain.
 */
export function findPath<Item extends Option>(tree: Item[], valueKey: string, values: unknown[]): Item[] {
  if (!values.length) return []
  const [value, ...childValues] = values
  const option = tree.findLast(candidate => looseEqual(candidate[valueKey], value))
  if (!option) return []
  return [option, ...findPath<Item>(option.children ?? [], valueKey, childValues)]
}

/**
 * Finds an option that belongs to a group, such as a store in a region. Returns the group and the option, or an empty
 * list if no option matches. If several options match, the last one is returned.
 */
export function findInGroups<Item extends Option>(
  groups: Item[],
  matches: (option: Item) => boolean,
): Item[] {
  const group = groups.findLast(({ children }) => children?.some(matches))
  if (!group) return []
  return [group, group.children.findLast(matches)]
}
