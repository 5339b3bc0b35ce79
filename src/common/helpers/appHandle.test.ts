import { afterEach, expect, test, vi } from 'vitest'
import { hostInfo } from '@/host'
import { onEvent, open } from '@/runtime'
import { messageHandle, messageJumpPage } from './appHandle'

vi.mock('@/runtime', async original => ({ ...(await original<object>()), open: vi.fn() }))
afterEach(() => vi.clearAllMocks())

test.each([
  [{ fb: 105, pid: 7 }, '/manageCar/carTransferDetail/carTransferDetail', { id: 7, tabType: 1 }],
  [
    { fb: 209, pid: 1 },
    '/manageWorkOrder/assessPurchasePricingDetail/assessPurchasePricingDetail',
    { id: 1 },
  ],
  [{ fb: 210, pid: 1 }, '/manageWorkOrder/assessDetail/assessDetail', { id: 1 }],
  [
    { fb: 800, pid: 3, isMemberShareTemplate: 0 },
    '/pages/marketTemplate/marketCreativePosterDetail',
    { id: 3 },
  ],
  [{ fb: 800, pid: 3 }, '/pages/marketTemplate/marketCreativePoster', {}],
  [{ fb: 900, pid: 42 }, '/manageCar/carOpportunityDetail/carOpportunityDetail', { userid: 42 }],
])('message %o opens its screen', (message, url, query) => {
  messageJumpPage(message)
  expect(vi.mocked(open).mock.calls).toEqual([[url, query]])
})

test('a code outside the table, or one given as text, opens nothing', () => {
  messageJumpPage({ fb: 112, pid: 1 })
  messageJumpPage({ fb: '100' as unknown as number, pid: 1 })
  expect(open).not.toHaveBeenCalled()
})

test('a push opens its record and refreshes the messages; an unreadable one does neither', () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const refreshed = vi.fn()
  const stop = onEvent('onRefresMessageList', refreshed)
  messageHandle()
  const push = (payload: unknown) =>
    (window as unknown as { hostEvent(name: string, payload: unknown): void }).hostEvent(
      'push_message',
      payload,
    )

  hostInfo.platform = 'android'
  push({ extras: '{"fb":100,"pid":5}' })
  push({ extras: 'nonsense' })
  push({})
  hostInfo.platform = 'ios'
  push({ fb: 100, pid: 6 })
  expect(vi.mocked(open).mock.calls.map(([, query]) => query)).toEqual([{ id: 5 }, { id: 6 }])
  expect(refreshed).toHaveBeenCalledTimes(3)
  stop()
})
