import type { FilterFieldType } from '@/common/api/types/configManage'
import { filterHandle } from '@/common/helpers/filterHandle'
import { getPage, type ApiCall, type Envelope } from './api'
import { listTypes, findView, type ListView } from './records/listViews'
import { getManagedStores } from './records/institution'

type Row = Record<string, unknown>
type Query = Pick<ApiCall, 'world' | 'userId' | 'params'>

/** Returns one page of a configurable list. Each row also contains the columns of the view. */
export function applyQuery(rows: object[], query: Query): Envelope {
  const view = findView(query.world, query.params.listId)
  const sortedRows = sortRows(filterRows(rows, query), query.params, view)
  return getPage(
    sortedRows.map(row => ({ ...row, ...getColumns(row as Row, view) })),
    query.params,
  )
}

/**
 * Returns the rows of the stores that the user manages, if they match the scope, the keywords and the filters of the
 * request. If the request has none of the filter fields of the view, the saved filter of the view is used.
 */
export function filterRows<T extends object>(rows: T[], { world, userId, params }: Query): T[] {
  const { storeId, regionId, listId, keywords, ...requestFilters } = params
  const managedStores = getManagedStores(world, userId)
  const storesInScope = managedStores.filter(
    store => (!storeId || store.id === Number(storeId)) && (!regionId || store.regionId === Number(regionId)),
  )
  const filterFields = findView(world, listId)?.filterFields ?? []
  const filters = filterFields.some(field => field.fieldName in requestFilters)
    ? requestFilters
    : { ...requestFilters, ...filterHandle(filterFields) }
  const fieldTypes = new Map(filterFields.map(field => [field.fieldName, field.fieldType]))
  const searchWords = String(keywords ?? '')
    .toLowerCase()
    .split(/\s+/)
    .filter(Boolean)

  return rows.filter(item => {
    const row = item as Row
    if (row.storeId && !storesInScope.some(store => store.id === row.storeId)) return false
    if (!searchWords.every(word => getSearchTexts(row).some(text => text.includes(word)))) return false
    return Object.entries(filters).every(
      ([name, filterValue]) => isEmpty(filterValue) || matches(row, name, filterValue, fieldTypes.get(name)),
    )
  })
}

const isEmpty = (value: unknown) => value === '' || value === null || value === undefined

/** Returns the texts of a row in which keywords are searched. URLs and paths are left out. */
const getSearchTexts = (row: Row) =>
  Object.values(row)
    .filter(value => typeof value === 'string' && !value.includes('/'))
    .map(value => (value as string).toLowerCase())

function matches(row: Row, name: string, filterValue: unknown, type?: FilterFieldType): boolean {
  const value = row[name]
  if (type === 'input' || type === 'textarea') return String(value ?? '').includes(String(filterValue))
  if (type?.endsWith('_range')) {
    const [from, to] = filterValue as unknown[]
    return (
      !isEmpty(value) &&
      (isEmpty(from) || compare(value, from) >= 0) &&
      (isEmpty(to) || compare(value, to) <= 0)
    )
  }
  if (type === 'date' || type === 'date_time') return !isEmpty(value) && compare(value, filterValue) === 0
  if (Array.isArray(filterValue)) {
    // The filter contains options of a tree or only their values. The value "0" means that everything matches.
    const choices = filterValue.map(choice => String((choice as { value?: unknown })?.value ?? choice))
    return (
      !choices.length || choices.includes('0') || [value].flat().some(item => choices.includes(String(item)))
    )
  }
  if (typeof filterValue === 'object') {
    // The user has chosen a car model, an area or a store. Levels that they haven't chosen are empty and match
    // everything.
    const record = (value && typeof value === 'object' ? value : row) as Row
    return Object.entries(filterValue as Row).every(
      ([field, id]) => isEmpty(id) || !(field in record) || String(record[field]) === String(id),
    )
  }
  // Requests also have parameters that aren't fields of a row. They don't filter anything.
  return !(name in row) || [value].flat().some(item => String(item) === String(filterValue))
}

/**
 * Compares two numbers or two texts. Texts are only compared up to the length of the shorter one, so that a date equals
 * every time on that day.
 */
function compare(left: unknown, right: unknown): number {
  if (!isNaN(Number(left)) && !isNaN(Number(right))) return Number(left) - Number(right)
  const [leftText, rightText] = [String(left), String(right)]
  const length = Math.min(leftText.length, rightText.length)
  return leftText.slice(0, length).localeCompare(rightText.slice(0, length), 'zh-CN')
}

function sortRows<T extends object>(rows: T[], params: Query['params'], view?: ListView): T[] {
  const defaultSort = view?.sortFields[0]
  const fieldName = params.orderBy || defaultSort?.fieldName
  const direction = (params.order || defaultSort?.orderBy) === 'asc' ? 1 : -1
  if (!fieldName) return rows
  return rows.toSorted((a, b) => {
    const [left, right] = [(a as Row)[fieldName], (b as Row)[fieldName]]
    if (isEmpty(left) || isEmpty(right)) return Number(isEmpty(left)) - Number(isEmpty(right))
    return direction * compare(left, right)
  })
}

function getColumns(row: Row, view?: ListView) {
  const labels = view && listTypes.get(view.typeCode)?.columns
  const columns = (view?.columns ?? []).map(fieldName => ({
    fieldName,
    fieldTitle: labels?.[fieldName],
    fieldValue: row[fieldName] ?? null,
  }))
  return { fixedDataList: columns, dynamicDataList: columns }
}
