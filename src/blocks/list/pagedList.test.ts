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
  vi.useFakeTimers()
  requestHooks.getRegionId = () => useStore().scope.regionId
})
afterEach(() => void vi.useRealTimers())

const settled = () => vi.advanceTimersByTimeAsync(200)
const answers = (data: object[], total: number) =>
  vi.mocked(sendHttpRequest).mockResolvedValueOnce({
    status: 200,
    header: () => null,
    text: JSON.stringify({ code: '00000', data, total }),
  })

test('all pages of a query are of one region; a row that moved on to the next one stands once', async () => {
  const store = useStore()
  store.mutationsStore({ areaID: 3 })
  answers([{ id: 1 }, { id: 2 }, {}], 7)
  const { result: list } = runOnPage(() =>
    usePagedList({ load: createPageLoader(getLogsList, { purchaseLeadId: 5 }) }),
  )
  await settled()
  store.mutationsStore({})

  answers([{ id: '2' }, {}, { id: 3 }], 8)
  void list.loadMore()
  await settled()
  expect(list.rows).toEqual([{ id: 1 }, { id: 2 }, {}, {}, { id: 3 }])
  answers([{ id: 3 }], 8)
  void list.loadMore()
  await settled()
  expect(list.loadStatus).toBe('more')
  answers([], 8)
  void list.loadMore()
  await settled()
  expect(list.loadStatus).toBe('noMore')
  const regions = vi.mocked(sendHttpRequest).mock.calls.map(([{ url }]) => /regionId=(\d+)/.exec(url)?.[1])
  expect(regions).toEqual(['3', '3', '3', '3'])
})

test.each([
  ['a row was added at the top', [5, 6], ['abc', 'cde']],
  ['the service repeats its last page beyond the end', [5, 5, 5], ['abc', 'd', 'd']],
])('a list ends once all rows have come, also when %s', async (_, totals, pages) => {
  const { result: list } = runOnPage(() =>
    usePagedList({
      load: async at => ({ rows: [...pages[at - 1]!].map(id => ({ id })), total: totals[at - 1]! }),
    }),
  )
  await settled()
  for (const at of pages.keys()) {
    expect(list.loadStatus).toBe(at < pages.length - 1 ? 'more' : 'noMore')
    void list.loadMore()
    await settled()
  }
})

test('fields of a view that come a second time leave what the user has sorted by since', async () => {
  const late: ((answer: never) => void)[] = []
  vi.mocked(getFields).mockImplementation(() => new Promise(resolve => late.push(resolve)))
  vi.mocked(getConfigSiblingList).mockResolvedValue({ code: '00000', data: [] })
  const load = vi.fn(async (_: object) => ({ code: '00000', data: [], total: 0 }))
  const { result: view } = runOnPage(() => useConfigurableList({ listId: 1, load, refreshOn: [] }))
  void view.list.reload()
  const fields = { code: '00000', data: { filterFields: [], sortFields: [{ id: 1 }, { id: 2 }] } } as never
  late[0]!(fields)
  await settled()
  view.sortBy(view.sortFields[1]!)
  late[1]!(fields)
  await settled()
  expect(view.sort).toEqual({ id: 2 })
})

test.each<[FilterField['fieldType'], string[], unknown, unknown, boolean]>([
  ['checkbox', ['501'], null, ['0'], false],
  ['checkbox', ['0', '501'], null, ['0'], true],
  ['checkbox', ['501'], ['501'], ['0'], true],
  ['area_select', [], null, { provinceCode: '', cityCode: '' }, false],
  ['area_any_select', [], null, { provinceCode: '', cityCode: '' }, false],
  ['area_select', [], { provinceCode: '33' }, { provinceCode: '' }, true],
  ['input', [], null, '0', true],
])('%s, offered %j: from %j to %j it is filtered: %s', (fieldType, offered, own, value, isFiltered) => {
  const load = async () => ({ code: '00000', data: [], total: 0 })
  const { result: view } = runOnPage(() => useConfigurableList({ listId: 1, load, refreshOn: [] }))
  const list = offered.map(value => ({ value, label: value }))
  const field = { fieldId: 1, fieldName: 'x', fieldLabel: '', fieldType, list }
  emit('onSearchFilter', [{ ...field, value }], [{ ...field, value: own }])
  expect(view.isFiltered).toBe(isFiltered)
})
