import type { Id, TreeNode } from '@/store'
import type { Value } from './common'

export interface ListTypeParams {
  typeCode?: Value
  storeId?: Id
  regionId?: Id
}

export interface ConfigListParams {
  typeCode?: Value
}

export interface ConfigDetailParams {
  listId?: Id
  typeCode?: Value
}

export interface ConfigSaveParams {
  listDefinition?: Value
}

export interface ConfigSortParams {
  listIds?: unknown
  typeCode?: Value
}

export interface ConfigFieldsFilterParams {
  listId?: Id
  typeCode?: Value
}

export interface GetSortFieldParams {
  typeCode?: Value
}

export interface GetIntentionLevelParams {
  regionId?: Id
  type?: Value
  [field: string]: unknown
}

export interface GetFileConfigParams {
  fromCode: Value
}

export interface GetShareTemplateListParams {
  type?: Value
  secondType?: Value
  orderType?: Value
  pageNum?: number
  pageSize?: number
}

export interface GetDictionaryListParams {
  parentCode?: Value
}

/** A view of a list type with the number of its records. */
export interface ListTypeView {
  listId: Id
  listName: string
  num: number
}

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

export interface SiblingListItem {
  value: Id
  label: string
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

export interface ListFields {
  filterFields: FilterField[]
  sortFields: SortField[]
}

/** One view as its editor reads it. */
export interface ListDefinition extends ListFields {
  name: string
  displayDetail: { selectedFields: { fieldId: Id }[]; [field: string]: unknown }
  vehicleStatusList?: TreeNode[]
  vehicleStatusValues?: Id[]
}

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

export interface MarketTemplate {
  id: Id
  /** 2 topic, 3 creative poster. */
  type: number | string
  showUrl?: string
  useCount: number
}
