import { looseEqual } from '@/common/helpers/looseEqual'

/** The value of an option or of a form field. The server sends texts, numbers, lists and objects. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Value = any
/** An option of a picker, as the server sends it. Its `children` are the options of the next level. */
export type Option = Record<string, Value>

/** The fields of an option that hold its text and its value. */
export interface OptionKeys {
  label: string
  value: string
}

/** Loads the options of a picker. Records and lists have these fields too, so a form can pass them directly. */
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

/** The props that all pickers have, so that a form can show any of them in the same way. */
export interface PickerProps {
  /** The value that the form holds now. */
  choiceValue?: Value
  /** The options. */
  data?: Option[]
  /** Loads the options, if they aren't known yet. */
  source?: LoadSource
  /** The fields of an option that hold its text and its value. By default those of the dictionaries. */
  props?: OptionKeys
  title?: string
  /** The id to which the label of the form row refers. */
  id?: string
}

/** The fields of the options in the server's dictionaries. */
export const dictionaryKeys: OptionKeys = { label: 'name', value: 'code' }

/** Whether a value is the chosen one, or one of several chosen ones. The number 1 and the text "1" are equal. */
export const looseIncludes = (chosen: unknown, value: unknown) =>
  [chosen].flat().some(chosenValue => looseEqual(chosenValue, value))

const noneCode = 0
const anyCode = 999
/** Whether an option can't be combined with others. This is the case for "none" and "any". */
export const isExclusive = (value: unknown) => looseIncludes([noneCode, anyCode], value)

/** Returns the chosen values as a list. Records may also hold a single value, or null or "" for no choice. */
export function toArray(chosen: unknown): Value[] {
  if (Array.isArray(chosen)) return chosen
  const isEmpty = chosen === undefined || chosen === null || chosen === ''
  return isEmpty ? [] : [chosen]
}

/**
 * Returns the chosen values after the user has tapped an option: adds or removes its value. The list is always a new
 * one, because several forms may share the list of default values.
 */
export function toggleChoice(chosen: unknown, value: Value): Value[] {
  const otherValues = toArray(chosen).filter(chosenValue => !looseEqual(chosenValue, value))
  if (looseIncludes(chosen, value)) return otherValues
  if (isExclusive(value)) return [value]
  return [...otherValues.filter(other => !isExclusive(other)), value]
}

/**
 * Finds the options with the given values in a tree: the first value on the top level, the second one among the
 * children of that option, and so on. Returns fewer options if the tree doesn't contain all values.
 */
export function findPath(tree: Option[], valueKey: string, values: unknown[]): Option[] {
  if (!values.length) return []
  const [value, ...childValues] = values
  const option = tree.findLast(candidate => looseEqual(candidate[valueKey], value))
  if (!option) return []
  return [option, ...findPath(option.children ?? [], valueKey, childValues)]
}

/**
 * Finds an option in groups. Returns the group and the option, or an empty list. If several options match, the last
 * one is returned.
 */
export function findInGroups(groups: Option[], matches: (option: Option) => boolean): Option[] {
  const group = groups.findLast(({ children }) => children?.some(matches))
  if (!group) return []
  return [group, group.children.findLast(matches)]
}
