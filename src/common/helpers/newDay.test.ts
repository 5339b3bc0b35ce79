import { expect, test, vi } from 'vitest'
import { withPage } from '../../../tests/withPage'
import { onNewDay } from './newDay'

test('a screen that lies open overnight hears of the new day once, at midnight or when it shows again', () => {
  vi.useFakeTimers({ now: new Date(2026, 11, 24, 23, 58) })
  const follow = vi.fn()
  const { page, leave } = withPage(() => onNewDay(follow))
  vi.advanceTimersByTime(5 * 60_000)
  page.run('show')
  expect(follow).toHaveBeenCalledTimes(1)

  // A phone that slept has run no timer.
  vi.setSystemTime(new Date(2026, 11, 26, 8))
  page.run('show')
  expect(follow).toHaveBeenCalledTimes(2)
  leave()
  vi.advanceTimersByTime(24 * 3600_000)
  expect(follow).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
