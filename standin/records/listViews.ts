import type { FilterField, SortField } from '@/common/api/types/configManage'
import type { Id } from '@/store'
import { kind, type World } from '../world'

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

/** By type code. An area adds its own: `listTypes.set('purchase_clew', { … })`. */
export const listTypes = new Map<string, ListType>()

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
export function newView(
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

const kept = kind(() => new Map<string, ListView[]>())

/** The views of a list type in their order. */
export function viewsOf(world: World, typeCode: string): ListView[] {
  const views = world.of(kept)
  const { views: first = {}, firstId = 0 } = listTypes.get(typeCode) ?? {}
  if (!views.has(typeCode)) {
    const start = Object.entries(first).map(([name, values], at) =>
      newView(typeCode, firstId + at, name, values),
    )
    start.forEach((view, at) => (view.isDefault = at ? 0 : 1))
    views.set(typeCode, start)
  }
  return views.get(typeCode)!
}

/** The view that cannot be removed: of the stock cars those in stock. */
export const defaultView = (world: World, typeCode: string) =>
  viewsOf(world, typeCode).find(view => view.isDefault)!

export const viewOf = (world: World, listId: unknown) =>
  [...listTypes.keys()]
    .flatMap(typeCode => viewsOf(world, typeCode))
    .find(view => String(view.listId) === String(listId))
