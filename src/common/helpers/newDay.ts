import { onScopeDispose } from 'vue'
import { onShow } from '@/runtime'
import { today } from './tools'

/**
 * Calls `onChange` after midnight while a screen is open. Otherwise it would still show the data of yesterday as
 * "today".
 */
export function onNewDay(onChange: () => unknown): void {
  let currentDay = today()
  /** Called every minute, and whenever the screen is shown. */
  function checkDate() {
    if (currentDay === today()) return
    currentDay = today()
    onChange()
  }
  onShow(checkDate)
  const timer = setInterval(checkDate, 60_000)
  onScopeDispose(() => clearInterval(timer))
}
