import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { reportNoResponse } from '@/host/connection'
import { waitForImages } from './shareImages'

const probe = vi.fn()
const ended = vi.fn()
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', probe.mockResolvedValue({}))
  ended.mockClear()
  waitForImages(new Promise(() => {})).catch(ended)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('a share ends when a line that carries is silent', async () => {
  await pass(14)
  expect(ended).not.toHaveBeenCalled()
  await pass(2)
  expect(ended).toHaveBeenCalled()
})

test('a break does not count as silence, unless it lasts', async () => {
  probe.mockRejectedValue(new Error('offline'))
  reportNoResponse(performance.now())
  await pass(12)
  probe.mockResolvedValue({})
  await pass(16)
  expect(ended).not.toHaveBeenCalled()
  await pass(15)
  expect(ended).toHaveBeenCalledOnce()

  waitForImages(new Promise(() => {})).catch(ended)
  probe.mockRejectedValue(new Error('offline'))
  await pass(59)
  expect(ended).toHaveBeenCalledOnce()
  await pass(2)
  expect(ended).toHaveBeenCalledTimes(2)
})
