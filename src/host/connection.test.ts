import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { reportResponse, reportNoResponse, onReconnect } from './connection'
import './failedImages'
import { retryWithTimeout } from './retry'

/** Replaces `fetch`, by which the probes are sent. */
const sendProbe = vi.fn()
const onReconnected = vi.fn()
let removeListener: () => void
beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', sendProbe.mockRejectedValue(new Error('offline')))
  removeListener = onReconnect(onReconnected)
})
afterEach(async () => {
  sendProbe.mockResolvedValue({})
  await vi.advanceTimersByTimeAsync(60_000)
  removeListener()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})
const passTime = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

test('probes with growing delays detect that the server can be reached again, which is reported once', async () => {
  await passTime(600)
  reportNoResponse(performance.now())
  reportNoResponse(performance.now())
  await passTime(3 + 6 + 12)
  expect(sendProbe).toHaveBeenCalledTimes(3)
  // The response to a request that was sent before the failure doesn't prove that the server can be reached now.
  reportResponse(performance.now() - 60_000)
  expect(onReconnected).not.toHaveBeenCalled()
  sendProbe.mockResolvedValue({})
  await passTime(24)
  reportResponse(performance.now())
  await passTime(600)
  expect([sendProbe, onReconnected].map(it => it.mock.calls.length)).toEqual([4, 1])
})

test('after a connection loss has ended, the next one begins with the shortest delay', async () => {
  await passTime(600)
  reportNoResponse(performance.now())
  await passTime(3 + 6)
  sendProbe.mockResolvedValue({})
  await passTime(12)
  const resumedAt = performance.now()
  await passTime(20)
  reportNoResponse(resumedAt)
  await passTime(3)
  expect(onReconnected).toHaveBeenCalledTimes(2)
})

test('retryWithTimeout fails after a minute without a response, and does not repeat the request later', async () => {
  sendProbe.mockResolvedValue({})
  let failRequest = (_: Error) => {}
  const sendRequest = vi.fn(() => new Promise<void>((_, reject) => (failRequest = reject)))
  const onTimeout = vi.fn()
  retryWithTimeout(sendRequest).catch(onTimeout)
  await passTime(60)
  expect(onTimeout).toHaveBeenCalledOnce()
  failRequest(new Error('no answer'))
  await passTime(60)
  expect(sendRequest).toHaveBeenCalledOnce()
})

test('while a loading overlay makes the user wait, a probe is sent every three seconds', async () => {
  await passTime(600)
  reportNoResponse(performance.now())
  await passTime(3 + 6 + 12 + 24)
  const sendRequest = vi.fn().mockRejectedValueOnce(new Error('no answer')).mockResolvedValue('saved')
  const onLoaded = vi.fn()
  retryWithTimeout(sendRequest).then(onLoaded, () => {})
  await passTime(20)
  sendProbe.mockResolvedValue({})
  await passTime(3)
  expect(onLoaded).toHaveBeenCalledExactlyOnceWith('saved')
})

test('if a single address never responds, it is requested again with growing delays', async () => {
  await passTime(600)
  sendProbe.mockResolvedValue({})
  onReconnected.mockImplementation(() => reportNoResponse(performance.now()))
  reportNoResponse(performance.now())
  await passTime(600)
  expect(onReconnected.mock.calls.length).toBeLessThan(15)
  onReconnected.mockReset()
})

test('a failed image is loaded once more; if it fails again, it does not exist', async () => {
  sendProbe.mockResolvedValue({})
  const image = new Image()
  const setAttribute = vi.spyOn(image, 'setAttribute')
  Object.defineProperties(image, { complete: { value: true }, naturalWidth: { value: 0 } })
  image.src = 'https://a.cn/car.jpg'
  document.body.append(image)
  setAttribute.mockClear()
  const failToLoad = () => image.dispatchEvent(new Event('error'))
  failToLoad()
  await passTime(1)
  expect(setAttribute).toHaveBeenCalledExactlyOnceWith('src', image.src)
  failToLoad()
  await passTime(600)
  expect(setAttribute).toHaveBeenCalledOnce()
  image.remove()
})
