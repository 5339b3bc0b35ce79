import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sendHttpRequest, type HttpRequest } from '@/host/http'
import { secureStorage, storage } from '@/host/storage'
import { queueToast } from '@/runtime'
import { settings } from '@/settings'
import {
  ignorePendingResponses,
  sessionEndedError,
  requestGet,
  requestHooks,
  requestInRegion,
  requestPost,
  tokenKey,
} from './request'

vi.mock('@/host/http', () => ({ sendHttpRequest: vi.fn() }))
vi.mock('@/runtime', async original => ({ ...(await original<object>()), queueToast: vi.fn() }))

const createResponse = (body: unknown, status = 200, headers: Record<string, string> = {}) => ({
  status,
  header: (name: string) => headers[name] ?? null,
  text: typeof body === 'string' ? body : JSON.stringify(body),
})
const respondOnceWith = (body: unknown, status?: number, headers?: Record<string, string>) =>
  vi.mocked(sendHttpRequest).mockResolvedValueOnce(createResponse(body, status, headers))
const getLastRequest = () => vi.mocked(sendHttpRequest).mock.lastCall![0] as HttpRequest
const getLastQuery = () => new URL(getLastRequest().url).search
const successBody = { code: '00000', data: 1 }

beforeEach(() => {
  vi.mocked(sendHttpRequest).mockResolvedValue(createResponse(successBody))
  requestHooks.getRegionId = () => 7
})
afterEach(() => vi.clearAllMocks())

test.each([
  ['adds the region of the current scope', { a: 1 }, '?a=1&regionId=7'],
  [
    'keeps a region that the caller has passed',
    { regionId: 3, regionDisabled: true },
    '?regionId=3&regionDisabled=true',
  ],
  ['adds no region if regionDisabled is set', { regionDisabled: true }, ''],
  ['leaves out the region "null" and the store 0', { regionId: 'null', storeId: 0 }, ''],
  ['encodes values', { k: 'a&b 中', regionDisabled: true }, '?k=a%26b%20%E4%B8%AD'],
  ['joins lists by commas', { ids: [1, 2], regionDisabled: true }, '?ids=1%2C2'],
])('%s', async (_, params, expected) => {
  const requestParams = { ...params, hideLoading: true }
  await requestGet('x/y', requestParams)
  expect(getLastQuery()).toBe(expected)
  // The object must not change, because the caller may send it again.
  expect(requestParams).toEqual({ ...params, hideLoading: true })
})

test('adds no region to absolute URLs and to requests without parameters', async () => {
  await requestGet('x/y')
  expect(getLastQuery()).toBe('')
  await requestPost(`${settings.sassV5}api/X`, { storeId: 0 })
  expect(getLastRequest().body).toBe('{"storeId":0}')
})

test('requestInRegion replaces the region of the current scope, also by all regions', async () => {
  await requestInRegion(9, () => requestGet('x', {}))
  expect(getLastQuery()).toBe('?regionId=9')
  await requestInRegion('', () => requestGet('x', {}))
  expect(getLastQuery()).toBe('')
})

test('sends the token to our own servers only, and the client credential before the user has signed in', async () => {
  await requestGet('x')
  expect(getLastRequest().headers.Authorization).toBe(`Basic ${btoa(settings.clientCredential)}`)
  secureStorage.set(tokenKey, 'T')
  await requestGet('x')
  expect(getLastRequest().headers.Authorization).toBe('T')
  await requestGet('https://elsewhere.example/x')
  expect(getLastRequest().headers.Authorization).toBeUndefined()
})

test.each([
  [{ code: 'A0400', msg: '不行' }, 200, '不行'],
  [{ code: 'A0400', message: '也不行' }, 200, '也不行'],
  ['no json', 200, '数据返回失败'],
  [{ code: '00000' }, 502, '错误码：502'],
  [{ code: 'A0211' }, 200, undefined],
  [{ code: 'A0412' }, 200, undefined],
])('rejects the response %o with status %i and shows the message %s', async (body, status, text) => {
  respondOnceWith(body, status)
  const failure = status < 500 ? body : { code: '' }
  await expect(requestGet('x')).rejects.toEqual(typeof failure === 'string' ? {} : failure)
  expect(vi.mocked(queueToast).mock.calls).toEqual(text ? [[text]] : [])
})

test('a lost connection is told once, unless the call hides it', async () => {
  vi.mocked(sendHttpRequest).mockRejectedValueOnce(new Error('offline'))
  await expect(requestGet('x')).rejects.toThrow('offline')
  vi.mocked(sendHttpRequest).mockRejectedValueOnce(new Error('offline'))
  await expect(requestGet('x', { hideErrorToast: true })).rejects.toThrow()
  expect(vi.mocked(queueToast).mock.calls).toEqual([['网络请求失败！']])
})

test('accepts every code from 0 of the legacy web API, and returns warnings instead of throwing', async () => {
  respondOnceWith({ code: 0, data: 5 })
  expect((await requestPost(`${settings.sassV5}api/X`)).data).toBe(5)
  respondOnceWith({ code: -1, msg: '无' })
  await expect(requestPost(`${settings.sassV5}api/X`)).rejects.toMatchObject({ code: -1 })
  respondOnceWith({ code: 'A0413', data: 1 })
  expect(await requestPost('x')).toEqual({ statusCode: 200, data: { code: 'A0413', data: 1 } })
})

test('reports an expired session once, and only if the request used the current token', async () => {
  requestHooks.onSessionExpired = vi.fn(() => secureStorage.remove(tokenKey))
  secureStorage.set(tokenKey, 'old')
  vi.mocked(sendHttpRequest).mockImplementationOnce(async () => {
    secureStorage.set(tokenKey, 'new')
    return createResponse({ code: 'A0230' })
  })
  await expect(requestGet('x')).rejects.toBeDefined()
  expect(requestHooks.onSessionExpired).not.toHaveBeenCalled()

  vi.mocked(sendHttpRequest).mockResolvedValue(createResponse({ code: 'A0230' }))
  await expect(requestGet('x', { header: { Authorization: 'old' } })).rejects.toBeDefined()
  expect(requestHooks.onSessionExpired).not.toHaveBeenCalled()
  await Promise.allSettled([requestGet('x'), requestGet('y')])
  expect(requestHooks.onSessionExpired).toHaveBeenCalledTimes(1)
  expect(queueToast).not.toHaveBeenCalled()

  // Without a signed-in user, A0230 is an ordinary error: the user must see its message.
  await expect(requestGet('x')).rejects.toBeDefined()
  expect(queueToast).toHaveBeenCalledTimes(1)
})

test('drops the response if the user has signed out in the meantime', async () => {
  vi.mocked(sendHttpRequest).mockImplementationOnce(async () => {
    ignorePendingResponses()
    return createResponse(successBody)
  })
  await expect(requestGet('x')).rejects.toBe(sessionEndedError)
})

test('reports changed permissions once for each new version, but not for the first version', async () => {
  requestHooks.onPermissionsChanged = vi.fn()
  for (const version of ['1', '1', '2', '2']) {
    respondOnceWith(successBody, 200, { 'Perm-Version': version })
    await requestGet('x')
  }
  expect(requestHooks.onPermissionsChanged).toHaveBeenCalledTimes(1)
  expect(storage.get('_qd_perm_version_')).toBe('2')
})
