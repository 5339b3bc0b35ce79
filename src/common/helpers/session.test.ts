import { expect, test, vi } from 'vitest'
import { outdated, requestGet, requestHooks } from '@/common/api/request'
import { http, type HttpRequest } from '@/host/http'
import { secureStorage } from '@/host/storage'
import { relaunch, topPage, type Page } from '@/runtime'
import { useCustomerManageStore, useStore, useUserInfoStore } from '@/store'
import { signInEnded, signOut } from './session'

vi.mock('@/host/http', () => ({ http: vi.fn() }))
vi.mock('@/runtime', async original => ({
  ...(await original<object>()),
  relaunch: vi.fn(),
  topPage: vi.fn(),
}))

test('a sign-out leaves nothing of the user; a refused one leaves everything', async () => {
  const [root, user, searches] = [useStore(), useUserInfoStore(), useCustomerManageStore()]
  user.addToken('T')
  user.addUserInfo({ id: 1 })
  root.mutationsStore({ areaID: 3 })
  root.mutationsAppConfig({ videoSecert: 'hidden' })
  root.mutationAppDownUrl('https://a.cn/p')
  searches.addSearchHistory('carSearchHistory', '宝马')

  const sent: HttpRequest[] = []
  let finish = () => {}
  let code = 'A0400'
  vi.mocked(http).mockImplementation(async request => {
    sent.push(request)
    if (request.url.endsWith('slow')) await new Promise<void>(resolve => (finish = resolve))
    return { status: 200, header: () => null, text: JSON.stringify({ code }) }
  })

  await expect(signOut()).rejects.toMatchObject({ code })
  expect([user.token, searches.carSearchHistory]).toEqual(['T', ['宝马']])

  code = '00000'
  const late = requestGet('slow')
  await signOut()
  finish()
  await expect(late).rejects.toBe(outdated)
  expect([user.token, user.userInfo, root.storeInfo, root.appConfigInfo, searches.carSearchHistory]).toEqual([
    '',
    {},
    {},
    {},
    [],
  ])
  expect([localStorage.length, secureStorage.get('videoSecert')]).toEqual([0, ''])
  expect(root.appDownUrl).toBe('https://a.cn/p')
  expect(relaunch).toHaveBeenCalledWith('/pages/login/login')

  const record = await vi.waitFor(() => sent.find(({ url }) => url.endsWith('userLoginRecord/save'))!)
  await vi.waitFor(() => expect(record.headers.Authorization).toMatch(/^Basic /))
  expect(record.body).toContain('已退出')
})

test.each([
  ['manageCar/carDetail/carDetail', 1],
  ['pages/login/loginForm', 0],
])('without a sign-in, a refused request on %s leads to the sign-in %i times', async (route, times) => {
  vi.mocked(relaunch).mockClear()
  vi.mocked(topPage).mockReturnValue({ route } as Page)
  vi.mocked(http).mockResolvedValue({ status: 200, header: () => null, text: '{"code":"A0230"}' })
  requestHooks.signInEnded = signInEnded
  await expect(requestGet('x')).rejects.toMatchObject({ code: 'A0230' })
  expect(relaunch).toHaveBeenCalledTimes(times)
})
