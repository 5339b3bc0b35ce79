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
 * Returns the rows that match a request: its store or region, its keywords and its filters. Rows of stores that the
 * user doesn't manage are left out.
 */
export function filterRows<T extends object>(rows: T[], { world, userId, params }: Query): T[] {
  const { storeId, regionId, listId, keywords, ...requestFilters } = params
  const visibleStores = getManagedStores(world, userId).filter(
    store => (!storeId || store.id === Number(storeId)) && (!regionId || store.regionId === Number(regionId)),
  )
  // Rows without a store are visible to all users.
  const isVisible = (row: Row) => !row.storeId || visibleStores.some(store => store.id === row.storeId)

  const searchWords = String(keywords ?? '')
    .toLowerCase()
    .split(/\s+/)
    .filter(Boolean)
  const matchesKeywords = (row: Row) =>
    searchWords.every(word => getSearchTexts(row).some(text => text.includes(word)))

  const filters = getActiveFilters(requestFilters, findView(world, listId))
  const matchesFilters = (row: Row) => filters.every(filter => matchesFilter(row, filter))

  return rows.filter(item => {
    const row = item as Row
    return isVisible(row) && matchesKeywords(row) && matchesFilters(row)
  })
}

interface ActiveFilter {
  fieldName: string
  filterValue: unknown
  /** Not set for a parameter of the request that isn't a filter field of the view. */
  type?: FilterFieldType
}

/** Returns the filters that have a value. The filters of a request replace the filter that is saved in the view. */
function getActiveFilters(requestFilters: Row, view?: ListView): ActiveFilter[] {
  const viewFields = view?.filterFields ?? []
  const replacesSavedFilter = viewFields.some(field => field.fieldName in requestFilters)
  const filterValues = replacesSavedFilter
    ? requestFilters
    : { ...requestFilters, ...filterHandle(viewFields) }
  // The type of a filter field determines how its value is compared.
  const fieldTypes = new Map(viewFields.map(field => [field.fieldName, field.fieldType]))
  return Object.entries(filterValues)
    .filter(([, filterValue]) => !isEmpty(filterValue))
    .map(([fieldName, filterValue]) => ({ fieldName, filterValue, type: fieldTypes.get(fieldName) }))
}

const isEmpty = (value: unknown) => value === '' || value === null || value === undefined

/** Returns the texts of a row in which keywords are searched. URLs and paths are left out. */
const getSearchTexts = (row: Row) =>
  Object.values(row)
    .filter(value => typeof value === 'string' && !value.includes('/'))
    .map(value => (value as string).toLowerCase())

/** Whether a row matches one filter. If the field of the row contains several values, one of them must match. */
function matchesFilter(row: Row, { fieldName, filterValue, type }: ActiveFilter): boolean {
  const value = row[fieldName]
  if (type === 'input' || type === 'textarea') return String(value ?? '').includes(String(filterValue))
  if (type?.endsWith('_range')) return isInRange(value, filterValue as [from: unknown, to: unknown])
  if (type === 'date' || type === 'date_time') return !isEmpty(value) && compare(value, filterValue) === 0
  if (Array.isArray(filterValue)) return matchesAnyOption(value, filterValue)
  if (typeof filterValue === 'object') return matchesLevels(row, value, filterValue as Row)
  // Requests also have parameters that aren't fields of a row. They don't filter anything.
  return !(fieldName in row) || hasAnyValue(value, [String(filterValue)])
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
 * Whether a row has one of the options that the user has selected in a filter. The filter contains the options or only
 * their values. An empty filter and the value "0" match every row.
 */
function matchesAnyOption(value: unknown, options: unknown[]): boolean {
  const optionValues = options.map(option => String((option as { value?: unknown })?.value ?? option))
  const allowsAll = !optionValues.length || optionValues.includes('0')
  return allowsAll || hasAnyValue(value, optionValues)
}

/**
 * Whether a row matches the chosen car model, area or store. The user may have chosen only some levels, for example a
 * brand without a series. Empty levels match every row.
 */
function matchesLevels(row: Row, value: unknown, levels: Row): boolean {
  // The ids are in an object such as `brandModel`. If the row has no such object, they are fields of the row.
  const record = (value && typeof value === 'object' ? value : row) as Row
  return Object.entries(levels).every(
    ([field, id]) => isEmpty(id) || !(field in record) || String(record[field]) === String(id),
  )
}

/**
 * Compares two numbers or two texts. Two texts are compared only up to the length of the shorter one. So the filter
 * "2026-03-02" also finds the time "2026-03-02 08:00".
 */
function compare(left: unknown, right: unknown): number {
  const areNumbers = !isNaN(Number(left)) && !isNaN(Number(right))
  if (areNumbers) return Number(left) - Number(right)
  const [leftText, rightText] = [String(left), String(right)]
  const length = Math.min(leftText.length, rightText.length)
  return leftText.slice(0, length).localeCompare(rightText.slice(0, length), 'zh-CN')
}

/** Sorts rows by the field of the request, or by the first sort field of the view. Rows without a value are last. */
function sortRows<T extends object>(rows: T[], params: Query['params'], view?: ListView): T[] {
  const defaultSort = view?.sortFields[0]
  const fieldName = params.orderBy || defaultSort?.fieldName
  const direction = (params.order || defaultSort?.orderBy) === 'asc' ? 1 : -1
  if (!fieldName) return rows
  return rows.toSorted((a, b) => {
    const [left, right] = [(a as Row)[fieldName], (b as Row)[fieldName]]
    // In both directions, a row without a value follows the others.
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
