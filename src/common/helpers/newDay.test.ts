import { expect, test, vi } from 'vitest'
import { runOnPage } from '../../../tests/runOnPage'
import { onNewDay } from './newDay'

test('a screen that lies open overnight hears of the new day once, at midnight or when it shows again', () => {
  vi.useFakeTimers({ now: new Date(2026, 11, 24, 23, 58) })
  const follow = vi.fn()
  const { page, leave } = runOnPage(() => onNewDay(follow))
  vi.advanceTimersByTime(5 * 60_000)
  page.runHooks('show')
  expect(follow).toHaveBeenCalledTimes(1)

  // A phone that slept has run no timer.
  vi.setSystemTime(new Date(2026, 11, 26, 8))
  page.runHooks('show')
  expect(follow).toHaveBeenCalledTimes(2)
  leave()
  vi.advanceTimersByTime(24 * 3600_000)
  expect(follow).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
