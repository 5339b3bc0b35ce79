import type { ShareTemplateType } from './carManage'
import type { CodeOf, Id, PageQuery, TreeNode } from './common'

/**
 * The app settings of the institution. The app stores the complete record and uses the fields that are listed here.
 */
export interface AppConfigInfo {
  groupId?: Id
  videoAppId?: string
  videoSecert?: string
  isOpenFreeRiskWarning?: boolean | number
  isCanEditNextFollowTime?: boolean | number
  isOpenVoiceToSubtitles?: boolean | number
  isOpenRemoteDetection?: boolean | number
  isOpenAutoClassification?: boolean | number
  openDetection20Sdk?: boolean | number
  detection20AppId?: string
  detection20AppSecret?: string
  isOpenCarDetectOptions?: boolean | number
}

/**
 * An option of a form that the server defines, such as a color. Records contain its `code`, screens show its `name`.
 */
export interface DictionaryItem {
  code: Id
  name: string
  groupCode?: string
  color?: string
  children?: DictionaryItem[]
}

// Configurable lists. A module has several types of lists. Each type has views, which define columns, filter and
// sorting.

/** The `moduleType` of a card that opens a single view. Other cards show a list of views. */
export const ListCardType = { singleView: 1 } as const

/** A card on a module home. */
export interface ListTypeCard {
  typeName: string
  typeCode: string
  /** With `ListCardType.singleView` the card opens the view `listId`, which has `num` records. */
  moduleType?: number
  num?: number
  listId?: Id
  list: ListTypeView[]
}

/** A view of a configurable list, with the number of its records. */
export interface ListTypeView {
  listId: Id
  listName: string
  num: number
}

export interface SiblingListItem {
  value: Id
  label: string
}

export interface ListFields {
  filterFields: FilterField[]
  sortFields: SortField[]
}

export type FilterFieldType =
  | 'input'
  | 'textarea'
  | 'input_range'
  | 'select'
  | 'radio'
  | 'checkbox'
  | 'multi_select'
  | 'tree_select'
  | 'tree_multi_select'
  | 'any_option_cascader'
  | 'date'
  | 'date_range'
  | 'date_time'
  | 'date_time_range'
  | 'color_select'
  | 'color_multi_select'
  | 'area_select'
  | 'area_any_select'
  | 'region_store_select'
  | 'brand_model_select'

/**
 * A field in the filter of a configurable list. When the user saves the filter, the app sends the complete record
 * back.
 */
export interface FilterField {
  fieldId: Id
  /** Name of the request parameter that contains the value. */
  fieldName: string
  fieldLabel: string
  fieldType: FilterFieldType
  valueType?: 'float' | 'integer' | null
  fieldPlaceholder?: string | null
  fieldUnit?: string | null
  list?: TreeNode[] | null
  /** The type of the value depends on `fieldType`. */
  value: unknown
  id?: Id
}

export interface SortField {
  id: Id
  name: string
  fieldName: string
  orderBy: 'asc' | 'desc'
}

// Editor of configurable lists

/** A view, as the screen lists it on which the user manages all views. */
export interface ManagedView {
  listId: Id
  listName: string
  /** 1 for a default view: the user can copy it, but not change or delete it. */
  isDefault: 0 | 1
}

export interface DisplayField {
  fieldId: Id
  fieldLabel: string
}

/** The fields that a view uses, in their order, and the fields that the user can add to it. */
export interface FieldChoice<Field = DisplayField> {
  selectedFields: Field[]
  unselectedFields: Field[]
}

export interface SortRule extends Omit<SortField, 'id'>, DisplayField {
  id: Id | null
  /** 1 if the user can't change the field and the direction of this rule. */
  isDefault?: 0 | 1
}

/** The settings of a view, as the editor loads them. */
export interface ListDefinition {
  name: string
  displayDetail: FieldChoice
  displayNum: number
  filterFields: FilterField[]
  filterNum: number
  sortFields: SortRule[]
  sortNum: number
  vehicleStatusList?: TreeNode[]
  vehicleStatusValues?: Id[]
}

/** The settings of a view, as the editor saves them. */
export interface ListDefinitionForm {
  /** Id of the view. Empty if the view is new. */
  listId: Id
  listName: string
  typeCode: string
  displayFieldIds: Id[]
  filterFields: (Pick<FilterField, 'fieldId' | 'id' | 'fieldType'> & { defaultValue: unknown })[]
  sortFields: (Pick<SortRule, 'fieldId' | 'name' | 'orderBy'> & { id: '' })[]
  /** Codes of the selected car statuses, joined by commas. */
  vehicleStatusDefaultValue: string
}

// Options and photo slots of forms

/** A place for a photo in a form. The slot with the code "attach" accepts any number of additional photos. */
export interface PhotoSlot {
  id?: Id
  code: string
  name: string
  typeCode: 'vehicle' | 'driving_license' | 'other' | string
  formCode?: string
  required?: boolean | number
  /** URL of a sample photo, which is shown while the slot is empty. */
  background?: string
}

/** The kind of records for which a region defines intention levels. */
export const IntentionLevelType = { purchaseLead: 1, ticket: 2, saleLead: 3 } as const
export type IntentionLevelType = CodeOf<typeof IntentionLevelType>

export interface IntentionLevel {
  code: Id
  name: string
  /** Number of days until the next follow-up. */
  day?: number | null
}

export interface ReadinessItem {
  id: Id
  name: string
  /** Cost in 元. */
  cost: number
  /** Working time in hours. */
  workingHours: number
}

// Templates for topics and posters

export interface MarketTemplate {
  id: Id
  /** One of the codes in `ShareTemplateType`. Only topics and posters are on the marketing screens. */
  type: number | string
  /** Category of a poster. */
  secondType?: Id
  showUrl?: string
  useCount: number
}

export interface MarketTemplateQuery extends PageQuery {
  /** An empty string returns templates of all types. */
  type: typeof ShareTemplateType.topic | typeof ShareTemplateType.creativePoster | ''
  secondType?: Id
  /** 1: newest first, 2: most used first. */
  orderType?: Id
}

export interface MarketTemplateDetail {
  id: Id
  type: number | string
  name?: string
  secondType?: Id
  shareId?: Id
  /** Color of a topic. */
  colourCode?: string
  /** URL of the image at the top of the page of a topic. */
  miniProgramShowUrl?: string
  /** URL of the background image of a poster. */
  url?: string
  /** The elements of a poster as JSON. */
  locationJson?: string
  /** QR code of the user's store. Posters show it together with the next two fields. */
  storeQRCode?: string
  storeName?: string
  storeDescribe?: string
}

export type MarketingTool = Record<
  'hotList' | 'posterList' | 'specialList' | 'daySignList' | 'solarTermList',
  MarketTemplate[] | null
>

export interface PosterCategory {
  code: Id
  name: string
  /** 0 if the user has not opened this category yet. */
  isRead: number
}
