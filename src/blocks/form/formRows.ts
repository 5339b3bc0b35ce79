import { ref, type Ref } from 'vue'
import type { Id } from '@/store'
import type { TextKind } from './typedNumber'

export type Control =
  | TextKind
  /** Several lines of text. */
  | 'long'
  | 'date'
  | 'dateTime'
  /** Buttons, a list from below, one for several choices, swatches, two wheels. */
  | 'buttons'
  | 'single'
  | 'multiple'
  | 'colour'
  | 'cascade'
  | 'city'
  | 'store'
  /** A line that opens a screen; it shows `text`. */
  | 'tap'
  /** The screen draws the control in the slot of the row's name. */
  | 'own'

/** One row of a form. */
export interface FormRow<Model> {
  /** Where the value lies in the record: "plate" or "customerInfo.name". */
  field: string
  /** Left out where the card's title says it. */
  label?: string
  control: Control
  options?: () => object[]
  /** Keys of an option's text and value. */
  keys?: { label: string; value: string }
  /** City: stands there while nothing is chosen. */
  placeholder?: string
  unit?: string
  max?: number
  /** Shows how many characters are left. */
  counted?: boolean
  /** City: "2" stops at the city. */
  level?: string
  /** City: where the parts of the place lie, since each record names them in its own way. */
  place?: Partial<Record<keyof CityChoice, string>>
  text?: (model: Model) => string
  tap?: () => unknown
  typed?: (text: string) => unknown
  /** The row exists only for some records. */
  when?: (model: Model) => boolean
  /** What the user reads when the value is missing; a star marks the row. */
  required?: string | ((model: Model) => string | false)
  /** What is wrong with a value that is there. */
  rule?: (value: never, model: Model) => string | false | undefined
  /** A line below the row. */
  note?: string
}

export interface FormCard<Model> {
  title?: string
  rows: FormRow<Model>[]
  note?: string
}

/** A place as the city chooser gives it. */
export interface CityChoice {
  provinceCode: Id
  provinceName: string
  cityCode: Id
  cityName: string
  areaCode: Id
  areaName: string
}

type Fields = { [field: string]: unknown }

export const read = (model: object, field: string): unknown =>
  field.split('.').reduce<unknown>((value, key) => (value as Fields | undefined)?.[key], model)

export function write(model: object, field: string, value: unknown): void {
  const path = field.split('.')
  const last = path.pop()!
  const owner = path.reduce((it, key) => ((it as Fields)[key] ??= {}) as Fields, model as Fields)
  owner[last] = value
}

/** A row's value as its control takes it. */
export function rowValue<Model extends object>({ field, place }: FormRow<Model>, model: Model): unknown {
  if (!place) return read(model, field)
  return Object.fromEntries(Object.entries(place).map(([part, at]) => [part, read(model, at) ?? '']))
}

export function setRowValue<Model extends object>(
  { field, place }: FormRow<Model>,
  model: Model,
  value: unknown,
): void {
  if (!place) return write(model, field, value)
  for (const [part, at] of Object.entries(place)) write(model, at, (value as Fields | null)?.[part] ?? '')
}

export const shownRows = <Model extends object>(rows: FormRow<Model>[], model: Model) =>
  rows.filter(row => !row.when || row.when(model))

/** The text that a missing value earns; empty when the row may stay empty. */
export const missingText = <Model extends object>({ required }: FormRow<Model>, model: Model): string =>
  (typeof required === 'function' ? required(model) : required) || ''

const isEmpty = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length)

/** What is wrong with a row, if anything. 0 is a value. */
export function rowFailure<Model extends object>(row: FormRow<Model>, model: Model): string {
  const value = read(model, row.field)
  return isEmpty(value) ? missingText(row, model) : row.rule?.(value as never, model) || ''
}

/** A record and the table of rows that edit it, for `FormRows`. */
export interface Form<Model> {
  cards: FormCard<Model>[]
  model: Model
  /** How often a check has failed; from the first time on each row tells what is wrong with it. */
  refusals: Ref<number>
  /** The first thing wrong, for `useSave`. */
  check(): string | undefined
}

export function useForm<Model extends object>(cards: FormCard<Model>[], model: Model): Form<Model> {
  const refusals = ref(0)
  function check() {
    const failure = firstFailure(cards, model)
    if (failure) refusals.value++
    return failure
  }
  return { cards, model, refusals, check }
}

/** The first thing wrong with a form, in the order of its rows. */
function firstFailure<Model extends object>(cards: FormCard<Model>[], model: Model): string | undefined {
  return cards
    .flatMap(card => shownRows(card.rows, model))
    .map(row => rowFailure(row, model))
    .find(Boolean)
}
