import { ref, type Ref } from 'vue'
import type { FileUploadParams } from '@/common/api/types/fileManage'
import type { Id } from '@/store'
import type { TextKind } from './typedText'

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
  | 'sex'
  /** 1 or 0. */
  | 'switch'
  /** Photos without places of their own: a list of `{ id, url }`. */
  | 'photos'
  /** A line that opens a screen; it shows `text`. */
  | 'tap'
  /** The screen draws the control in the slot of the row's name. */
  | 'own'

/** The fields that a record names; an open one may hold others. */
type Known<Model> = { [Key in keyof Model as string extends Key ? never : Key]: Model[Key] }

/** Where a value lies in a form's record: "plate" or "customerInfo.name". */
export type FieldOf<Model> = {
  [Key in keyof Known<Model> & string]: NonNullable<Model[Key]> extends readonly unknown[]
    ? Key
    : NonNullable<Model[Key]> extends object
      ? Key | `${Key}.${keyof Known<NonNullable<Model[Key]>> & string}`
      : Key
}[keyof Known<Model> & string]

export interface PhotoRules {
  /** Under which the service files them. */
  codes: Pick<FileUploadParams, 'fileCode' | 'formCode' | 'typeCode'>
  max?: number
  /** How many can be picked at once, one if not told. */
  atOnce?: number
  /** Cut to the shape in which cars are shown; otherwise made smaller. */
  crop?: boolean
  /** Where the ids of removed ones are kept for the save; "imageDeleteIds" if not told. */
  deleted?: string
}

/** One row of a form. */
export interface FormRow<Model> {
  field: FieldOf<Model>
  /** Left out where the card's title says it. */
  label?: string
  control: Control
  /** The control stands below its label, over the whole width. */
  wide?: boolean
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
  place?: Partial<Record<keyof CityChoice, FieldOf<Model>>>
  /** Date: the first and the last day that can be chosen. */
  earliest?: (model: Model) => string | null | undefined
  latest?: (model: Model) => string | null | undefined
  photos?: PhotoRules
  /** Text: a button beside it takes a person from the phone's address book, or a place from the map. */
  contact?: (contact: { name: string; phone: string }) => unknown
  locate?: (address: string) => unknown
  text?: (model: Model) => string
  tap?: () => unknown
  typed?: (text: string) => unknown
  /** The row exists only for some records. */
  when?: (model: Model) => boolean
  /** What the user reads when the value is missing; a star marks the row. */
  required?: string | ((model: Model) => string | false)
  /** A star without a check. */
  starred?: boolean
  /** What is wrong with a value that is there. */
  rule?: (value: never, model: Model) => string | false | undefined
  /** A line below the row. */
  note?: string
}

export interface FormCard<Model> {
  title?: string
  rows: FormRow<Model>[]
  note?: string
  /** A switch beside the title shows the rows. */
  open?: Ref<boolean>
  /** A link ends the card, to show more of its rows. */
  link?: { text: () => string; tap: () => unknown }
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
  field.split('.').reduce<unknown>((value, key) => (value as Fields | null | undefined)?.[key], model)

export function write(model: object, field: string, value: unknown): void {
  const path = field.split('.')
  const last = path.pop()!
  const owner = path.reduce((it, key) => ((it as Fields)[key] ??= {}) as Fields, model as Fields)
  owner[last] = value
}

/** A row's value as its control takes it. */
export function rowValue<Model extends object>({ field, place }: FormRow<Model>, model: Model): unknown {
  if (!place) return read(model, field)
  return Object.fromEntries(Object.entries<string>(place).map(([part, at]) => [part, read(model, at) ?? '']))
}

export function setRowValue<Model extends object>(
  { field, place }: FormRow<Model>,
  model: Model,
  value: unknown,
): void {
  if (!place) return write(model, field, value)
  for (const [part, at] of Object.entries<string>(place)) {
    write(model, at, (value as Fields | null)?.[part] ?? '')
  }
}

export const shownRows = <Model extends object>({ rows, open }: FormCard<Model>, model: Model) =>
  open?.value === false ? [] : rows.filter(row => !row.when || row.when(model))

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
  /** So many photos of a row have not arrived at the service. */
  await(row: FormRow<Model>, photos: number): void
  /** The first thing wrong, for `useSave`. */
  check(): string | undefined
  /** What the user does to a row. */
  change(row: FormRow<Model>, value: unknown): void
}

export function useForm<Model extends object>(cards: FormCard<Model>[], model: Model): Form<Model> {
  const refusals = ref(0)
  const waiting = new Map<FormRow<Model>, number>()
  return {
    cards,
    model,
    refusals,
    await: (row, photos) => waiting.set(row, photos),
    check() {
      const isWaiting = [...waiting.values()].some(Boolean)
      const failure = firstFailure(cards, model) || (isWaiting ? '有照片尚未上传' : undefined)
      if (failure) refusals.value++
      return failure
    },
    change: (row, value) => setRowValue(row, model, value),
  }
}

/** The first thing wrong with a form, in the order of its rows. */
function firstFailure<Model extends object>(cards: FormCard<Model>[], model: Model): string | undefined {
  return cards
    .flatMap(card => shownRows(card, model))
    .map(row => rowFailure(row, model))
    .find(Boolean)
}
