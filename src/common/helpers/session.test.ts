import { expect, test, vi } from 'vitest'
import { outdated, requestGet } from '@/common/api/request'
import { http, type HttpRequest } from '@/host/http'
import { secureStorage } from '@/host/storage'
import { relaunch } from '@/runtime'
import { useCustomerManageStore, useStore, useUserInfoStore } from '@/store'
import { signOut } from './session'

vi.mock('@/host/http', () => ({ http: vi.fn() }))
vi.mock('@/runtime', async original => ({ ...(await original<object>()), relaunch: vi.fn() }))

test('a sign-out leaves nothing of the user; a refused one leaves everything', async () => {
  const [root, user, searches] = [useStore(), useUserInfoStore(), useCustomerManageStore()]
  user.addToken('T')
  user.addUserInfo({ id: 1 })
  root.mutationsStore({ areaID: 3 })
  root.mutationsAppConfig({ videoSecert: 'hidden' })
  root.mutationAppDownUrl('https://a.cn/p')
  searches.addCarSearchHistory('宝马')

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
