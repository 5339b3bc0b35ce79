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
  requestPost,
  tokenKey,
} from './request'

vi.mock('@/host/http', () => ({ sendHttpRequest: vi.fn() }))
vi.mock('@/runtime', async original => ({ ...(await original<object>()), queueToast: vi.fn() }))

const answer = (body: unknown, status = 200, headers: Record<string, string> = {}) => ({
  status,
  header: (name: string) => headers[name] ?? null,
  text: typeof body === 'string' ? body : JSON.stringify(body),
})
const answers = (body: unknown, status?: number, headers?: Record<string, string>) =>
  vi.mocked(sendHttpRequest).mockResolvedValueOnce(answer(body, status, headers))
const sent = () => vi.mocked(sendHttpRequest).mock.lastCall![0] as HttpRequest
const query = () => new URL(sent().url).search
const ok = { code: '00000', data: 1 }

beforeEach(() => {
  vi.mocked(sendHttpRequest).mockResolvedValue(answer(ok))
  requestHooks.getRegionId = () => 7
})
afterEach(() => vi.clearAllMocks())

test.each([
  ['the scope’s region is added', { a: 1 }, '?a=1&regionId=7'],
  ['an own region stays', { regionId: 3, regionDisabled: true }, '?regionId=3&regionDisabled=true'],
  ['none when told so', { regionDisabled: true }, ''],
  ['the text "null" is no region, 0 no store', { regionId: 'null', storeId: 0 }, ''],
  ['values are encoded', { k: 'a&b 中', regionDisabled: true }, '?k=a%26b%20%E4%B8%AD'],
  ['lists are joined', { ids: [1, 2], regionDisabled: true }, '?ids=1%2C2'],
])('%s', async (_, params, expected) => {
  const given = { ...params, hideLoading: true }
  await requestGet('x/y', given)
  expect(query()).toBe(expected)
  // The caller may send the same object again.
  expect(given).toEqual({ ...params, hideLoading: true })
})

test('absolute addresses and calls without parameters carry no region', async () => {
  await requestGet('x/y')
  expect(query()).toBe('')
  await requestPost(`${settings.sassV5}api/X`, { storeId: 0 })
  expect(sent().body).toBe('{"storeId":0}')
})

test('the token goes to the service alone; before the sign-in the client names itself', async () => {
  await requestGet('x')
  expect(sent().headers.Authorization).toBe(`Basic ${btoa(settings.clientCredential)}`)
  secureStorage.set(tokenKey, 'T')
  await requestGet('x')
  expect(sent().headers.Authorization).toBe('T')
  await requestGet('https://elsewhere.example/x')
  expect(sent().headers.Authorization).toBeUndefined()
})

test.each([
  [{ code: 'A0400', msg: '不行' }, 200, '不行'],
  [{ code: 'A0400', message: '也不行' }, 200, '也不行'],
  ['no json', 200, '数据返回失败'],
  [{ code: '00000' }, 502, '错误码：502'],
  [{ code: 'A0211' }, 200, undefined],
  [{ code: 'A0412' }, 200, undefined],
])('%o with status %i is refused with the toastNext %s', async (body, status, text) => {
  answers(body, status)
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

test('the legacy service succeeds with any count, a price question arrives whole', async () => {
  answers({ code: 0, data: 5 })
  expect((await requestPost(`${settings.sassV5}api/X`)).data).toBe(5)
  answers({ code: -1, msg: '无' })
  await expect(requestPost(`${settings.sassV5}api/X`)).rejects.toMatchObject({ code: -1 })
  answers({ code: 'A0413', data: 1 })
  expect(await requestPost('x')).toEqual({ statusCode: 200, data: { code: 'A0413', data: 1 } })
})

test('only the sign-in that is still in use can end', async () => {
  requestHooks.onSessionExpired = vi.fn(() => secureStorage.remove(tokenKey))
  secureStorage.set(tokenKey, 'old')
  vi.mocked(sendHttpRequest).mockImplementationOnce(async () => {
    secureStorage.set(tokenKey, 'new')
    return answer({ code: 'A0230' })
  })
  await expect(requestGet('x')).rejects.toBeDefined()
  expect(requestHooks.onSessionExpired).not.toHaveBeenCalled()

  vi.mocked(sendHttpRequest).mockResolvedValue(answer({ code: 'A0230' }))
  await expect(requestGet('x', { header: { Authorization: 'old' } })).rejects.toBeDefined()
  expect(requestHooks.onSessionExpired).not.toHaveBeenCalled()
  await Promise.allSettled([requestGet('x'), requestGet('y')])
  expect(requestHooks.onSessionExpired).toHaveBeenCalledTimes(1)
  expect(queueToast).not.toHaveBeenCalled()

  // Nobody has signed in: the user hears why the sign-in was refused.
  await expect(requestGet('x')).rejects.toBeDefined()
  expect(queueToast).toHaveBeenCalledTimes(1)
})

test('an answer for a user who has signed out is dropped', async () => {
  vi.mocked(sendHttpRequest).mockImplementationOnce(async () => {
    ignorePendingResponses()
    return answer(ok)
  })
  await expect(requestGet('x')).rejects.toBe(sessionEndedError)
})

test('a new permission version reloads the rights once; the first is only kept', async () => {
  requestHooks.onPermissionsChanged = vi.fn()
  for (const version of ['1', '1', '2', '2']) {
    answers(ok, 200, { 'Perm-Version': version })
    await requestGet('x')
  }
  expect(requestHooks.onPermissionsChanged).toHaveBeenCalledTimes(1)
  expect(storage.get('_qd_perm_version_')).toBe('2')
})
