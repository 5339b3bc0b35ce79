import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sendHttpRequest } from './http'

const request = { method: 'GET' as const, url: 'https://a.cn/x', headers: {} }
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

/** A service that sends the parts of its answer a pause apart, and then no end if there is none. */
function answers({ parts = ['a', 'b', 'c'], pause = 0, ends = true }) {
  vi.stubGlobal('fetch', (_: string, { signal }: RequestInit) => {
    const broken = new Promise<never>((_, reject) => {
      signal!.addEventListener('abort', () => reject(new Error('aborted')))
    })
    broken.catch(() => {})
    const left = [...parts]
    const body = new ReadableStream({
      async pull(stream) {
        const next = left.shift()
        if (next === undefined && ends) return stream.close()
        await Promise.race([
          broken,
          next === undefined ? broken : new Promise(it => setTimeout(it, pause * 1000)),
        ])
        stream.enqueue(new TextEncoder().encode(next))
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

test('an answer may take as long as it moves, and ends when it stands still, also in its middle', async () => {
  answers({ pause: 50 })
  const slow = sendHttpRequest(request)
  await pass(200)
  const { status, text, header } = await slow
  expect([status, text, header('perm-version')]).toEqual([200, 'abc', '7'])

  answers({ ends: false })
  const failed = vi.fn()
  sendHttpRequest(request).catch(failed)
  await pass(59)
  expect(failed).not.toHaveBeenCalled()
  await pass(2)
  expect(failed).toHaveBeenCalledWith(new Error('no answer'))
})

test('who gives a question up hears his own reason', async () => {
  answers({ ends: false })
  const left = new AbortController()
  const question = sendHttpRequest({ ...request, signal: left.signal })
  left.abort(new Error('left'))
  await expect(question).rejects.toThrow('left')
})
