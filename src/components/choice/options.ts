import { same } from '@/common/helpers/same'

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
export interface OptionList {
  footer: string
  more(): unknown
}
/** What stands in the place of options that are not there yet. */
export const waitingText = (list?: OptionList): string | undefined =>
  ({ loading: '加载中...', failed: '加载失败，点击重试' })[list?.footer ?? '']

/** What a picker takes. */
export interface PickerInputs {
  choiceValue?: Value
  data?: Option[]
  list?: OptionList
  /** Entries of the dictionaries need none. */
  props?: OptionKeys
  title?: string
  /** Ties the picker to the label of its row. */
  id?: string
}

export const dictionaryKeys: OptionKeys = { label: 'name', value: 'code' }

/** Whether a value is the chosen one, or among several chosen ones. */
export const has = (chosen: unknown, value: unknown) => [chosen].flat().some(it => same(it, value))

/** "None" and "any" stand alone among several choices. */
export const isExclusive = (value: unknown) => has([0, 999], value)

/** Several choices as a list, also when records hold none or a single one. */
export const listed = (chosen: unknown): Value[] =>
  Array.isArray(chosen) ? chosen : (chosen ?? '') === '' ? [] : [chosen]

/** What a tap makes of several choices, as a new list: forms share their presets. */
export function toggled(chosen: unknown, value: Value): Value[] {
  const others = listed(chosen).filter(it => !same(it, value))
  if (has(chosen, value)) return others
  return isExclusive(value) ? [value] : [...others.filter(it => !isExclusive(it)), value]
}

/** The way to an entry of a tree by its values from the top down, as far as the tree knows them. */
export function entriesOf(tree: Option[], key: string, values: unknown[]): Option[] {
  const [value, ...below] = values
  const entry = values.length ? tree.findLast(it => same(it[key], value)) : undefined
  return entry ? [entry, ...entriesOf(entry.children ?? [], key, below)] : []
}

/** The group and the entry in it that answers the description; the last one when there are several. */
export function entryInGroups(groups: Option[], isIt: (entry: Option) => boolean): Option[] {
  const group = groups.findLast(it => it.children?.some(isIt))
  return group ? [group, group.children.findLast(isIt)] : []
}
