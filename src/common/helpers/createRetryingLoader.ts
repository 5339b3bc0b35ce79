import { isErrorResponse, type RequestOptions, type ResponseEnvelope } from '@/common/api/request'
import { onHostEvent } from '@/host'
import { waitForReconnect } from '@/host/connection'
import { useUserInfoStore } from '@/store/userInfo'
import { logError } from './logError'

const firstPauseMs = 3000
const longestPauseMs = 60_000

/** Resolves the next time that the user returns to the app from another one. */
const waitForAppShow = () =>
  new Promise<void>(resolve => {
    const stopListening = onHostEvent('app_show', () => {
      stopListening()
      resolve()
    })
  })

/**
 * Whether the server has rejected a request for good, so that the same request would soon fail again. Codes that begin
 * with "B" are faults of the server itself, which may be repaired soon.
 */
export const isPermanentError = (error: unknown) =>
  isErrorResponse(error) && !/^B/.test(String((error as ResponseEnvelope).code))

/**
 * Waits until a failed request should be repeated. After a permanent error, this is when the user returns to the app.
 * Otherwise it is after `pauseMs`, or as soon as the phone is online again.
 */
async function waitForRetry(error: unknown, pauseMs: number): Promise<void> {
  if (isPermanentError(error)) return waitForAppShow()
  const pause = new Promise<void>(resolve => setTimeout(resolve, pauseMs))
  return Promise.race([waitForReconnect(), pause])
}

/**
 * Creates a function that loads data and repeats the request until it succeeds. A new call replaces the previous one.
 * Loading also ends when the user signs out, or when `stop` is called.
 */
export function createRetryingLoader<Result>(
  /** Sends the request. Must pass the options on: they hide loading and errors from the second attempt on. */
  load: (options: RequestOptions) => Promise<Result>,
  /** Called once, with the result of the request that succeeds. */
  onLoaded: (result: Result) => unknown,
  /** Called after each failed attempt. */
  onError = () => {},
) {
  let latestCall = 0
  /** Loads the data, and repeats the request after each error. Ends early if the result is no longer needed. */
  async function loadUntilSuccess(): Promise<void> {
    const call = ++latestCall
    const userStore = useUserInfoStore()
    const { token } = userStore
    /** Whether this call is the latest one and the same user is still signed in. */
    const isCurrent = () => call === latestCall && token === userStore.token
    let options: RequestOptions = {}
    let pauseMs = firstPauseMs
    while (isCurrent()) {
      try {
        const result = await load(options)
        if (isCurrent()) onLoaded(result)
        return
      } catch (error) {
        logError(error)
        if (!isCurrent()) return
        onError()
        await waitForRetry(error, pauseMs)
      }
      options = { hideLoading: true, hideErrorToast: true }
      pauseMs = Math.min(pauseMs * 2, longestPauseMs)
    }
  }

  /** Ends loading. The response to a pending request is ignored. */
  function stop(): void {
    latestCall++
  }
  return Object.assign(loadUntilSuccess, { stop })
}
