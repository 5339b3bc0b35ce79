import { onScopeDispose } from 'vue'
import { onShow } from '@/runtime'
import { today } from './tools'

/** For a screen that says "today": it may lie open overnight. */
export function onNewDay(follow: () => unknown): void {
  let day = today()
  function check() {
    if (day === today()) return
    day = today()
    follow()
  }
  onShow(check)
  const minutes = setInterval(check, 60_000)
  onScopeDispose(() => clearInterval(minutes))
}
