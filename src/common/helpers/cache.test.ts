import { beforeEach, expect, test, vi } from 'vitest'
import { http } from '@/host/http'
import { storage } from '@/host/storage'
import {
  useBaseConfigInfoStore,
  useCommonStore,
  useCustomerManageStore,
  useStore,
  useUserInfoStore,
} from '@/store'
import { cacheInit, cacheUserInfo } from './cache'

vi.mock('@/host/http', () => ({ http: vi.fn() }))

/** Answers by the end of the path, or functions of the token; what is not named fails quietly. */
let service: Record<string, unknown>
beforeEach(() => {
  vi.clearAllMocks()
  service = { 'users/me': { id: 1, roles: ['ROOT'] } }
  vi.mocked(http).mockImplementation(async ({ url, headers }) => {
    const path = Object.keys(service).find(end => new URL(url).pathname.endsWith(end))
    const found = path && service[path]
    const data = typeof found === 'function' ? await found(headers.Authorization) : found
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

test('an institution switch loads everything anew, once, and drops what the former one still answers', async () => {
  const [user, store] = [useUserInfoStore(), useStore()]
  let answerLate = (_config: object) => {}
  const late = new Promise(resolve => (answerLate = resolve))
  // A service that keeps the old record must not be asked for ever.
  const scopes: unknown[] = []
  service['users/me'] = (token: string) => {
    scopes.push([token, store.storeInfo.areaID, user.userInfo.merchantId])
    return { id: 1, tenantId: 1, currSwitchTenantId: '2' }
  }
  service.generateBySwitchTenant = { token: 'second' }
  service['configBusiness/getConfig'] = (token: string) => (token === 'first' ? late : { groupId: 2 })
  user.addToken('first')
  user.addUserInfo({ id: 1, merchantId: 5 })
  store.mutationsStore({ areaID: 3, storeID: 101 })
  cacheInit()
  await vi.waitFor(() => expect([user.userInfo.id, store.appConfigInfo.groupId]).toEqual([1, 2]))
  answerLate({ groupId: 1 })
  await new Promise(resolve => setTimeout(resolve))
  expect([user.token, store.appConfigInfo.groupId]).toEqual(['second', 2])
  expect(asked('generateBySwitchTenant')).toHaveLength(1)
  expect(scopes).toEqual([
    ['first', 3, 5],
    // A recharge would go to the former institution.
    ['second', '', undefined],
  ])
})

test('the home screen shows the first permitted tools, or the saved ones in their order', async () => {
  const config = useBaseConfigInfoStore()
  const titles = () => config.homeTool.map(tool => tool.title)
  service['users/me'] = { id: 1, roles: [], perms: ['customer:manage', 'finance_product:manage'] }
  await cacheUserInfo()
  expect(titles()).toEqual(['客户管理', '抖音号微店', '快手微店', '视频号微店'])
  expect(config.manageTool.map(group => group.title)).toEqual(['客户管理', '营销管理', '其他'])

  const codes = ['manageGJLink', 'manageCar', 'manageCustomer', '1', null]
  service.getIndexMenuSet = { isSetMenu: true, menuList: codes.map(menuCode => ({ menuCode })) }
  await cacheUserInfo()
  await vi.waitFor(() => expect(titles()).toEqual(['估价助手', '客户管理', '维保查询', '金融方案']))
})

test('another user finds nothing of the former one, and all lists', async () => {
  const [user, common, searches] = [useUserInfoStore(), useCommonStore(), useCustomerManageStore()]
  user.addToken('T')
  await cacheUserInfo()
  searches.addSearchHistory('carSearchHistory', '宝马')
  await cacheUserInfo()
  expect(searches.carSearchHistory).toEqual(['宝马'])

  // The dictionaries come before it is known who signed in.
  service.getByGroupCode = [{ groupCode: 'YS', code: 1, name: '白色' }, { groupCode: 'none' }]
  service['users/me'] = () =>
    vi.waitFor(() => expect(common.colorList).toHaveLength(1)).then(() => ({ id: 2 }))
  cacheInit()
  await vi.waitFor(() => expect(user.userInfo.id).toBe(2))
  await vi.waitFor(() => expect(common.colorList).toHaveLength(1))
  expect([user.token, searches.carSearchHistory, storage.get('_car_search_history_')]).toEqual([
    'T',
    [],
    undefined,
  ])
})

test('a user whose record or institution did not come is asked for again, and nothing is lost meanwhile', async () => {
  vi.useFakeTimers()
  const [user, searches] = [useUserInfoStore(), useCustomerManageStore()]
  user.addToken('T')
  user.addUserInfo({ id: 1 })
  searches.addSearchHistory('carSearchHistory', '宝马')
  const switching = { id: 1, tenantId: 1, currSwitchTenantId: 2 }
  const answers = ['<html>', null, switching, switching, { id: 1, nickname: '陈立' }]
  service['users/me'] = () => answers.shift()
  service.generateBySwitchTenant = () =>
    answers.length > 1 ? Promise.reject(new Error('offline')) : { token: 'second' }
  void cacheUserInfo()
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()
  expect([user.userInfo.nickname, user.token, answers]).toEqual(['陈立', 'second', []])
  expect(searches.carSearchHistory).toEqual(['宝马'])
})
