import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sendHttpRequest } from './http'

const request = { method: 'GET' as const, url: 'https://a.cn/x', headers: {} }
const passTime = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

/**
 * Simulates a server that sends its response in parts, with `pauseSeconds` before each. If `isComplete` is false, the
 * response never ends.
 */
function mockResponse({ parts = ['a', 'b', 'c'], pauseSeconds = 0, isComplete = true }) {
  vi.stubGlobal('fetch', (_: string, { signal }: RequestInit) => {
    const aborted = new Promise<never>((_, reject) => {
      signal!.addEventListener('abort', () => reject(new Error('aborted')))
    })
    aborted.catch(() => {})
    const remainingParts = [...parts]
    const body = new ReadableStream({
      async pull(controller) {
        const part = remainingParts.shift()
        if (part === undefined && isComplete) return controller.close()
        await Promise.race([
          aborted,
          part === undefined ? aborted : new Promise(resolve => setTimeout(resolve, pauseSeconds * 1000)),
        ])
        controller.enqueue(new TextEncoder().encode(part))
      },
    })
    return Promise.resolve({ status: 200, headers: new Headers({ 'Perm-Version': '7' }), body })
  })
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('a slow response has no time limit, but a request fails after a minute without data', async () => {
  mockResponse({ pauseSeconds: 50 })
  const slowRequest = sendHttpRequest(request)
  await passTime(200)
  const { status, text, header } = await slowRequest
  expect([status, text, header('perm-version')]).toEqual([200, 'abc', '7'])

  mockResponse({ isComplete: false })
  const onFailed = vi.fn()
  sendHttpRequest(request).catch(onFailed)
  await passTime(59)
  expect(onFailed).not.toHaveBeenCalled()
  await passTime(2)
  expect(onFailed).toHaveBeenCalledWith(new Error('no answer'))
})

test('an aborted request fails with the reason that the caller gave', async () => {
  mockResponse({ isComplete: false })
  const abortController = new AbortController()
  const response = sendHttpRequest({ ...request, signal: abortController.signal })
  abortController.abort(new Error('left'))
  await expect(response).rejects.toThrow('left')
})
