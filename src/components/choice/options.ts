import { looseEqual } from '@/common/helpers/looseEqual'

/** An entry as the services send it, and a value as records hold it. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Value = any
export type Option = Record<string, Value>

/** The fields of an option that hold its text and its value. */
export interface OptionKeys {
  label: string
  value: string
}

/** How options come that a form asks for, as the footer of their record. */
export interface LoadSource {
  loadStatus: string
  loadMore(): unknown
}
/** What stands in the place of options that are not there yet. */
export const getOptionStatusText = (list?: LoadSource): string | undefined =>
  ({ loading: '加载中...', failed: '加载失败，点击重试' })[list?.loadStatus ?? '']

/** What a picker takes. */
export interface PickerProps {
  choiceValue?: Value
  data?: Option[]
  source?: LoadSource
  /** Entries of the dictionaries need none. */
  props?: OptionKeys
  title?: string
  /** Ties the picker to the label of its row. */
  id?: string
}

export const dictionaryKeys: OptionKeys = { label: 'name', value: 'code' }

/** Whether a value is the chosen one, or among several chosen ones. */
export const looseIncludes = (chosen: unknown, value: unknown) =>
  [chosen].flat().some(it => looseEqual(it, value))

/** "None" and "any" stand alone among several choices. */
export const isExclusive = (value: unknown) => looseIncludes([0, 999], value)

/** Several choices as a list, also when records hold none or a single one. */
export const toArray = (chosen: unknown): Value[] =>
  Array.isArray(chosen) ? chosen : (chosen ?? '') === '' ? [] : [chosen]

/** What a tap makes of several choices, as a new list: forms share their presets. */
export function toggleChoice(chosen: unknown, value: Value): Value[] {
  const others = toArray(chosen).filter(it => !looseEqual(it, value))
  if (looseIncludes(chosen, value)) return others
  return isExclusive(value) ? [value] : [...others.filter(it => !isExclusive(it)), value]
}

/** The way to an entry of a tree by its values from the top down, as far as the tree knows them. */
export function findPath(tree: Option[], key: string, values: unknown[]): Option[] {
  const [value, ...below] = values
  const entry = values.length ? tree.findLast(it => looseEqual(it[key], value)) : undefined
  return entry ? [entry, ...findPath(entry.children ?? [], key, below)] : []
}

/** The group and the entry in it that answers the description; the last one when there are several. */
export function findInGroups(groups: Option[], isIt: (entry: Option) => boolean): Option[] {
  const group = groups.findLast(it => it.children?.some(isIt))
  return group ? [group, group.children.findLast(isIt)] : []
}
