import { beforeEach, expect, test, vi } from 'vitest'
import { http } from '@/host/http'
import { storage } from '@/host/storage'
import { useBaseConfigInfoStore, useCustomerManageStore, useStore, useUserInfoStore } from '@/store'
import { cacheInit, cacheUserInfo } from './cache'

vi.mock('@/host/http', () => ({ http: vi.fn() }))

/** Answers by the end of the path; what is not named fails quietly. */
let service: Record<string, unknown>
beforeEach(() => {
  vi.clearAllMocks()
  service = { 'users/me': { id: 1, roles: ['ROOT'] } }
  vi.mocked(http).mockImplementation(async ({ url }) => {
    const path = Object.keys(service).find(end => new URL(url).pathname.endsWith(end))
    const found = path && service[path]
    const data = typeof found === 'function' ? found() : found
    return { status: 200, header: () => null, text: JSON.stringify({ code: path ? '00000' : 'A0211', data }) }
  })
})
const asked = (end: string) =>
  vi.mocked(http).mock.calls.filter(([{ url }]) => new URL(url).pathname.endsWith(end))
const region = (value: unknown, ...stores: number[]) => ({
  value,
  label: `区${value}`,
  children: stores.map(store => ({ value: store, label: `店${store}` })),
})

test('nothing is asked without a token', () => {
  cacheInit()
  expect(http).not.toHaveBeenCalled()
})

test('a user of one store works in it, any other everywhere', async () => {
  const store = useStore()
  service.getManageStoreList = [region(null, 9), region(1, 5)]
  await cacheUserInfo()
  await vi.waitFor(() => expect(store.storeInfo.storeID).toBe(5))
  expect(store.areaStoreList.map(it => it.value)).toEqual([1])

  service.getManageStoreList = [region(null), region(1, 5), region(2, 6)]
  await cacheUserInfo()
  await vi.waitFor(() => expect(store.areaStoreList).toHaveLength(3))
  expect(store.storeInfo).toEqual({ areaID: '', areaName: '', storeID: '', storeName: '' })
})

test('an institution switch takes the new token first, and once', async () => {
  const user = useUserInfoStore()
  service['users/me'] = { id: 1, tenantId: 1, currSwitchTenantId: '2' }
  service.generateBySwitchTenant = { token: 'second' }
  await cacheUserInfo()
  await vi.waitFor(() => expect(user.userInfo.currSwitchTenantId).toBe('2'))
  expect(user.token).toBe('second')
  expect(asked('users/me')).toHaveLength(2)
  expect(asked('generateBySwitchTenant')).toHaveLength(1)
})

test('the home screen shows the first permitted tools, or the saved ones in their order', async () => {
  const config = useBaseConfigInfoStore()
  const titles = () => config.homeTool.map(tool => tool.title)
  service['users/me'] = { id: 1, roles: [], perms: ['customer:manage', 'clew:manage'] }
  await cacheUserInfo()
  expect(titles()).toEqual(['客户管理', '线索管理', '抖音号微店', '快手微店'])
  expect(config.manageTool.map(group => group.title)).toEqual(['客户管理', '营销管理', '其他'])

  const codes = ['manageGJLink', 'manageCar', 'manageClue', 1]
  service.getIndexMenuSet = { isSetMenu: true, menuList: codes.map(menuCode => ({ menuCode })) }
  await cacheUserInfo()
  await vi.waitFor(() => expect(titles()).toEqual(['估价助手', '线索管理', '维保查询']))
})

test('another user finds nothing of the former one', async () => {
  const user = useUserInfoStore()
  const searches = useCustomerManageStore()
  await cacheUserInfo()
  user.addToken('T')
  searches.addCarSearchHistory('宝马')
  await cacheUserInfo()
  expect(searches.carSearchHistory).toEqual(['宝马'])

  service['users/me'] = { id: 2 }
  await cacheUserInfo()
  expect(searches.carSearchHistory).toEqual([])
  expect(storage.get('_car_search_history_')).toBeUndefined()
  expect([user.userInfo.id, user.token]).toEqual([2, 'T'])
})
