import { ref, type Ref } from 'vue'
import type { Id } from '@/common/api/types/common'
import type { FileUploadParams } from '@/common/api/types/fileManage'
import { isBlank, isNotNumeric } from '@/common/helpers/amounts'
import type { LoadSource } from '@/components/choice/options'
import type { TextKind } from '@/components/inputs/sanitizeInput'
import type { IconName } from '@/icons/icons'
import { useTodayDefaults } from './todayDefaults'
import { useStoreFields } from './storeFields'

/** What is typed: the kinds of `TextField` and, over several lines, "long". */
const textControls = [
  ...(['text', 'plate', 'integer', 'decimal', 'number', 'phone', 'digits'] satisfies TextKind[]),
  'multiline',
] as const

const controls = [
  ...textControls,
  'date',
  'dateTime',
  // Buttons, a list from below, one for several choices, swatches, two wheels.
  ...(['buttons', 'single', 'multiple', 'color', 'cascade'] as const),
  'city',
  'store',
  'sex',
  // 1 or 0.
  'switch',
  // Photos without places of their own: a list of `{ id, url }`.
  'photos',
  // A line that opens a screen; it shows `text`.
  'link',
  // The screen draws the control in the slot of the row's name.
  'custom',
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
  maxPerPick?: number
  /** Cut to the shape in which cars are shown; otherwise made smaller. */
  crop?: boolean
  /** Where the ids of removed ones are kept for the save; "imageDeleteIds" if not told. */
  deletedIdsField?: string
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
  optionSource?: LoadSource & { data?: object[] }
  /** Keys of an option's text and value. */
  optionKeys?: { label: string; value: string }
  /** Stands there while the row is empty. */
  placeholder?: string
  unit?: string
  max?: number
  /** Shows how many characters are left. */
  showsCharactersLeft?: boolean
  /** City: "2" stops at the city. */
  level?: string
  /** City: where the parts of the place lie, since each record names them in its own way. */
  areaFields?: Partial<Record<keyof AreaChoice, FieldOf<Model>>>
  /** Date: the first and the last day that can be chosen. */
  earliest?: (model: Model) => string | null | undefined
  latest?: (model: Model) => string | null | undefined
  photos?: PhotoRules
  /** Text: a button beside it takes a person from the phone's address book, or a place from the map. */
  onContact?: (contact: { name: string; phone: string }) => unknown
  onLocate?: (address: string, place: { longitude: number; latitude: number }) => unknown
  /** Why the phone asks for leave to find the place. */
  locationPurpose?: string
  getText?: (model: Model) => string
  onTap?: () => unknown
  onInput?: (text: string) => unknown
  /** Hears of each choice, also when it is the same again. */
  onChoose?: (value: unknown) => unknown
  /** The row exists only for some records. */
  when?: (model: Model) => boolean
  /** Stands there in place of the control where the user can't enter anything: then nothing is asked of him. */
  getReadOnlyText?: (model: Model) => string | false
  /** What the user reads when the value is missing: true is "请输入" or "请选择" and the label. A star marks the row. */
  required?: true | string | ((model: Model) => string | false)
  /** A star without a check. */
  showsRequiredMark?: boolean
  /** What is wrong with a value that is there. */
  validate?: (value: never, model: Model) => string | false | undefined
  /** A line below the row. */
  note?: string
}

type Typed = (typeof textControls)[number]
type Chosen = 'buttons' | 'single' | 'multiple' | 'color' | 'cascade'
/** Options that mean nothing to other controls. */
interface OnlyFor extends Record<
  'unit' | 'max' | 'showsCharactersLeft' | 'onInput' | 'onContact' | 'onLocate' | 'locationPurpose',
  Typed
> {
  options: Chosen
  optionSource: Chosen
  optionKeys: Chosen
  level: 'city'
  areaFields: 'city'
  earliest: 'date' | 'dateTime'
  latest: 'date' | 'dateTime'
  photos: 'photos'
  getText: 'link'
  onTap: 'link'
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
export const createRowBuilder = <Model>() =>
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
  isOpen?: Ref<boolean>
  /** A link ends the card, to show more of its rows. */
  link?: { getText: () => string; onTap: () => unknown; getIcon?: () => IconName }
}

/** The link that shows the rows that few records need, and hides them again. */
export const createToggleLink = (isOpen: Ref<boolean>, text: string): FormCard<never>['link'] => ({
  getText: () => (isOpen.value ? '收起' : text),
  getIcon: () => (isOpen.value ? 'up' : 'down'),
  onTap: () => (isOpen.value = !isOpen.value),
})

/** A place as the city chooser gives it. */
export interface AreaChoice {
  provinceCode: Id
  provinceName: string
  cityCode: Id
  cityName: string
  areaCode: Id
  areaName: string
}

/** Where most records keep the parts of a place; customers and stores have the chooser's own names. */
export const areaIdFields = {
  provinceCode: 'provinceId',
  provinceName: 'provinceName',
  cityCode: 'cityId',
  cityName: 'cityName',
  areaCode: 'areaId',
  areaName: 'areaName',
} as const
export const areaCodeFields = {
  provinceCode: 'provinceCode',
  provinceName: 'provinceName',
  cityCode: 'cityCode',
  cityName: 'cityName',
  areaCode: 'areaCode',
  areaName: 'areaName',
} as const

type Fields = { [field: string]: unknown }

export const getFieldValue = (model: object, field: string): unknown =>
  field.split('.').reduce<unknown>((value, key) => (value as Fields | null | undefined)?.[key], model)

export function setFieldValue(model: object, field: string, value: unknown): void {
  const path = field.split('.')
  const last = path.pop()!
  const owner = path.reduce((it, key) => ((it as Fields)[key] ??= {}) as Fields, model as Fields)
  owner[last] = value
}

/** A row's value as its control takes it. */
export function getRowValue<Model extends object>(
  { field, areaFields }: FormRow<Model>,
  model: Model,
): unknown {
  if (!areaFields) return getFieldValue(model, field)
  return Object.fromEntries(
    Object.entries<string>(areaFields).map(([part, at]) => [part, getFieldValue(model, at) ?? '']),
  )
}

function setRowValue<Model extends object>(
  { field, areaFields }: FormRow<Model>,
  model: Model,
  value: unknown,
): void {
  if (!areaFields) return setFieldValue(model, field, value)
  for (const [part, at] of Object.entries<string>(areaFields)) {
    setFieldValue(model, at, (value as Fields | null)?.[part] ?? '')
  }
}

export const getVisibleRows = <Model extends object>(
  { rows, isOpen: open }: FormCard<Model>,
  model: Model,
) => (open?.value === false ? [] : rows.filter(row => !row.when || row.when(model)))

/** The text that a missing value earns; empty when the row may stay empty. */
export function getMissingMessage<Model extends object>(row: FormRow<Model>, model: Model): string {
  const { required, control, label = '' } = row
  if (row.getReadOnlyText?.(model)) return ''
  if (required === true) return `${isTextControl(control) ? '请输入' : '请选择'}${label}`
  return (typeof required === 'function' ? required(model) : required) || ''
}

export const isTextControl = (control: Control) => (textControls as readonly Control[]).includes(control)

const amounts: Control[] = ['integer', 'decimal', 'number']

/** What is wrong with a row, if anything. */
export function getRowError<Model extends object>(row: FormRow<Model>, model: Model): string {
  const value = getFieldValue(model, row.field)
  if (row.getReadOnlyText?.(model)) return ''
  if (isBlank(value)) return getMissingMessage(row, model)
  // What is no amount can't be sent either where none is asked for.
  if (amounts.includes(row.control) && isNotNumeric(value))
    return (
      getMissingMessage(row, model) ||
      getMissingMessage({ ...row, required: !!row.label || row.placeholder }, model)
    )
  return row.validate?.(value as never, model) || ''
}

/** What is wrong with a row beside the others: it stands below the row, and `toast` says more where there is more. */
export interface RowError {
  field: string
  note: string
  toast?: string
}
/** What the rows can't tell by themselves; asked once all of them are right. */
export type FormCheck = () => string | RowError | undefined

/** A record and the table of rows that edit it, for `FormRows`. */
export interface Form<Model> {
  cards: FormCard<Model>[]
  model: Model
  /** How often a check has failed; from the first time on each row tells what is wrong with it. */
  failedChecks: Ref<number>
  /** So many photos of a row have not arrived at the service. */
  setPendingPhotos(row: FormRow<Model>, photos: number): void
  /** The first thing wrong, for `useSave`. */
  check(): string | undefined
  /**
   * A record that others wrote has come: a text that breaks a rule, and a phone number that is missing, pass until the
   * user changes them, or he could save nothing else either.
   */
  acceptLoadedValues(): void
  /** What is wrong with a row, if anything. */
  getError(row: FormRow<Model>): string
  /** What the user does to a row. */
  setValue(row: FormRow<Model>, value: unknown): void
}

export function useForm<Model extends object>(
  cards: FormCard<Model>[],
  model: Model,
  more?: FormCheck,
  first?: () => string | false | undefined,
): Form<Model> {
  const failedChecks = ref(0)
  for (const { control, field } of cards.flatMap(({ rows }) => rows)) {
    if (control === 'store') useStoreFields(model, field)
  }
  useTodayDefaults(model)
  const valueOf = ({ field }: FormRow<Model>) => getFieldValue(model, field) ?? ''
  const accepted = new Map<string, unknown>()
  const failureOf = (row: FormRow<Model>) =>
    accepted.get(row.field) === valueOf(row) ? '' : getRowError(row, model)
  const waiting = new Map<FormRow<Model>, number>()
  /** Stands until its value changes. */
  const fault = ref<RowError & { value: unknown }>()
  return {
    cards,
    model,
    failedChecks,
    setPendingPhotos: (row, photos) => waiting.set(row, photos),
    check() {
      const isWaiting = [...waiting.values()].some(Boolean)
      /** In the order of the rows. */
      const wrong = cards
        .flatMap(card => getVisibleRows(card, model))
        .map(failureOf)
        .find(Boolean)
      const failure = first?.() || wrong || (isWaiting ? '照片未上传完成，请稍候或点击重试' : more?.())
      if (failure) failedChecks.value++
      fault.value = undefined
      if (typeof failure !== 'object') return failure
      fault.value = { ...failure, value: getFieldValue(model, failure.field) }
      return failure.toast ?? failure.note
    },
    acceptLoadedValues() {
      for (const row of cards.flatMap(({ rows }) => rows)) {
        const value = valueOf(row)
        const mayStay = isBlank(value) ? row.control === 'phone' : typeof value === 'string'
        if (mayStay && getRowError(row, model)) accepted.set(row.field, value)
      }
    },
    getError(row) {
      const { field, value, note = '' } = fault.value ?? {}
      return failureOf(row) || (field === row.field && getFieldValue(model, field) === value ? note : '')
    },
    setValue: (row, value) => setRowValue(row, model, value),
  }
}
