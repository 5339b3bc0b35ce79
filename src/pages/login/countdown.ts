import { onScopeDispose, reactive, ref } from 'vue'

/**
 * Counts down the seconds until the user may request another code. The seconds are calculated from the clock, because a
 * phone stops the timers of an app in the background.
 */
export function useCountdown() {
  const secondsLeft = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  onScopeDispose(stop)

  /** Starts the countdown, or starts it again if it is running. */
  function start(seconds = 60) {
    stop()
    const endTime = Date.now() + seconds * 1000
    secondsLeft.value = seconds
    timer = setInterval(() => {
      secondsLeft.value = Math.max(0, Math.round((endTime - Date.now()) / 1000))
      if (!secondsLeft.value) stop()
    }, 1000)
  }
  return reactive({ secondsLeft, start })
}
