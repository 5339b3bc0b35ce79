import type { Id, TreeNode } from '@/common/api/types/common'
import type { FilterField, FilterFieldType, SortField } from '@/common/api/types/configManage'
import { defineRecords, type World } from '../world'
import { dictionaries } from './dictionaries'

type Field = Omit<FilterField, 'fieldId' | 'value'>

/** A type of configurable list: the columns, filters and sort fields for its views, and the initial views. */
export interface ListType {
  /**
   * The module in which this list is, for example "vehicle". The first screen of the module shows a card for the list.
   */
  module: string
  typeName: string
  /** 1 if the card opens the only view of this list. */
  moduleType?: 1
  rows(world: World): object[]
  filters: Field[]
  /** Labels of the columns, by field name. `sorts` has the labels of the sort fields. */
  columns: Record<string, string>
  sorts: Record<string, string>
  /** The initial views: their names and filter values. The ids are `firstId` and the following numbers. */
  views: Record<string, Record<string, unknown>>
  firstId: number
}

/** All types of configurable lists, by type code. */
export const listTypes = new Map<string, ListType>()

/**
 * Registers a type of configurable list. Throws if its views share ids with the views of another type. The ids begin
 * at 1 for cars, 100 for leads, 200 for tickets, 300 for orders, 400 for finance, 600 for auctions, 700 for listing
 * platforms and 3000 for customers.
 */
export function addListType(typeCode: string, type: ListType): void {
  const getIdRange = ({ firstId, views }: ListType) =>
    [firstId, firstId + Object.keys(views).length - 1] as const
  const [firstId, lastId] = getIdRange(type)
  for (const [otherCode, otherType] of listTypes) {
    const [otherFirstId, otherLastId] = getIdRange(otherType)
    const hasSameIds = firstId <= otherLastId && lastId >= otherFirstId
    // A type is registered again when its file is loaded again.
    if (otherCode !== typeCode && hasSameIds)
      throw new Error(`${typeCode} and ${otherCode} share ids of views`)
  }
  listTypes.set(typeCode, type)
}

// Filters

/** Creates a field of a filter. `list` contains the options from which the user can choose. */
export const createFilterField = (
  fieldName: string,
  fieldLabel: string,
  fieldType: FilterFieldType,
  list?: TreeNode[],
): Field => ({ fieldName, fieldLabel, fieldType, list })

/** Creates options with the values "0", "1", … from names: `createChoices('待入库 在库 已出库')`. */
export const createChoices = (names: string, firstValue = 0): TreeNode[] =>
  names.split(' ').map((label, index) => ({ value: String(firstValue + index), label }))

/** Returns the entries of a dictionary as options of a filter. */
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
  /** Field names of the visible columns. */
  columns: string[]
  filterFields: FilterField[]
  sortFields: SortRule[]
  vehicleStatusValues: Id[]
}

/** Creates a view of a configurable list, with the default columns and sorting and with these filter values. */
export function createView(
  typeCode: string,
  listId: Id,
  listName: string,
  filterValues: Record<string, unknown>,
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
      value: filterValues[field.fieldName] ?? null,
    })),
    sortFields: Object.entries(type.sorts).map(([fieldName, name], index) => ({
      id: `${listId}-${fieldName}`,
      name,
      fieldId: fieldName,
      fieldLabel: name,
      fieldName,
      orderBy: 'desc',
      isDefault: index === 0 ? 1 : 0,
    })),
    vehicleStatusValues: [],
  }
}

const viewsByType = defineRecords(() => new Map<string, ListView[]>())

/** Returns the views of a list type in the order that the user has chosen. The first call creates the initial views. */
export function getViews(world: World, typeCode: string): ListView[] {
  const savedViews = world.get(viewsByType)
  if (!savedViews.has(typeCode)) savedViews.set(typeCode, createInitialViews(typeCode))
  return savedViews.get(typeCode)!
}

/** Creates the initial views of a list type. The first one is the default view. */
function createInitialViews(typeCode: string): ListView[] {
  const { views = {}, firstId = 0 } = listTypes.get(typeCode) ?? {}
  return Object.entries(views).map(([name, filterValues], index) => ({
    ...createView(typeCode, firstId + index, name, filterValues),
    isDefault: index === 0 ? 1 : 0,
  }))
}

/** Returns the default view, which users can't delete. For stock cars, it is "在库". */
export const getDefaultView = (world: World, typeCode: string) =>
  getViews(world, typeCode).find(view => view.isDefault)!

/** Finds a view by its id. The views of all list types have different ids. */
export const findView = (world: World, listId: unknown) =>
  [...listTypes.keys()]
    .flatMap(typeCode => getViews(world, typeCode))
    .find(view => String(view.listId) === String(listId))
