import { beforeEach, expect, test, vi } from 'vitest'
import { sendHttpRequest } from '@/host/http'
import { getPageStack, relaunchKeepingPushMessage, type Page } from '@/runtime'
import { useBaseConfigInfoStore, useCustomerManageStore, useStore, useUserInfoStore } from '@/store'
import { cacheInit, cacheUserInfo, enterInstitution, signIn } from './cache'

vi.mock('@/host/http', () => ({ sendHttpRequest: vi.fn() }))
vi.mock('@/runtime', async original => ({
  ...(await original<object>()),
  relaunchKeepingPushMessage: vi.fn(),
  getPageStack: vi.fn(() => []),
}))

/** Answers by the end of the path, or functions of the token; what is not named fails quietly. */
let service: Record<string, unknown>
beforeEach(() => {
  vi.clearAllMocks()
  service = { 'users/me': { id: 1, roles: ['ROOT'] } }
  vi.mocked(sendHttpRequest).mockImplementation(async ({ url, headers }) => {
    const path = Object.keys(service).find(end => new URL(url).pathname.endsWith(end))
    const found = path && service[path]
    const data = typeof found === 'function' ? await found(headers.Authorization) : found
    const code = path ? (data?.code ?? '00000') : 'A0211'
    return { status: 200, header: () => null, text: JSON.stringify({ code, data }) }
  })
})
const asked = (end: string) =>
  vi.mocked(sendHttpRequest).mock.calls.filter(([{ url }]) => new URL(url).pathname.endsWith(end))
const region = (value: unknown, ...stores: number[]) => ({
  value,
  label: `区${value}`,
  children: stores.map(store => ({ value: store, label: `店${store}` })),
})

test('nothing is asked without a token', () => {
  cacheInit()
  expect(sendHttpRequest).not.toHaveBeenCalled()
})

test('a user of one store works in it; any other keeps his choice under its present name while it is there', async () => {
  const store = useStore()
  const load = async (...regions: object[]) => {
    service.getManageStoreList = regions
    await cacheUserInfo()
    await vi.waitFor(() => expect(store.areaStoreList.at(-1)).toMatchObject(regions.at(-1)!))
    return Object.values(store.storeInfo)
  }
  expect(await load(region(null, 9), region(1, 5))).toEqual([1, '区1', 5, '店5'])
  expect(store.areaStoreList.map(it => it.value)).toEqual([1])

  store.mutationsStore({ areaID: 1, areaName: '旧名', storeID: 5, storeName: '旧名' })
  expect(await load(region(null), region(1, 4), region(2, 5, 6))).toEqual([2, '区2', 5, '店5'])
  // All stores are asked for, whatever is chosen.
  expect(asked('getManageStoreList').at(-1)![0].url).not.toContain('regionId')
  expect(await load(region(null), region(1, 4), region(3, 6))).toEqual(['', '', '', ''])
})

test('whoever worked elsewhere last is led there, and nothing of the former institution stays or still arrives', async () => {
  const [user, store, searches] = [useUserInfoStore(), useStore(), useCustomerManageStore()]
  let answerLate = (_config: object) => {}
  const late = new Promise(resolve => (answerLate = resolve))
  const scopes: unknown[] = []
  // A service that keeps the old record must not be asked for ever.
  service['users/me'] = (token: string) => {
    scopes.push([token, store.storeInfo.areaID, user.userInfo.id, store.appConfigInfo.groupId])
    return { id: token === 'first' ? 1 : 2, tenantId: 1, currSwitchTenantId: '2' }
  }
  service.generateBySwitchTenant = () => {
    store.mutationsStore({ areaID: 3, storeID: 101 })
    store.mutationsAppConfig({ groupId: 1 })
    searches.addSearchHistory('carSearchHistory', '宝马')
    return { token: 'second' }
  }
  service['configBusiness/getConfig'] = (token: string) => (token === 'first' ? late : { groupId: 2 })
  await signIn('first')
  await vi.waitFor(() => expect([user.userInfo.id, store.appConfigInfo.groupId]).toEqual([2, 2]))
  answerLate({ groupId: 1 })
  await new Promise(resolve => setTimeout(resolve))
  expect([user.token, store.appConfigInfo.groupId]).toEqual(['second', 2])
  expect(asked('generateBySwitchTenant')).toHaveLength(1)
  expect(scopes).toEqual([
    ['first', '', undefined, undefined],
    ['second', '', undefined, undefined],
  ])
  expect(searches.carSearchHistory).toEqual(['宝马'])
  expect(relaunchKeepingPushMessage).toHaveBeenCalledTimes(2)

  // Changed elsewhere while he works here: a form that is open must not end up in the other one.
  service['users/me'] = { id: 2, tenantId: 2, currSwitchTenantId: 1, nickname: '林晓' }
  await cacheUserInfo()
  expect([user.token, user.userInfo.nickname]).toEqual(['second', '林晓'])
})

test.each([
  ['refuses him', undefined],
  ['gives no token', {}],
  ['would cost him an open form', { token: 'second' }],
])('an institution that %s leaves the user where he is', async (_, answer) => {
  const form = { route: 'manageCustomer/customerAdd/customerAdd', openerChain: [{}] } as object as Page
  if (answer && 'token' in answer) vi.mocked(getPageStack).mockReturnValueOnce([form])
  const user = useUserInfoStore()
  service['users/me'] = { id: 1, tenantId: 1, currSwitchTenantId: 2 }
  if (answer) service.generateBySwitchTenant = answer
  await signIn('T')
  await vi.waitFor(() => expect(user.userInfo.id).toBe(1))
  expect([user.token, asked('generateBySwitchTenant').length]).toEqual(['T', 1])
})

test('a user whose record or institution got lost on the way is asked for again', async () => {
  vi.useFakeTimers()
  const user = useUserInfoStore()
  const switching = { id: 1, tenantId: 1, currSwitchTenantId: 2 }
  const answers = ['<html>', null, switching, switching, { id: 1, nickname: '陈立' }]
  service['users/me'] = () => answers.shift()
  service.generateBySwitchTenant = () =>
    answers.length > 1 ? Promise.reject(new Error('offline')) : { token: 'second' }
  void signIn('T')
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()
  expect([user.userInfo.nickname, user.token, answers]).toEqual(['陈立', 'second', []])
})

test('a faulty service is asked once more for the institution, but keeps nobody out', async () => {
  vi.useFakeTimers()
  const user = useUserInfoStore()
  service['users/me'] = { id: 1, tenantId: 1, currSwitchTenantId: 2 }
  service.generateBySwitchTenant = { code: 'B0001' }
  void signIn('T')
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()
  expect([user.userInfo.id, asked('generateBySwitchTenant').length]).toEqual([1, 2])
})

test('home shows the first permitted tools, or the saved ones in their order, and none before it is known which', async () => {
  const config = useBaseConfigInfoStore()
  const titles = () => config.homeTool.map(tool => tool.title)
  let answerMenu = (_menu: object | null) => {}
  service.getIndexMenuSet = () => new Promise(resolve => (answerMenu = resolve))
  service['users/me'] = { id: 1, roles: [], perms: ['customer:manage', 'finance_product:manage'] }
  await cacheUserInfo()
  expect(config.manageTool.map(group => group.title)).toEqual(['客户管理', '营销管理', '其他'])
  expect(config.menu).toBeUndefined()
  await vi.waitFor(() => expect(asked('getIndexMenuSet')).toHaveLength(1))
  answerMenu(null)
  await vi.waitFor(() => expect(titles()).toEqual(['客户管理', '抖音号微店', '快手微店', '视频号微店']))

  const codes = ['manageGJLink', 'manageCar', 'manageCustomer', '1', null]
  await cacheUserInfo()
  expect(titles()).toHaveLength(4)
  await vi.waitFor(() => expect(asked('getIndexMenuSet')).toHaveLength(2))
  answerMenu({ isSetMenu: true, menuList: codes.map(menuCode => ({ menuCode })) })
  await vi.waitFor(() => expect(titles()).toEqual(['估价助手', '客户管理', '维保查询', '金融方案']))
})

test('a refused menu leaves the first tools', async () => {
  const config = useBaseConfigInfoStore()
  await cacheUserInfo()
  await vi.waitFor(() => expect(config.homeTool).toHaveLength(4))
})

test('whoever signs in finds nothing of anybody else', async () => {
  const [user, searches] = [useUserInfoStore(), useCustomerManageStore()]
  user.addUserInfo({ id: 1 })
  searches.addSearchHistory('carSearchHistory', '宝马')
  await signIn('T')
  expect([user.token, user.userInfo, searches.carSearchHistory]).toEqual(['T', {}, []])
})

test('a sign-in goes home once, also when the service leads on before', async () => {
  service['users/me'] = (token: string) => ({ id: 1, tenantId: 1, currSwitchTenantId: token === 'T' ? 2 : 1 })
  service.generateBySwitchTenant = { token: 'second' }
  await signIn('T', 50)
  expect(relaunchKeepingPushMessage).toHaveBeenCalledTimes(1)
  await enterInstitution('third', 10)
  expect(relaunchKeepingPushMessage).toHaveBeenCalledTimes(2)
})
