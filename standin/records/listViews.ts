import type { Id, TreeNode } from '@/common/api/types/common'
import type { FilterField, FilterFieldType, SortField } from '@/common/api/types/configManage'
import { defineRecords, type World } from '../world'
import { dictionaries } from './dictionaries'

type Field = Omit<FilterField, 'fieldId' | 'value'>

/** A kind of configurable lists: what its views may show, filter and sort by, and the views it starts with. */
export interface ListType {
  /** The module on whose first screen its card stands: "vehicle", "clew", "customer", "ticket", "order", … */
  module: string
  typeName: string
  /** 1: the card stands for its one view. */
  moduleType?: 1
  rows(world: World): object[]
  filters: Field[]
  /** Labels of the columns and of the sort fields, by field name. */
  columns: Record<string, string>
  sorts: Record<string, string>
  /** The first views, each with the values its filters start with; their ids count up from `firstId`. */
  views: Record<string, Record<string, unknown>>
  firstId: number
}

/** By type code. */
export const listTypes = new Map<string, ListType>()

/**
 * An area adds its list types: `addListType('purchase_clew', { … })`. Their views count up from a hundred of its own:
 * cars 1, leads 100, work orders 200, orders 300, finance 400, the auction 600, other platforms 700, customers 3000.
 */
export function addListType(typeCode: string, type: ListType): void {
  const ids = ({ firstId, views }: ListType) => [firstId, firstId + Object.keys(views).length - 1] as const
  const [from, to] = ids(type)
  for (const [code, other] of listTypes) {
    const [first, last] = ids(other)
    if (code !== typeCode && from <= last && to >= first)
      throw new Error(`${typeCode} and ${code} share ids of views`)
  }
  listTypes.set(typeCode, type)
}

// What filters are made of

export const createFilterField = (
  fieldName: string,
  fieldLabel: string,
  fieldType: FilterFieldType,
  list?: TreeNode[],
): Field => ({ fieldName, fieldLabel, fieldType, list })

/** Choices with the values "0", "1", …: `choices('待入库 在库 已出库')`. */
export const createChoices = (names: string, first = 0): TreeNode[] =>
  names.split(' ').map((label, at) => ({ value: String(first + at), label }))

/** The entries of a dictionary, by its group code. */
export const getDictionaryOptions = (group: string): TreeNode[] =>
  dictionaries
    .filter(it => it.groupCode === group)
    .map(({ code, name, children }) => ({
      value: code,
      label: name,
      children: children?.map(it => ({ value: it.code, label: it.name })),
    }))

export interface SortRule extends SortField {
  fieldId: Id
  fieldLabel: string
  isDefault: 0 | 1
}

export interface ListView {
  listId: Id
  typeCode: string
  listName: string
  isDefault: 0 | 1
  /** Names of the columns shown. */
  columns: string[]
  filterFields: FilterField[]
  sortFields: SortRule[]
  vehicleStatusValues: Id[]
}

/** A view as a list type starts it. A field's name is its id too. */
export function createView(
  typeCode: string,
  listId: Id,
  listName: string,
  values: Record<string, unknown>,
): ListView {
  const type = listTypes.get(typeCode)!
  return {
    listId,
    typeCode,
    listName,
    isDefault: 0,
    columns: Object.keys(type.columns).slice(0, 2),
    filterFields: type.filters.map(field => ({
      ...field,
      fieldId: field.fieldName,
      value: values[field.fieldName] ?? null,
    })),
    sortFields: Object.entries(type.sorts).map(([fieldName, name], at) => ({
      id: `${listId}-${fieldName}`,
      name,
      fieldId: fieldName,
      fieldLabel: name,
      fieldName,
      orderBy: 'desc',
      isDefault: at ? 0 : 1,
    })),
    vehicleStatusValues: [],
  }
}

const kept = defineRecords(() => new Map<string, ListView[]>())

/** The views of a list type in their order. */
export function getViews(world: World, typeCode: string): ListView[] {
  const views = world.get(kept)
  const { views: first = {}, firstId = 0 } = listTypes.get(typeCode) ?? {}
  if (!views.has(typeCode)) {
    const start = Object.entries(first).map(([name, values], at) =>
      createView(typeCode, firstId + at, name, values),
    )
    start.forEach((view, at) => (view.isDefault = at ? 0 : 1))
    views.set(typeCode, start)
  }
  return views.get(typeCode)!
}

/** The view that cannot be removed: of the stock cars those in stock. */
export const getDefaultView = (world: World, typeCode: string) =>
  getViews(world, typeCode).find(view => view.isDefault)!

export const findView = (world: World, listId: unknown) =>
  [...listTypes.keys()]
    .flatMap(typeCode => getViews(world, typeCode))
    .find(view => String(view.listId) === String(listId))
