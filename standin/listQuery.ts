import type { FilterFieldType } from '@/common/api/types/configManage'
import { filterHandle } from '@/common/helpers/filterHandle'
import { getPage, type ApiCall, type Envelope } from './api'
import { listTypes, findView, type ListView } from './records/listViews'
import { getManagedStores } from './records/institution'

type Row = Record<string, unknown>
type Query = Pick<ApiCall, 'world' | 'userId' | 'params'>

/** The page of a list that its query asks for. The view's columns come along with each row. */
export function applyQuery(rows: object[], query: Query): Envelope {
  const view = findView(query.world, query.params.listId)
  const found = sorted(filterRows(rows, query), query.params, view)
  return getPage(
    found.map(row => ({ ...row, ...columnsOf(row as Row, view) })),
    query.params,
  )
}

/**
 * The rows that a user may see and a query asks for: by scope, keywords and filters. A query that names none of
 * its view's filters asks for the view as it is.
 */
export function filterRows<T extends object>(rows: T[], { world, userId, params }: Query): T[] {
  const { storeId, regionId, listId, keywords, ...named } = params
  const managed = getManagedStores(world, userId)
  const scope = managed.filter(
    store => (!storeId || store.id === Number(storeId)) && (!regionId || store.regionId === Number(regionId)),
  )
  const fields = findView(world, listId)?.filterFields ?? []
  const filters = fields.some(field => field.fieldName in named)
    ? named
    : { ...named, ...filterHandle(fields) }
  const types = new Map(fields.map(field => [field.fieldName, field.fieldType]))
  const words = String(keywords ?? '')
    .toLowerCase()
    .split(/\s+/)
    .filter(Boolean)

  return rows.filter(each => {
    const row = each as Row
    if (row.storeId && !scope.some(store => store.id === row.storeId)) return false
    if (!words.every(word => texts(row).some(text => text.includes(word)))) return false
    return Object.entries(filters).every(
      ([name, wanted]) => isEmpty(wanted) || matches(row, name, wanted, types.get(name)),
    )
  })
}

const isEmpty = (value: unknown) => value === '' || value === null || value === undefined

/** What keywords are looked for in: every text of a row but addresses. */
const texts = (row: Row) =>
  Object.values(row)
    .filter(value => typeof value === 'string' && !value.includes('/'))
    .map(value => (value as string).toLowerCase())

function matches(row: Row, name: string, wanted: unknown, type?: FilterFieldType): boolean {
  const value = row[name]
  if (type === 'input' || type === 'textarea') return String(value ?? '').includes(String(wanted))
  if (type?.endsWith('_range')) {
    const [from, to] = wanted as unknown[]
    return (
      !isEmpty(value) &&
      (isEmpty(from) || compare(value, from) >= 0) &&
      (isEmpty(to) || compare(value, to) <= 0)
    )
  }
  if (type === 'date' || type === 'date_time') return !isEmpty(value) && compare(value, wanted) === 0
  if (Array.isArray(wanted)) {
    // Whole options of a tree, or values; "0" is the choice of no restriction.
    const choices = wanted.map(choice => String((choice as { value?: unknown })?.value ?? choice))
    return !choices.length || choices.includes('0') || [value].flat().some(it => choices.includes(String(it)))
  }
  if (typeof wanted === 'object') {
    // A brand, a place or a store: as far as it was chosen, the row has the same.
    const record = (value && typeof value === 'object' ? value : row) as Row
    return Object.entries(wanted as Row).every(
      ([part, it]) => isEmpty(it) || !(part in record) || String(record[part]) === String(it),
    )
  }
  // A flag of the request that is no field of the row restricts nothing.
  return !(name in row) || [value].flat().some(it => String(it) === String(wanted))
}

/** Numbers by size, texts by their letters. A day equals all its times. */
function compare(one: unknown, other: unknown): number {
  if (!isNaN(Number(one)) && !isNaN(Number(other))) return Number(one) - Number(other)
  const [a, b] = [String(one), String(other)]
  const length = Math.min(a.length, b.length)
  return a.slice(0, length).localeCompare(b.slice(0, length), 'zh-CN')
}

function sorted<T extends object>(rows: T[], params: Query['params'], view?: ListView): T[] {
  const first = view?.sortFields[0]
  const name = params.orderBy || first?.fieldName
  const direction = (params.order || first?.orderBy) === 'asc' ? 1 : -1
  if (!name) return rows
  return rows.toSorted((a, b) => {
    const [left, right] = [(a as Row)[name], (b as Row)[name]]
    if (isEmpty(left) || isEmpty(right)) return Number(isEmpty(left)) - Number(isEmpty(right))
    return direction * compare(left, right)
  })
}

function columnsOf(row: Row, view?: ListView) {
  const labels = view && listTypes.get(view.typeCode)?.columns
  const columns = (view?.columns ?? []).map(name => ({
    fieldName: name,
    fieldTitle: labels?.[name],
    fieldValue: row[name] ?? null,
  }))
  return { fixedDataList: columns, dynamicDataList: columns }
}
