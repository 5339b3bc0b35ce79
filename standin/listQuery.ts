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
  const storesInScope = getManagedStores(world, userId).filter(
    store => (!storeId || store.id === Number(storeId)) && (!regionId || store.regionId === Number(regionId)),
  )
  const isInScope = (row: Row) => !row.storeId || storesInScope.some(store => store.id === row.storeId)

  const searchWords = String(keywords ?? '')
    .toLowerCase()
    .split(/\s+/)
    .filter(Boolean)
  const matchesKeywords = (row: Row) =>
    searchWords.every(word => getSearchTexts(row).some(text => text.includes(word)))

  const filterFields = findView(world, listId)?.filterFields ?? []
  const fieldTypes = new Map(filterFields.map(field => [field.fieldName, field.fieldType]))
  const replacesSavedFilter = filterFields.some(field => field.fieldName in requestFilters)
  const filters = replacesSavedFilter ? requestFilters : { ...requestFilters, ...filterHandle(filterFields) }
  const activeFilters = Object.entries(filters).filter(([, filterValue]) => !isEmpty(filterValue))
  const matchesFilters = (row: Row) =>
    activeFilters.every(([name, filterValue]) => matchesFilter(row, name, filterValue, fieldTypes.get(name)))

  return rows.filter(item => {
    const row = item as Row
    return isInScope(row) && matchesKeywords(row) && matchesFilters(row)
  })
}

const isEmpty = (value: unknown) => value === '' || value === null || value === undefined

/** Returns the texts of a row in which keywords are searched. URLs and paths are left out. */
const getSearchTexts = (row: Row) =>
  Object.values(row)
    .filter(value => typeof value === 'string' && !value.includes('/'))
    .map(value => (value as string).toLowerCase())

/** Whether a row matches one filter. A field may contain several values; then one of them must match. */
function matchesFilter(row: Row, name: string, filterValue: unknown, type?: FilterFieldType): boolean {
  const value = row[name]
  if (type === 'input' || type === 'textarea') return String(value ?? '').includes(String(filterValue))
  if (type?.endsWith('_range')) return isInRange(value, filterValue as [from: unknown, to: unknown])
  if (type === 'date' || type === 'date_time') return !isEmpty(value) && compare(value, filterValue) === 0
  if (Array.isArray(filterValue)) return matchesAnyOption(value, filterValue)
  if (typeof filterValue === 'object') return matchesLevels(row, value, filterValue as Row)
  // Requests also have parameters that aren't fields of a row. They don't filter anything.
  return !(name in row) || hasAnyValue(value, [String(filterValue)])
}

/** Whether a value, or one value of a list, is among the allowed ones. */
const hasAnyValue = (value: unknown, allowedValues: string[]) =>
  [value].flat().some(item => allowedValues.includes(String(item)))

/** Whether a value is between two limits. An empty limit allows any value. */
function isInRange(value: unknown, [from, to]: [from: unknown, to: unknown]): boolean {
  if (isEmpty(value)) return false
  return (isEmpty(from) || compare(value, from) >= 0) && (isEmpty(to) || compare(value, to) <= 0)
}

/**
 * Whether the user has chosen the value of a row. The filter contains options of a tree or only their values. No
 * options, or the value "0", match every row.
 */
function matchesAnyOption(value: unknown, options: unknown[]): boolean {
  const optionValues = options.map(option => String((option as { value?: unknown })?.value ?? option))
  return !optionValues.length || optionValues.includes('0') || hasAnyValue(value, optionValues)
}

/**
 * Whether a row matches the chosen car model, area or store. The user may have chosen only some levels, for example a
 * brand without a series. Empty levels match every row.
 */
function matchesLevels(row: Row, value: unknown, levels: Row): boolean {
  const record = (value && typeof value === 'object' ? value : row) as Row
  return Object.entries(levels).every(
    ([field, id]) => isEmpty(id) || !(field in record) || String(record[field]) === String(id),
  )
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

/** Sorts rows as the request or the view defines it. Rows without a value are always at the end. */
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

/** Returns the names and values of the columns that the view shows. */
function getColumns(row: Row, view?: ListView) {
  const labels = view && listTypes.get(view.typeCode)?.columns
  const columns = (view?.columns ?? []).map(fieldName => ({
    fieldName,
    fieldTitle: labels?.[fieldName],
    fieldValue: row[fieldName] ?? null,
  }))
  return { fixedDataList: columns, dynamicDataList: columns }
}
