import { expect, test, vi } from 'vitest'
import { useUserInfoStore } from '@/store'
import { createRetryingLoader } from './createRetryingLoader'

const browser = window as unknown as { hostEvent(name: string): void }

test('a break or a faulty service is asked again soon, a refusal only once the app is shown again, and by the last who asked', async () => {
  vi.useFakeTimers()
  const answers = [
    new Error('offline'),
    { code: 'B0001' },
    { code: 'A0500' },
    { code: 'A0500' },
    'here',
    'later',
  ]
  const ask = vi.fn(async () => {
    const answer = answers.shift()
    if (typeof answer !== 'string') throw answer
    return answer
  })
  const commit = vi.fn()
  const question = createRetryingLoader(ask, commit)
  void question()
  await vi.advanceTimersByTimeAsync(3000 + 6000)
  expect(ask).toHaveBeenCalledTimes(3)
  expect(ask).toHaveBeenLastCalledWith({ hideLoading: true, hideErrorToast: true })
  await vi.advanceTimersByTimeAsync(600_000)
  expect(ask).toHaveBeenCalledTimes(3)

  void question()
  await vi.advanceTimersByTimeAsync(0)
  browser.hostEvent('app_show')
  await vi.advanceTimersByTimeAsync(600_000)
  expect(ask).toHaveBeenCalledTimes(5)
  expect(commit.mock.calls).toEqual([['here']])
  vi.useRealTimers()
})

test('nothing is asked or taken any more after the sign-in or the question has ended', async () => {
  const users = useUserInfoStore()
  const commit = vi.fn()
  let finish = () => {}
  const question = createRetryingLoader(() => new Promise<void>(resolve => (finish = resolve)), commit)
  for (const end of [() => users.addToken('next'), question.stop]) {
    const asked = question()
    end()
    finish()
    await asked
  }
  expect(commit).not.toHaveBeenCalled()
})
