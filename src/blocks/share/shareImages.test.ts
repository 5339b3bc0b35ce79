/*
 * Checks with fake timers and a fake `fetch` when `waitForImages` gives up; the time limits are
 * module state, which both tests share.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { reportNoResponse } from '@/host/connection'
import { waitForImages } from './shareImages'

const fetchMock = vi.fn()
const onTimeout = vi.fn()
/**
 * The async variant also runs promise callbacks, which the silence timer needs: it awaits a check
 * before it cancels.
 */
const advanceSeconds = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetchMock.mockResolvedValue({}))
  onTimeout.mockClear()
  // This promise never settles, so only the time limits can end the wait.
  waitForImages(new Promise(() => {})).catch(onTimeout)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('waiting for images ends when the server is reachable but sends no data for 15 seconds', async () => {
  await advanceSeconds(14)
  expect(onTimeout).not.toHaveBeenCalled()
  await advanceSeconds(2)
  expect(onTimeout).toHaveBeenCalled()
})

test('a connection loss extends the waiting time, but not beyond a minute', async () => {
  fetchMock.mockRejectedValue(new Error('offline'))
  reportNoResponse(performance.now())
  await advanceSeconds(12)
  fetchMock.mockResolvedValue({})
  // Now 28 seconds after the start: without the restart on reconnection, the wait would have ended
  // at 15.
  await advanceSeconds(16)
  expect(onTimeout).not.toHaveBeenCalled()
  await advanceSeconds(15)
  expect(onTimeout).toHaveBeenCalledOnce()

  waitForImages(new Promise(() => {})).catch(onTimeout)
  // With `fetch` failing, the silence limit cancels nothing, which leaves the final one.
  fetchMock.mockRejectedValue(new Error('offline'))
  await advanceSeconds(59)
  expect(onTimeout).toHaveBeenCalledOnce()
  await advanceSeconds(2)
  expect(onTimeout).toHaveBeenCalledTimes(2)
})
