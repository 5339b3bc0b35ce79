/*
 * Runs `applyQuery` on four rows and a list type that is registered just for these tests. A new
 * world precedes each test. The helpers send the request parameters through the whole query, so
 * the expected ids show which rows match and also their order.
 */
import { beforeEach, expect, test } from 'vitest'
import { applyQuery } from './listQuery'
import { listTypes, getViews } from './records/listViews'
import { World } from './world'

const rows = [
  { id: 1, storeId: 101, name: '宝马 320Li', status: 1, price: 18.5, day: '2026-03-01 09:00', tags: ['a'] },
  { id: 2, storeId: 102, name: '宝马 X3', status: 2, price: 26, day: '2026-03-02 18:30', tags: ['a', 'b'] },
  { id: 3, storeId: 108, name: '奥迪 A4L', status: 1, price: 9.8, day: '2026-03-02 08:00', tags: [] },
  { id: 4, storeId: 108, name: '本田 雅阁', status: 1, price: null, day: '2026-03-03 10:00', tags: ['b'] },
]
const createFilter = (fieldName: string, fieldType: string) =>
  ({ fieldName, fieldType, fieldLabel: fieldName }) as never
// The tests address its views by id: 1 has the saved filter for status 1, and 2 has no filter.
listTypes.set('sample', {
  module: 'sample',
  typeName: '样例',
  rows: () => rows,
  filters: [
    createFilter('status', 'select'),
    createFilter('price', 'input_range'),
    createFilter('day', 'date_range'),
    createFilter('tags', 'checkbox'),
    createFilter('store', 'region_store_select'),
  ],
  columns: { price: '价格', day: '日期' },
  sorts: { day: '日期', price: '价格' },
  views: { 在库: { status: 1 }, 全部: {} },
  firstId: 1,
})

let world: World
// The first test changes a saved view, which mustn't affect the following tests.
beforeEach(() => void (world = new World()))
const requestPage = (params: object, userId = 1) => applyQuery(rows, { world, userId, params }).fields
const requestIds = (params: object, userId?: number) =>
  (requestPage(params, userId).data as { id: number }[]).map(row => row.id)

test('a view sets filters, sorting and columns, and filters of the request replace the saved ones', () => {
  expect(requestIds({ listId: 1 })).toEqual([4, 3, 1])
  expect(requestIds({ listId: '1', status: 2 })).toEqual([2])
  // An empty list matches every row, but its presence in the request is enough to drop the saved
  // status. So row 2 appears, too.
  expect(requestIds({ listId: 1, tags: [] })).toEqual([4, 2, 3, 1])
  expect(requestPage({ listId: 1 }).data).toContainEqual(
    expect.objectContaining({
      id: 3,
      fixedDataList: [expect.objectContaining({ fieldName: 'price', fieldValue: 9.8 }), expect.anything()],
    }),
  )
  // Price is now the first sort field: 18.5, 9.8, then the row without a price.
  getViews(world, 'sample')[0]!.sortFields.reverse()
  expect(requestIds({ listId: 1 })).toEqual([1, 3, 4])
})

test('each type of filter finds the matching rows', () => {
  // The limit is text but is compared as a number. Row 4 has no price, so even an open upper limit
  // excludes it.
  expect(requestIds({ listId: 2, price: ['9.8', null] })).toEqual([2, 3, 1])
  expect(requestIds({ listId: 2, day: ['2026-03-02', '2026-03-02'] })).toEqual([2, 3])
  expect(requestIds({ listId: 2, tags: ['b'] })).toEqual([4, 2])
  expect(requestIds({ listId: 2, tags: ['0'] })).toHaveLength(4)
  // The rows have no `store` object, so `storeId` is compared with the row itself. `storeName`
  // isn't a field of the row and is ignored.
  expect(requestIds({ listId: 2, store: { storeId: 108, storeName: '广州番禺店' } })).toEqual([4, 3])
})

test('a user only finds records of stores that they manage and that belong to the scope', () => {
  expect(requestIds({})).toEqual([1, 2, 3, 4])
  expect(requestIds({ regionId: 11 })).toEqual([1, 2])
  expect(requestIds({ storeId: '108', keywords: 'a4' })).toEqual([3])
  expect(requestIds({ keywords: '宝马 x3' })).toEqual([2])
  expect(requestIds({}, 2)).toEqual([1])
  expect(requestIds({ storeId: 108 }, 2)).toEqual([])
})

test('rows are returned page by page in the requested order, empty values last', () => {
  const sort = { orderBy: 'price', order: 'asc', pageSize: 3 }
  expect(requestPage({ ...sort, pageNum: 1 })).toMatchObject({
    total: 4,
    data: [{ id: 3 }, { id: 1 }, { id: 2 }],
  })
  expect(requestIds({ ...sort, pageNum: 2 })).toEqual([4])
})
