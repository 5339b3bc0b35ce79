import { ref, type Ref } from 'vue'
import type { Id } from '@/common/api/types/common'
import type { FileUploadParams } from '@/common/api/types/fileManage'
import { isBlank, isNotNumeric } from '@/common/helpers/amounts'
import type { LoadSource } from '@/components/choice/options'
import type { TextKind } from '@/components/inputs/sanitizeInput'
import type { IconName } from '@/icons/icons'
import { useTodayDefaults } from './todayDefaults'
import { useStoreFields } from './storeFields'

/** Controls in which the user types: the kinds of `TextField`, and "multiline" for longer texts. */
const textControls = [
  ...(['text', 'plate', 'integer', 'decimal', 'number', 'phone', 'digits'] satisfies TextKind[]),
  'multiline',
] as const

/** All controls that a form row can have. */
const controls = [
  ...textControls,
  'date',
  'dateTime',
  // The user chooses from `options`: with buttons, in a sheet (one or several), by color, or in two dependent columns.
  ...(['buttons', 'single', 'multiple', 'color', 'cascade'] as const),
  'city',
  'store',
  'sex',
  // A switch whose value is 1 or 0.
  'switch',
  // A list of photos, `{ id, url }[]`, without fixed slots.
  'photos',
  // A row that usually opens another screen. It shows `getText`, and a tap calls `onTap`.
  'link',
  // The screen provides the control in a slot that is named after the field.
  'custom',
] as const
export type Control = (typeof controls)[number]

/**
 * The declared fields of a type, without its index signature. Also needed for types that have none: otherwise TypeScript
 * rejects a card that contains both the rows of one form and rows that several forms share.
 */
type DeclaredFields<Model> = { [Key in keyof Model as string extends Key ? never : Key]: Model[Key] }

/** The path of a field in the form's data, such as "plate" or "customerInfo.name". */
export type FieldOf<Model> = {
  [Key in keyof DeclaredFields<Model> & string]: NonNullable<Model[Key]> extends readonly unknown[]
    ? Key
    : NonNullable<Model[Key]> extends object
      ? Key | `${Key}.${keyof DeclaredFields<NonNullable<Model[Key]>> & string}`
      : Key
}[keyof DeclaredFields<Model> & string]

/** Options of a row with the control `photos`. */
export interface PhotoRules {
  /** The codes under which the server stores the photos. */
  codes: Pick<FileUploadParams, 'fileCode' | 'formCode' | 'typeCode'>
  /** The maximum number of photos. */
  max?: number
  /** How many photos the user can pick at once, 1 by default. */
  maxPerPick?: number
  /** Whether photos are cropped to the format of car photos. Otherwise they are only made smaller. */
  crop?: boolean
  /** The field that collects the ids of removed photos until the form is saved, "imageDeleteIds" by default. */
  deletedIdsField?: string
}

/** One row of a form: a field of the form's data, and how the user enters it. */
export interface FormRow<Model> {
  field: FieldOf<Model>
  /** The label before the control. Not needed if the title of the card already names the field. */
  label?: string
  control: Control
  /** Shows the control below the label, in the full width of the card. */
  wide?: boolean
  /** Returns the options from which the user chooses. */
  options?: () => object[]
  /**
   * A list or record that loads the options. The picker shows its load status and uses its `data` without `options`.
   */
  optionSource?: LoadSource & { data?: object[] }
  /** The fields of an option that contain its text and its value, by default `name` and `code`. */
  optionKeys?: { label: string; value: string }
  /** The text in the control while it is empty. */
  placeholder?: string
  /** The unit after the input, such as "元". */
  unit?: string
  /** The maximum number of characters. */
  max?: number
  /** Shows how many characters the user can still type. */
  showsCharactersLeft?: boolean
  /** How deep the user chooses an area: "2" ends with the city. By default a district is chosen, too. */
  level?: string
  /** The fields that contain the parts of an area, such as `areaIdFields`. They differ from record to record. */
  areaFields?: Partial<Record<keyof AreaChoice, FieldOf<Model>>>
  /** Returns the earliest date that the user can choose. */
  earliest?: (model: Model) => string | null | undefined
  /** Returns the latest date that the user can choose. */
  latest?: (model: Model) => string | null | undefined
  /** The rules for the photos of the row. Required for the control `photos`. */
  photos?: PhotoRules
  /** Adds a button that opens the phone's address book. Called with the contact that the user picks. */
  onContact?: (contact: { name: string; phone: string }) => unknown
  /** Adds a button that opens the map. Called with the place that the user picks. */
  onLocate?: (address: string, place: { longitude: number; latitude: number }) => unknown
  /** Explains to the user why the app needs their location. Shown when the phone requests the permission. */
  locationPurpose?: string
  /** Returns the text of a `link`. */
  getText?: (model: Model) => string
  /** Called when the user taps a `link`. */
  onTap?: () => unknown
  /** Called whenever the user changes the text, but not when the program changes it. */
  onInput?: (text: string) => unknown
  /** Called after every choice and input of the user, even if the value is the same as before. */
  onChoose?: (value: unknown) => unknown
  /** Returns whether the row is shown. A hidden row isn't validated. */
  when?: (model: Model) => boolean
  /**
   * Returns a text that is shown instead of the control, if the user may not change the value. Such a row isn't
   * validated.
   */
  getReadOnlyText?: (model: Model) => string | false
  /**
   * The message if the value is missing. With true it is "请输入" or "请选择" and the label. A function returns false if
   * the value isn't required at the moment. Required rows are marked with a star.
   */
  required?: true | string | ((model: Model) => string | false)
  /** Marks the row with a star even if `required` isn't set. */
  showsRequiredMark?: boolean
  /** Returns the message if a value is invalid. Not called for a missing value. */
  validate?: (value: never, model: Model) => string | false | undefined
  /** An explanation below the row. */
  note?: string
}

type TextControl = (typeof textControls)[number]
type ChoiceControl = 'buttons' | 'single' | 'multiple' | 'color' | 'cascade'
/** The controls for which an option has a meaning. Options that are missing in this type fit all controls. */
interface ControlsOfOption extends Record<
  'unit' | 'max' | 'showsCharactersLeft' | 'onInput' | 'onContact' | 'onLocate' | 'locationPurpose',
  TextControl
> {
  options: ChoiceControl
  optionSource: ChoiceControl
  optionKeys: ChoiceControl
  level: 'city'
  areaFields: 'city'
  earliest: 'date' | 'dateTime'
  latest: 'date' | 'dateTime'
  photos: 'photos'
  getText: 'link'
  onTap: 'link'
}
/** The options that have no meaning for a control. */
type UnusedOptions<Kind> = {
  [Option in keyof ControlsOfOption]: Kind extends ControlsOfOption[Option] ? never : Option
}[keyof ControlsOfOption]

type RowOptions<Model, Kind> = Omit<FormRow<Model>, 'field' | 'label' | 'control' | UnusedOptions<Kind>>
type RowBuilder<Model, Kind> = (
  field: FieldOf<Model>,
  label?: string | RowOptions<Model, Kind>,
  options?: RowOptions<Model, Kind>,
) => FormRow<Model>

/**
 * Creates a function for each control that builds a form row:
 *
 *     const row = createRowBuilder<Car>()
 *     row.date('soldOn', '销售日期', { required: true })
 */
export function createRowBuilder<Model>() {
  /** Creates the function for one control, such as `row.date`. */
  const createBuilder =
    (control: Control): RowBuilder<Model, Control> =>
    (field, label, options) => {
      // A row without a label has its options as the second argument.
      if (typeof label === 'object') return { field, control, ...label }
      return { field, label, control, ...options }
    }
  const builders = controls.map(control => [control, createBuilder(control)])
  return Object.fromEntries(builders) as { [Kind in Control]: RowBuilder<Model, Kind> }
}

/** A group of rows with a common title. */
export interface FormCard<Model> {
  title?: string
  /** A short text beside the title. */
  hint?: string
  rows: FormRow<Model>[]
  /** An explanation below the rows. */
  note?: string
  /** Adds a switch beside the title that shows and hides the rows. */
  isOpen?: Ref<boolean>
  /** A link at the end of the card, for example to show more rows. */
  link?: { getText: () => string; onTap: () => unknown; getIcon?: () => IconName }
}

/** Creates a card's link that shows and hides additional rows. `text` is shown while they are hidden. */
export const createToggleLink = (isOpen: Ref<boolean>, text: string): FormCard<never>['link'] => ({
  getText: () => (isOpen.value ? '收起' : text),
  getIcon: () => (isOpen.value ? 'up' : 'down'),
  onTap: () => (isOpen.value = !isOpen.value),
})

/** The area that the user has chosen with the control `city`. */
export interface AreaChoice {
  provinceCode: Id
  provinceName: string
  cityCode: Id
  cityName: string
  areaCode: Id
  areaName: string
}

/** The fields of an area in most records. */
export const areaIdFields = {
  provinceCode: 'provinceId',
  provinceName: 'provinceName',
  cityCode: 'cityId',
  cityName: 'cityName',
  areaCode: 'areaId',
  areaName: 'areaName',
} as const
/** The fields of an area in the records of customers and stores. */
export const areaCodeFields = {
  provinceCode: 'provinceCode',
  provinceName: 'provinceName',
  cityCode: 'cityCode',
  cityName: 'cityName',
  areaCode: 'areaCode',
  areaName: 'areaName',
} as const

type Fields = { [field: string]: unknown }

/** Returns the value at a path such as "customerInfo.name", or undefined if a part of the path is missing. */
export const getFieldValue = (model: object, field: string): unknown =>
  field.split('.').reduce<unknown>((value, key) => (value as Fields | null | undefined)?.[key], model)

/** Sets the value at a path such as "customerInfo.name". Creates the objects on the path that are missing. */
export function setFieldValue(model: object, field: string, value: unknown): void {
  const path = field.split('.')
  const lastKey = path.pop()!
  let parent = model as Fields
  for (const key of path) {
    parent[key] ??= {}
    parent = parent[key] as Fields
  }
  parent[lastKey] = value
}

/** Returns the value that the control of a row shows. The value of an area consists of several fields. */
export function getRowValue<Model extends object>(
  { field, areaFields }: FormRow<Model>,
  model: Model,
): unknown {
  if (!areaFields) return getFieldValue(model, field)
  const area: Fields = {}
  for (const [part, areaField] of Object.entries<string>(areaFields)) {
    area[part] = getFieldValue(model, areaField) ?? ''
  }
  return area
}

/** Writes the value of a control into the form's data. The parts of an area are written into several fields. */
function setRowValue<Model extends object>(
  { field, areaFields }: FormRow<Model>,
  model: Model,
  value: unknown,
): void {
  if (!areaFields) {
    setFieldValue(model, field, value)
    return
  }
  for (const [part, areaField] of Object.entries<string>(areaFields)) {
    setFieldValue(model, areaField, (value as Fields | null)?.[part] ?? '')
  }
}

/** Returns the rows of a card that are shown at the moment. */
export function getVisibleRows<Model extends object>(
  { rows, isOpen }: FormCard<Model>,
  model: Model,
): FormRow<Model>[] {
  const isCollapsed = isOpen?.value === false
  return isCollapsed ? [] : rows.filter(row => !row.when || row.when(model))
}

/** Returns the message for the case that the row has no value, or an empty text if the row isn't required. */
export function getMissingMessage<Model extends object>(row: FormRow<Model>, model: Model): string {
  const { required, control, label = '' } = row
  if (row.getReadOnlyText?.(model)) return ''
  if (required === true) return `${isTextControl(control) ? '请输入' : '请选择'}${label}`
  const message = typeof required === 'function' ? required(model) : required
  return message || ''
}

export const isTextControl = (control: Control) => (textControls as readonly Control[]).includes(control)

const numberControls: Control[] = ['integer', 'decimal', 'number']

/** Returns the message for a missing or invalid value, or an empty text if the row is valid. */
export function getRowError<Model extends object>(row: FormRow<Model>, model: Model): string {
  const value = getFieldValue(model, row.field)
  if (row.getReadOnlyText?.(model)) return ''
  if (isBlank(value)) return getMissingMessage(row, model)
  // A text such as "." can't be sent as a number, even if the row isn't required.
  if (numberControls.includes(row.control) && isNotNumeric(value)) {
    const defaultMessage = row.label ? `请输入${row.label}` : row.placeholder
    return getMissingMessage(row, model) || defaultMessage || ''
  }
  return row.validate?.(value as never, model) || ''
}

/** An error that a `FormCheck` has found in one field. */
export interface RowError {
  field: string
  /** The message below the row. */
  note: string
  /** A longer message for the toast, if `note` isn't enough. */
  toast?: string
}
/** Checks rules that concern several rows, for example the order of two dates. Only called if each row is valid. */
export type FormCheck = () => string | RowError | undefined

/** The data of a form, the rows that edit them, and their validation. `FormRows` shows it. */
export interface Form<Model> {
  cards: FormCard<Model>[]
  model: Model
  /** How often `check` has failed. The rows show their errors after the first time. */
  failedChecks: Ref<number>
  /** Sets how many photos of a row are not uploaded yet. The form can't be saved until all are uploaded. */
  setPendingPhotos(row: FormRow<Model>, photoCount: number): void
  /** Validates the form and returns the first error, for the `validate` of `useSave`. */
  check(): string | undefined
  /**
   * Accepts the invalid texts and missing phone numbers of a loaded record until the user changes them. Otherwise the
   * user could not save other changes to a record that another staff member has entered in this way.
   */
  acceptLoadedValues(): void
  /** Returns the message for an invalid row, or an empty text. */
  getError(row: FormRow<Model>): string
  /** Stores the value that the user has entered in a row. */
  setValue(row: FormRow<Model>, value: unknown): void
}

/** Creates a form. `checkFirst` is called before the rows are validated, `checkLast` after them if they are valid. */
export function useForm<Model extends object>(
  cards: FormCard<Model>[],
  model: Model,
  checkLast?: FormCheck,
  checkFirst?: () => string | false | undefined,
): Form<Model> {
  const failedChecks = ref(0)
  for (const { control, field } of cards.flatMap(({ rows }) => rows)) {
    if (control === 'store') useStoreFields(model, field)
  }
  useTodayDefaults(model)
  const getValue = ({ field }: FormRow<Model>) => getFieldValue(model, field) ?? ''
  /** The invalid values that a loaded record had, by field. They are valid until the user changes them. */
  const acceptedValues = new Map<string, unknown>()
  /** Returns the error in the value of a row, without the errors that `checkLast` has found. */
  const getOwnError = (row: FormRow<Model>) =>
    acceptedValues.get(row.field) === getValue(row) ? '' : getRowError(row, model)
  const pendingPhotos = new Map<FormRow<Model>, number>()
  /** The error that `checkLast` has found in a row. It is shown until the value of the row changes. */
  const checkError = ref<RowError & { invalidValue: unknown }>()

  /** Returns the first error of the form, in the order in which the user should correct them. */
  function findError(): string | RowError | undefined {
    const firstError = checkFirst?.()
    if (firstError) return firstError
    const visibleRows = cards.flatMap(card => getVisibleRows(card, model))
    const rowError = visibleRows.map(getOwnError).find(Boolean)
    if (rowError) return rowError
    const hasPendingPhotos = [...pendingPhotos.values()].some(Boolean)
    return hasPendingPhotos ? '照片未上传完成，请稍候或点击重试' : checkLast?.()
  }

  return {
    cards,
    model,
    failedChecks,
    setPendingPhotos: (row, photoCount) => pendingPhotos.set(row, photoCount),
    /** Validates the form. Returns the text for a toast, and remembers an error that `checkLast` has found in a row. */
    check() {
      const error = findError()
      if (error) failedChecks.value++
      checkError.value = undefined
      if (typeof error !== 'object') return error
      checkError.value = { ...error, invalidValue: getFieldValue(model, error.field) }
      return error.toast ?? error.note
    },
    /** Accepts the invalid texts and missing phone numbers of a loaded record until the user changes them. */
    acceptLoadedValues() {
      for (const row of cards.flatMap(({ rows }) => rows)) {
        const value = getValue(row)
        const isAcceptable = isBlank(value) ? row.control === 'phone' : typeof value === 'string'
        if (isAcceptable && getRowError(row, model)) acceptedValues.set(row.field, value)
      }
    },
    /** Returns the message for an invalid row. An error of `checkLast` is shown until the value of the row changes. */
    getError(row) {
      const ownError = getOwnError(row)
      if (ownError || checkError.value?.field !== row.field) return ownError
      const isUnchanged = getFieldValue(model, row.field) === checkError.value.invalidValue
      return isUnchanged ? checkError.value.note : ''
    },
    setValue: (row, value) => setRowValue(row, model, value),
  }
}
