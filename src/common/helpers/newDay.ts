import { onScopeDispose } from 'vue'
import { onShow } from '@/runtime'
import { today } from './tools'

/** Calls `onChange` when the date changes while a screen is open, so that data of "today" doesn't stay from yesterday. */
export function onNewDay(onChange: () => unknown): void {
  let currentDay = today()
  function checkDate() {
    if (currentDay === today()) return
    currentDay = today()
    onChange()
  }
  onShow(checkDate)
  const timer = setInterval(checkDate, 60_000)
  onScopeDispose(() => clearInterval(timer))
}
