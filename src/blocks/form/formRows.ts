import { ref, type Ref } from 'vue'
import type { Id } from '@/common/api/types/common'
import type { FileUploadParams } from '@/common/api/types/fileManage'
import { isBlank, isMissing } from '@/common/helpers/amounts'
import type { OptionList } from '@/components/choice/options'
import type { TextKind } from '@/components/inputs/typedText'
import type { IconName } from '@/icons/icons'
import { useDayOfForm } from './dayOfForm'
import { useStoreOfForm } from './storeOfForm'

/** What is typed: the kinds of `TextField` and, over several lines, "long". */
const textControls = [
  ...(['text', 'plate', 'whole', 'decimal', 'number', 'phone', 'digits'] satisfies TextKind[]),
  'long',
] as const

const controls = [
  ...textControls,
  'date',
  'dateTime',
  // Buttons, a list from below, one for several choices, swatches, two wheels.
  ...(['buttons', 'single', 'multiple', 'colour', 'cascade'] as const),
  'city',
  'store',
  'sex',
  // 1 or 0.
  'switch',
  // Photos without places of their own: a list of `{ id, url }`.
  'photos',
  // A line that opens a screen; it shows `text`.
  'tap',
  // The screen draws the control in the slot of the row's name.
  'own',
] as const
export type Control = (typeof controls)[number]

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
  /** The record that the options come with; they are its data if not told otherwise. */
  list?: OptionList & { data?: object[] }
  /** Keys of an option's text and value. */
  keys?: { label: string; value: string }
  /** Stands there while the row is empty. */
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
  locate?: (address: string, place: { longitude: number; latitude: number }) => unknown
  /** Why the phone asks for leave to find the place. */
  purpose?: string
  text?: (model: Model) => string
  tap?: () => unknown
  typed?: (text: string) => unknown
  /** Hears of each choice, also when it is the same again. */
  chosen?: (value: unknown) => unknown
  /** The row exists only for some records. */
  when?: (model: Model) => boolean
  /** Stands there in place of the control where the user can't enter anything: then nothing is asked of him. */
  fixed?: (model: Model) => string | false
  /** What the user reads when the value is missing: true is "请输入" or "请选择" and the label. A star marks the row. */
  required?: true | string | ((model: Model) => string | false)
  /** A star without a check. */
  starred?: boolean
  /** What is wrong with a value that is there. */
  rule?: (value: never, model: Model) => string | false | undefined
  /** A line below the row. */
  note?: string
}

type Typed = (typeof textControls)[number]
type Chosen = 'buttons' | 'single' | 'multiple' | 'colour' | 'cascade'
/** Options that mean nothing to other controls. */
interface OnlyFor extends Record<
  'unit' | 'max' | 'counted' | 'typed' | 'contact' | 'locate' | 'purpose',
  Typed
> {
  options: Chosen
  list: Chosen
  keys: Chosen
  level: 'city'
  place: 'city'
  earliest: 'date' | 'dateTime'
  latest: 'date' | 'dateTime'
  photos: 'photos'
  text: 'tap'
  tap: 'tap'
}
type Foreign<Kind> = {
  [Option in keyof OnlyFor]: Kind extends OnlyFor[Option] ? never : Option
}[keyof OnlyFor]

type RowMore<Model, Kind> = Omit<FormRow<Model>, 'field' | 'label' | 'control' | Foreign<Kind>>
type RowMaker<Model, Kind> = (
  field: FieldOf<Model>,
  label?: string | RowMore<Model, Kind>,
  more?: RowMore<Model, Kind>,
) => FormRow<Model>

/**
 * Makers of a form's rows, by their control: `const row = rowsFor<Car>()`, then `row.date('soldOn', '销售日期', { required:
 * true })`.
 */
export const rowsFor = <Model>() =>
  Object.fromEntries(
    controls.map((control): [Control, RowMaker<Model, Control>] => [
      control,
      (field, label, more) =>
        typeof label === 'object' ? { field, control, ...label } : { field, label, control, ...more },
    ]),
  ) as { [Kind in Control]: RowMaker<Model, Kind> }

export interface FormCard<Model> {
  title?: string
  /** Stands beside the title. */
  hint?: string
  rows: FormRow<Model>[]
  note?: string
  /** A switch beside the title shows the rows. */
  open?: Ref<boolean>
  /** A link ends the card, to show more of its rows. */
  link?: { text: () => string; tap: () => unknown; icon?: () => IconName }
}

/** The link that shows the rows that few records need, and hides them again. */
export const unfolding = (isOpen: Ref<boolean>, text: string): FormCard<never>['link'] => ({
  text: () => (isOpen.value ? '收起' : text),
  icon: () => (isOpen.value ? 'up' : 'down'),
  tap: () => (isOpen.value = !isOpen.value),
})

/** A place as the city chooser gives it. */
export interface CityChoice {
  provinceCode: Id
  provinceName: string
  cityCode: Id
  cityName: string
  areaCode: Id
  areaName: string
}

/** Where most records keep the parts of a place; customers and stores have the chooser's own names. */
export const placeIds = {
  provinceCode: 'provinceId',
  provinceName: 'provinceName',
  cityCode: 'cityId',
  cityName: 'cityName',
  areaCode: 'areaId',
  areaName: 'areaName',
} as const
export const placeCodes = {
  provinceCode: 'provinceCode',
  provinceName: 'provinceName',
  cityCode: 'cityCode',
  cityName: 'cityName',
  areaCode: 'areaCode',
  areaName: 'areaName',
} as const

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

function setRowValue<Model extends object>(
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
export function missingText<Model extends object>(row: FormRow<Model>, model: Model): string {
  const { required, control, label = '' } = row
  if (row.fixed?.(model)) return ''
  if (required === true) return `${isTyped(control) ? '请输入' : '请选择'}${label}`
  return (typeof required === 'function' ? required(model) : required) || ''
}

export const isTyped = (control: Control) => (textControls as readonly Control[]).includes(control)

const amounts: Control[] = ['whole', 'decimal', 'number']

/** What is wrong with a row, if anything. */
export function rowFailure<Model extends object>(row: FormRow<Model>, model: Model): string {
  const value = read(model, row.field)
  if (row.fixed?.(model)) return ''
  if (isBlank(value)) return missingText(row, model)
  // What is no amount can't be sent either where none is asked for.
  if (amounts.includes(row.control) && isMissing(value))
    return missingText(row, model) || missingText({ ...row, required: !!row.label || row.placeholder }, model)
  return row.rule?.(value as never, model) || ''
}

/** What is wrong with a row beside the others: it stands below the row, and `toast` says more where there is more. */
export interface RowFault {
  field: string
  note: string
  toast?: string
}
/** What the rows can't tell by themselves; asked once all of them are right. */
export type FormCheck = () => string | RowFault | undefined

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
  /**
   * A record that others wrote has come: a text that breaks a rule, and a phone number that is missing, pass until the
   * user changes them, or he could save nothing else either.
   */
  accept(): void
  /** What is wrong with a row, if anything. */
  failureOf(row: FormRow<Model>): string
  /** What the user does to a row. */
  change(row: FormRow<Model>, value: unknown): void
}

export function useForm<Model extends object>(
  cards: FormCard<Model>[],
  model: Model,
  more?: FormCheck,
  first?: () => string | false | undefined,
): Form<Model> {
  const refusals = ref(0)
  for (const { control, field } of cards.flatMap(({ rows }) => rows)) {
    if (control === 'store') useStoreOfForm(model, field)
  }
  useDayOfForm(model)
  const valueOf = ({ field }: FormRow<Model>) => read(model, field) ?? ''
  const accepted = new Map<string, unknown>()
  const failureOf = (row: FormRow<Model>) =>
    accepted.get(row.field) === valueOf(row) ? '' : rowFailure(row, model)
  const waiting = new Map<FormRow<Model>, number>()
  /** Stands until its value changes. */
  const fault = ref<RowFault & { value: unknown }>()
  return {
    cards,
    model,
    refusals,
    await: (row, photos) => waiting.set(row, photos),
    check() {
      const isWaiting = [...waiting.values()].some(Boolean)
      /** In the order of the rows. */
      const wrong = cards
        .flatMap(card => shownRows(card, model))
        .map(failureOf)
        .find(Boolean)
      const failure = first?.() || wrong || (isWaiting ? '照片未上传完成，请稍候或点击重试' : more?.())
      if (failure) refusals.value++
      fault.value = undefined
      if (typeof failure !== 'object') return failure
      fault.value = { ...failure, value: read(model, failure.field) }
      return failure.toast ?? failure.note
    },
    accept() {
      for (const row of cards.flatMap(({ rows }) => rows)) {
        const value = valueOf(row)
        const mayStay = isBlank(value) ? row.control === 'phone' : typeof value === 'string'
        if (mayStay && rowFailure(row, model)) accepted.set(row.field, value)
      }
    },
    failureOf(row) {
      const { field, value, note = '' } = fault.value ?? {}
      return failureOf(row) || (field === row.field && read(model, field) === value ? note : '')
    },
    change: (row, value) => setRowValue(row, model, value),
  }
}
