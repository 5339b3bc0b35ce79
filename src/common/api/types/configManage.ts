import type { Id, ExtensibleRecord, PageQuery, TreeNode } from './common'

/** The institution's app configuration, kept whole; these are the fields that the client reads. */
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
  [field: string]: unknown
}

/** An entry of a business dictionary: records carry the code, screens show the name. */
export interface DictionaryItem {
  code: Id
  name: string
  groupCode?: string
  color?: string
  children?: DictionaryItem[]
}

// Configurable lists: a module has list types, each with views that choose columns, filter and sorting.

/** A card of a module's first screen. */
export interface ListTypeCard {
  typeName: string
  typeCode: string
  /** 1: the card stands for one view itself, `listId` with `num`; otherwise it holds a `list`. */
  moduleType?: number
  num?: number
  listId?: Id
  list: ListTypeView[]
}

/** A view with the number of its records. */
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

/** One field of a list's filter; handed back whole, with whatever else the service put into it. */
export interface FilterField {
  fieldId: Id
  /** The request field that the value fills. */
  fieldName: string
  fieldLabel: string
  fieldType: FilterFieldType
  valueType?: 'float' | 'integer' | null
  fieldPlaceholder?: string | null
  fieldUnit?: string | null
  list?: TreeNode[] | null
  /** Shaped by the type. */
  value: unknown
  id?: Id
}

export interface SortField {
  id: Id
  name: string
  fieldName: string
  /** The direction. */
  orderBy: 'asc' | 'desc'
}

// Their editor

/** A view in the management of its list type. */
export interface ManagedView {
  listId: Id
  listName: string
  /** 1: it can only be copied. */
  isDefault: 0 | 1
}

export interface DisplayField {
  fieldId: Id
  fieldLabel: string
}

/** The fields that a view has, in their order, and those that it could have. */
export interface FieldChoice<Field = DisplayField> {
  selectedFields: Field[]
  unselectedFields: Field[]
}

export interface SortRule extends Omit<SortField, 'id'>, DisplayField {
  id: Id | null
  /** 1: its field and direction are fixed. */
  isDefault?: 0 | 1
}

/** One view as its editor reads it. */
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

/** The same as its editor saves it. */
export interface ListDefinitionForm {
  /** Empty for a new view. */
  listId: Id
  listName: string
  typeCode: string
  displayFieldIds: Id[]
  filterFields: (Pick<FilterField, 'fieldId' | 'id' | 'fieldType'> & { defaultValue: unknown })[]
  sortFields: (Pick<SortRule, 'fieldId' | 'name' | 'orderBy'> & { id: '' })[]
  /** The values, joined by commas. */
  vehicleStatusDefaultValue: string
}

// What forms offer

/** A place for a photo on a form. The code "attach" takes any number of further ones. */
export interface PhotoSlot {
  id?: Id
  code: string
  name: string
  typeCode: 'vehicle' | 'driving_license' | 'other' | string
  formCode?: string
  required?: boolean | number
  /** A sample picture. */
  background?: string
}

export interface IntentionLevel {
  code: Id
  name: string
  /** Days until the next follow-up. */
  day?: number | null
}

export interface ReadinessItem {
  id: Id
  name: string
  /** In 元. */
  cost: number
  /** In hours. */
  workingHours: number
}

// Marketing

export interface MarketTemplate {
  id: Id
  /** 2 topic, 3 creative poster. */
  type: number | string
  /** The category of a poster. */
  secondType?: Id
  showUrl?: string
  useCount: number
}

export interface MarketTemplateQuery extends PageQuery {
  /** Empty: all. */
  type: 2 | 3 | ''
  secondType?: Id
  /** 1 the newest first, 2 the most used. */
  orderType?: Id
}

export interface MarketTemplateDetail extends ExtensibleRecord {
  id: Id
  type: number | string
  name?: string
  secondType?: Id
  shareId?: Id
  /** The style of a topic's page, and the picture at its top. */
  colourCode?: string
  miniProgramShowUrl?: string
  /** The background of a poster. */
  url?: string
  /** The elements of a poster, as JSON. */
  locationJson?: string
  /** The user's store, for posters to print. */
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
  /** 0 while the user has not opened it. */
  isRead: number
}
