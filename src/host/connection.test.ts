import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { retryWithTimeout, reportResponse, reportNoResponse, onReconnect } from './connection'

const probe = vi.fn()
const back = vi.fn()
let off: () => void
beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', probe.mockRejectedValue(new Error('offline')))
  off = onReconnect(back)
})
afterEach(async () => {
  probe.mockResolvedValue({})
  await vi.advanceTimersByTimeAsync(60_000)
  off()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

test('probes find out when the line is back, ever more seldom, and all hear of it once', async () => {
  await pass(600)
  reportNoResponse(performance.now())
  reportNoResponse(performance.now())
  await pass(3 + 6 + 12)
  expect(probe).toHaveBeenCalledTimes(3)
  // What was asked before the failure says nothing about the line now.
  reportResponse(performance.now() - 60_000)
  expect(back).not.toHaveBeenCalled()
  probe.mockResolvedValue({})
  await pass(24)
  reportResponse(performance.now())
  await pass(600)
  expect([probe, back].map(it => it.mock.calls.length)).toEqual([4, 1])
})

test('a transfer that goes on after a break and breaks off again does not wait longer', async () => {
  await pass(600)
  reportNoResponse(performance.now())
  await pass(3 + 6)
  probe.mockResolvedValue({})
  await pass(12)
  const wentOn = performance.now()
  await pass(20)
  reportNoResponse(wentOn)
  await pass(3)
  expect(back).toHaveBeenCalledTimes(2)
})

test('a question whose answer hangs is given up with its box, and not asked again', async () => {
  probe.mockResolvedValue({})
  let fail = (_: Error) => {}
  const ask = vi.fn(() => new Promise<void>((_, reject) => (fail = reject)))
  const late = vi.fn()
  retryWithTimeout(ask).catch(late)
  await pass(60)
  expect(late).toHaveBeenCalledOnce()
  fail(new Error('no answer'))
  await pass(60)
  expect(ask).toHaveBeenCalledOnce()
})

test('for whoever waits before a box a long pause ends, and the line is looked for every three seconds', async () => {
  await pass(600)
  reportNoResponse(performance.now())
  await pass(3 + 6 + 12 + 24)
  const ask = vi.fn().mockRejectedValueOnce(new Error('no answer')).mockResolvedValue('it stands there')
  const answered = vi.fn()
  retryWithTimeout(ask).then(answered, () => {})
  await pass(20)
  probe.mockResolvedValue({})
  await pass(3)
  expect(answered).toHaveBeenCalledExactlyOnceWith('it stands there')
})

test('an address that never answers on a good line is asked again more and more seldom', async () => {
  await pass(600)
  probe.mockResolvedValue({})
  back.mockImplementation(() => reportNoResponse(performance.now()))
  reportNoResponse(performance.now())
  await pass(600)
  expect(back.mock.calls.length).toBeLessThan(15)
  back.mockReset()
})

test('a picture that a short break kept back loads again by itself; one that is missing is asked for twice', async () => {
  probe.mockResolvedValue({})
  const picture = new Image()
  const asked = vi.spyOn(picture, 'setAttribute')
  Object.defineProperties(picture, { complete: { value: true }, naturalWidth: { value: 0 } })
  picture.src = 'https://a.cn/car.jpg'
  document.body.append(picture)
  asked.mockClear()
  const fail = () => picture.dispatchEvent(new Event('error'))
  fail()
  await pass(1)
  expect(asked).toHaveBeenCalledExactlyOnceWith('src', picture.src)
  fail()
  await pass(600)
  expect(asked).toHaveBeenCalledOnce()
  picture.remove()
})
