import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getConfigSiblingList, getFields } from '@/common/api/module/configManage'
import { getLogsList } from '@/common/api/module/clueManage'
import { requestHooks } from '@/common/api/request'
import type { FilterField } from '@/common/api/types/configManage'
import { sendHttpRequest } from '@/host/http'
import { emit } from '@/runtime'
import { useStore } from '@/store'
import { runOnPage } from '../../../tests/runOnPage'
import { useConfigurableList } from './configurableList'
import { createPageLoader, usePagedList } from './pagedList'

vi.mock('@/host/http', () => ({ sendHttpRequest: vi.fn() }))
vi.mock('@/common/api/module/configManage', () => ({ getFields: vi.fn(), getConfigSiblingList: vi.fn() }))

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers()
  requestHooks.getRegionId = () => useStore().scope.regionId
})
afterEach(() => void vi.useRealTimers())

/** Waits until the next page has loaded: lists wait 200 ms before they request it. */
const waitForPage = () => vi.advanceTimersByTimeAsync(200)
const mockResponse = (data: object[], total: number) =>
  vi.mocked(sendHttpRequest).mockResolvedValueOnce({
    status: 200,
    header: () => null,
    text: JSON.stringify({ code: '00000', data, total }),
  })

test('all pages of a list are loaded for the same region, and a row that is received twice is shown once', async () => {
  const store = useStore()
  store.mutationsStore({ areaID: 3 })
  mockResponse([{ id: 1 }, { id: 2 }, {}], 7)
  const { result: list } = runOnPage(() =>
    usePagedList({ load: createPageLoader(getLogsList, { purchaseLeadId: 5 }) }),
  )
  await waitForPage()
  store.mutationsStore({})

  mockResponse([{ id: '2' }, {}, { id: 3 }], 8)
  void list.loadMore()
  await waitForPage()
  expect(list.rows).toEqual([{ id: 1 }, { id: 2 }, {}, {}, { id: 3 }])
  mockResponse([{ id: 3 }], 8)
  void list.loadMore()
  await waitForPage()
  expect(list.loadStatus).toBe('more')
  mockResponse([], 8)
  void list.loadMore()
  await waitForPage()
  expect(list.loadStatus).toBe('noMore')
  const regions = vi.mocked(sendHttpRequest).mock.calls.map(([{ url }]) => /regionId=(\d+)/.exec(url)?.[1])
  expect(regions).toEqual(['3', '3', '3', '3'])
})

test.each([
  ['a row was added at the top', [5, 6], ['abc', 'cde']],
  ['the server returns its last page again for later page numbers', [5, 5, 5], ['abc', 'd', 'd']],
])('a list ends when all rows have been received, even if %s', async (_, totals, pages) => {
  const { result: list } = runOnPage(() =>
    usePagedList({
      load: async pageNum => ({
        rows: [...pages[pageNum - 1]!].map(id => ({ id })),
        total: totals[pageNum - 1]!,
      }),
    }),
  )
  await waitForPage()
  for (const index of pages.keys()) {
    expect(list.loadStatus).toBe(index < pages.length - 1 ? 'more' : 'noMore')
    void list.loadMore()
    await waitForPage()
  }
})

test('if the fields of a view load twice, the second response keeps the sorting that the user has selected', async () => {
  const resolveFields: ((response: never) => void)[] = []
  vi.mocked(getFields).mockImplementation(() => new Promise(resolve => resolveFields.push(resolve)))
  vi.mocked(getConfigSiblingList).mockResolvedValue({ code: '00000', data: [] })
  const load = vi.fn(async (_: object) => ({ code: '00000', data: [], total: 0 }))
  const { result: view } = runOnPage(() => useConfigurableList({ listId: 1, load, refreshOn: [] }))
  void view.list.reload()
  const fields = { code: '00000', data: { filterFields: [], sortFields: [{ id: 1 }, { id: 2 }] } } as never
  resolveFields[0]!(fields)
  await waitForPage()
  view.sortBy(view.sortFields[1]!)
  resolveFields[1]!(fields)
  await waitForPage()
  expect(view.sort).toEqual({ id: 2 })
})

test('a configurable list without a view is empty and requests nothing', async () => {
  const load = vi.fn()
  const { result: view } = runOnPage(() => useConfigurableList({ listId: '', load, refreshOn: [] }))
  await waitForPage()
  expect(view.list.loadStatus).toBe('empty')
  for (const request of [load, getFields, getConfigSiblingList]) expect(request).not.toHaveBeenCalled()
})

test.each<[FilterField['fieldType'], string[], unknown, unknown, boolean]>([
  ['checkbox', ['501'], null, ['0'], false],
  ['checkbox', ['0', '501'], null, ['0'], true],
  ['checkbox', ['501'], ['501'], ['0'], true],
  ['area_select', [], null, { provinceCode: '', cityCode: '' }, false],
  ['area_any_select', [], null, { provinceCode: '', cityCode: '' }, false],
  ['area_select', [], { provinceCode: '33' }, { provinceCode: '' }, true],
  ['input', [], null, '0', true],
])(
  '%s with the options %j, changed from %j to %j: isFiltered is %s',
  (fieldType, options, viewValue, value, isFiltered) => {
    const load = async () => ({ code: '00000', data: [], total: 0 })
    const { result: view } = runOnPage(() => useConfigurableList({ listId: 1, load, refreshOn: [] }))
    const list = options.map(option => ({ value: option, label: option }))
    const field = { fieldId: 1, fieldName: 'x', fieldLabel: '', fieldType, list }
    emit('onSearchFilter', [{ ...field, value }], [{ ...field, value: viewValue }])
    expect(view.isFiltered).toBe(isFiltered)
  },
)
