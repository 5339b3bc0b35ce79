import { expect, test, vi } from 'vitest'
import { useUserInfoStore } from '@/store'
import { createRetryingLoader } from './createRetryingLoader'

const browser = window as unknown as { hostEvent(name: string): void }

test('retries soon after a connection loss or server fault, but after an error response only when the app is shown; a new call replaces the previous one', async () => {
  vi.useFakeTimers()
  const responses = [
    new Error('offline'),
    { code: 'B0001' },
    { code: 'A0500' },
    { code: 'A0500' },
    'first result',
    'second result',
  ]
  const load = vi.fn(async () => {
    const response = responses.shift()
    if (typeof response !== 'string') throw response
    return response
  })
  const onLoaded = vi.fn()
  const loader = createRetryingLoader(load, onLoaded)
  void loader()
  await vi.advanceTimersByTimeAsync(3000 + 6000)
  expect(load).toHaveBeenCalledTimes(3)
  expect(load).toHaveBeenLastCalledWith({ hideLoading: true, hideErrorToast: true })
  await vi.advanceTimersByTimeAsync(600_000)
  expect(load).toHaveBeenCalledTimes(3)

  void loader()
  await vi.advanceTimersByTimeAsync(0)
  browser.hostEvent('app_show')
  await vi.advanceTimersByTimeAsync(600_000)
  expect(load).toHaveBeenCalledTimes(5)
  expect(onLoaded.mock.calls).toEqual([['first result']])
  vi.useRealTimers()
})

test('ignores the response if the token has changed or the loader was stopped', async () => {
  const users = useUserInfoStore()
  const onLoaded = vi.fn()
  let finish = () => {}
  const loader = createRetryingLoader(() => new Promise<void>(resolve => (finish = resolve)), onLoaded)
  for (const endLoading of [() => users.addToken('next'), loader.stop]) {
    const loading = loader()
    endLoading()
    finish()
    await loading
  }
  expect(onLoaded).not.toHaveBeenCalled()
})
