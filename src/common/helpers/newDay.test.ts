import { expect, test, vi } from 'vitest'
import { runOnPage } from '../../../tests/runOnPage'
import { onNewDay } from './newDay'

test('onNewDay calls back once for each new day, at midnight or when the screen is shown again', () => {
  vi.useFakeTimers({ now: new Date(2026, 11, 24, 23, 58) })
  const onChange = vi.fn()
  const { page, leave } = runOnPage(() => onNewDay(onChange))
  vi.advanceTimersByTime(5 * 60_000)
  page.runHooks('show')
  expect(onChange).toHaveBeenCalledTimes(1)

  // While the phone sleeps, no timers run.
  vi.setSystemTime(new Date(2026, 11, 26, 8))
  page.runHooks('show')
  expect(onChange).toHaveBeenCalledTimes(2)
  leave()
  vi.advanceTimersByTime(24 * 3600_000)
  expect(onChange).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
