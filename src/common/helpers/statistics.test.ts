import { beforeEach, expect, test, vi } from 'vitest'
import { sendHttpRequest } from '@/host/http'
import { storage } from '@/host/storage'
import { getPageStack, type Page } from '@/runtime'
import { useUserInfoStore } from '@/store'
import { getSystemIp } from './networkInfo'
import { clickReport, pageStayMixin, updateWatch } from './statistics'

vi.mock('@/host/http', () => ({ sendHttpRequest: vi.fn() }))
vi.mock('@/runtime', async original => ({ ...(await original<object>()), getPageStack: vi.fn() }))

const [home, cars] = ['home', 'cars'].map(route => ({ route, barTitle: route }) as Page) as [Page, Page]
const showPage = (...stack: Page[]) => {
  vi.mocked(getPageStack).mockReturnValue(stack)
  pageStayMixin(stack.at(-1)!, 'show')
}

let ipResponse: object
beforeEach(() => {
  vi.clearAllMocks()
  ipResponse = { ret: 'ok', ip: '1.2.3.4', data: ['中国', '浙江', '', '西湖'] }
  vi.mocked(sendHttpRequest).mockImplementation(async ({ url }) => ({
    status: 200,
    header: () => null,
    text: JSON.stringify(url.includes('/ip/') ? ipResponse : { code: '00000' }),
  }))
})

test('page views and listed taps are uploaded in one request', async () => {
  vi.useFakeTimers({ now: 1000 })
  showPage(home)
  vi.setSystemTime(3000)
  pageStayMixin(home, 'hide')
  showPage(home, cars)
  clickReport({ page: '车辆管理模块', eventName: '销售待过户' })
  clickReport({ page: '工具', eventName: '估价助手' })
  vi.setSystemTime(9000)
  // The page was already hidden when it was closed, so its page view has ended before.
  pageStayMixin(home, 'unload')
  vi.useRealTimers()

  await updateWatch()
  expect(sendHttpRequest).not.toHaveBeenCalled()
  useUserInfoStore().addUserInfo({ id: 1 })
  await updateWatch()
  await updateWatch()
  const uploads = vi.mocked(sendHttpRequest).mock.calls.filter(([{ method }]) => method === 'POST')
  expect(uploads).toHaveLength(1)
  const { eventList, city } = JSON.parse(uploads[0]![0].body as string)
  expect(city).toBe('浙江 西湖')
  expect(eventList).toMatchObject([
    { pagePath: 'home', startTime: '1970-01-01T00:00:01.000Z', stayTime: 2000, referrer: '' },
    { pagePath: 'cars', endTime: '', stayTime: '', referrer: 'home' },
    { pagePath: 'cars', eventType: 2, eventName: '车辆管理模块-点击销售过户' },
  ])
})

test('damaged records in the storage are dropped', async () => {
  storage.set('_qd_statistics_route_', { damaged: true })
  showPage(home)
  pageStayMixin(home, 'hide')
  expect(storage.get('_qd_statistics_route_')).toMatchObject([{ pagePath: 'home' }])
})

test('getSystemIp caches the location and repeats a failed request', async () => {
  vi.mocked(sendHttpRequest).mockRejectedValueOnce(new Error('offline'))
  await expect(getSystemIp()).rejects.toThrow()
  ipResponse = { ret: 'err' }
  const [first, second] = await Promise.all([getSystemIp(), getSystemIp()])
  expect([first.cip, second, await getSystemIp()]).toEqual(['', first, first])
  expect(sendHttpRequest).toHaveBeenCalledTimes(2)
})
