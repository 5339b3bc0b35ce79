import { onScopeDispose, reactive, ref } from 'vue'

/**
 * The seconds until another code may be asked for; 0 when it may. By the clock, since a phone stops the timers of an
 * app in the background.
 */
export function useCountdown() {
  const left = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  onScopeDispose(stop)

  function start(seconds = 60) {
    stop()
    const end = Date.now() + seconds * 1000
    left.value = seconds
    timer = setInterval(() => {
      left.value = Math.max(0, Math.round((end - Date.now()) / 1000))
      if (!left.value) stop()
    }, 1000)
  }
  return reactive({ left, start })
}
