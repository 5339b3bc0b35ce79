/*
 * Checks which screens and dialogs push messages and the one-key sign-in lead to. The tests play
 * the native app through `window.hostEvent` and `hostResults`, and read the outcome from the
 * recorded `openScreen` and `modal` calls. Only the Android and iPhone test calls
 * `messageHandle()`. Its listeners stay registered, and the test of double delivery depends on
 * them, so the order of the tests matters. Remembered messages outlive a test too, so that test
 * uses a new `pid`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { hostInfo } from '@/host'
import { routes } from '@/routes'
import { modal, onEvent, openScreen } from '@/runtime'
import { useMessageInfoStore } from '@/store'
import { messageHandle, messageJumpPage, oneKeyLogin, type PushMessage } from './appHandle'

// The rest of the runtime stays real, so `emit` still reaches `onEvent` listeners. `modal` answers
// true, as if the user had tapped 去查看.
vi.mock('@/runtime', async original => ({
  ...(await original<object>()),
  openScreen: vi.fn(),
  modal: vi.fn(async () => true),
}))
beforeEach(() => vi.clearAllMocks())

const openedScreens = () => vi.mocked(openScreen).mock.calls
const browser = window as unknown as {
  hostEvent(name: string, payload: unknown): void
  hostResults: Record<string, unknown>
}

const posterUrl = '/pages/marketTemplate/marketCreativePoster'
// `isMemberShareTemplate: 0` opens one poster, because only null and undefined count as missing.
test.each<[PushMessage, ...unknown[]]>([
  [{ fb: 105, pid: 7 }, '/manageCar/carTransferDetail/carTransferDetail', { id: 7, tabType: 1 }],
  [{ fb: 210, pid: 1 }, '/manageWorkOrder/assessDetail/assessDetail', { id: 1 }],
  [{ fb: 800, pid: 3, isMemberShareTemplate: 0 }, `${posterUrl}Detail`, { id: 3 }],
  [{ fb: 800, pid: 3, isMemberShareTemplate: null }, posterUrl, {}],
  [{ fb: 900, pid: 42 }, '/manageCar/carOpportunityDetail/carOpportunityDetail', { userid: 42 }],
])('message %o opens the screen for its code', (message, ...call) => {
  messageJumpPage(message)
  // null: no opener, so what the user picks there isn't sent to the screen below.
  expect(openedScreens()).toEqual([[...call, null]])
})

test('every message code opens a screen that exists', () => {
  for (let fb = 0; fb < 1000; fb++) messageJumpPage({ fb, pid: 1 })
  const paths = routes.map(({ path }) => path)
  // Without this minimum, the next check would also pass if no screen opened at all.
  expect(openedScreens().length).toBeGreaterThan(50)
  expect(openedScreens().filter(([url]) => !paths.includes(url))).toEqual([])
})

test('a message with an unknown code, or with a text as code, opens nothing', () => {
  messageJumpPage({ fb: 112, pid: 1 })
  // `codes.includes` compares strictly, so '100' doesn't match 100.
  messageJumpPage({ fb: '100' as unknown as number, pid: 1 })
  expect(openScreen).not.toHaveBeenCalled()
})

test('push messages of Android and iPhone open their record and refresh the message list', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const refreshed = vi.fn()
  const stop = onEvent('onRefresMessageList', refreshed)
  const ids = () => openedScreens().map(([, query]) => query?.id)
  messageHandle()

  hostInfo.platform = 'android'
  browser.hostEvent('push_message', { extras: '{"fb":100,"pid":1}' })
  browser.hostEvent('push_message', { extras: 'nonsense' })
  browser.hostEvent('push_message', {})
  // Broken JSON throws before `emit`. A push without `extras` opens nothing but still refreshes,
  // so 2 of the 3 pushes count.
  expect(refreshed).toHaveBeenCalledTimes(2)
  browser.hostEvent('push_message_arrived', { title: '新消息', extras: '{"fb":100,"pid":2}' })
  expect(modal).toHaveBeenCalledWith(expect.objectContaining({ title: '新消息' }))
  await vi.waitFor(() => expect(ids()).toEqual([1, 2]))

  hostInfo.platform = 'ios'
  browser.hostEvent('push_message', { fb: 100, pid: 3 })
  browser.hostEvent('push_message_sys_channel', { extras: '{"fb":100,"pid":4}' })
  useMessageInfoStore().isAppShow = false
  browser.hostEvent('push_message_arrived', { fb: 100, pid: 5 })
  expect(modal).toHaveBeenCalledTimes(1)
  expect(ids()).toEqual([1, 2, 3, 4])
  // 2 from before, 1 for the Android dialog and 3 on the iPhone, where the last push refreshes
  // without a dialog.
  expect(refreshed).toHaveBeenCalledTimes(6)
  stop()
})

test('a message that is delivered twice within 3 seconds opens its record only once', () => {
  // Must come before the first push, so that the timer that forgets a message is a fake one too.
  vi.useFakeTimers()
  hostInfo.platform = 'ios'
  const tapNotification = () => {
    // Both deliveries share the key [100, 6, 1], whatever their other fields are.
    browser.hostEvent('push_message', { fb: 100, pid: 6, id: 1, aps: { alert: '已入库' } })
    browser.hostEvent('push_message_sys_channel', { extras: '{"fb":100,"pid":6,"id":1}' })
  }
  tapNotification()
  expect(openedScreens()).toHaveLength(1)
  useMessageInfoStore().isAppShow = true
  const receiveMessage = () =>
    browser.hostEvent('push_message_arrived', { fb: 100, pid: 6, aps: { alert: '已入库' } })
  receiveMessage()
  receiveMessage()
  expect(modal).toHaveBeenCalledTimes(1)
  expect(modal).toHaveBeenCalledWith(expect.objectContaining({ content: '已入库' }))
  vi.advanceTimersByTime(3000)
  tapNotification()
  // The confirmed dialog adds no screen here: `offerMessage` continues only after this synchronous
  // test has ended.
  expect(openedScreens()).toHaveLength(2)
  vi.useRealTimers()
})

test.each([
  [{ action: 1, errorMsg: '请打开移动网络' }, { action: 1, errorMsg: '请打开移动网络' }, 0],
  [{ action: 2, errorMsg: '用户取消' }, { action: 2 }, 0],
  [{ action: 3 }, { action: 3 }, 1],
])('oneKeyLogin: the native app returns %o', async (hostResult, expected, registrations) => {
  browser.hostResults.toOneKeyLogin = hostResult
  expect(await oneKeyLogin(1)).toEqual(expected)
  expect(openedScreens()).toHaveLength(registrations)
})
