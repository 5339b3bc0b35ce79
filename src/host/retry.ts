import { probeFrequently, waitUntilReachable } from './connection'

/** How long a loading overlay may cover the screen while the server can't be reached. */
export const loadingTimeoutMs = 60_000

const maxAttempts = 3

interface RetryOptions {
  /** Ends the repetitions, for example because the user has left the screen. */
  signal?: AbortSignal
  /** The longest wait for the connection. Set it if a loading overlay makes the user wait. */
  timeoutMs?: number
}

/**
 * Sends a request. After a connection loss, sends it again as soon as the server can be reached, up to three times in
 * all. Doesn't repeat a request that the server has rejected.
 */
export async function retryOnConnectionLoss<Result>(
  sendRequest: () => Promise<Result>,
  options: RetryOptions = {},
): Promise<Result> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await sendRequest()
    } catch (error) {
      // An error response of the server is a plain object. After a connection loss, `error` is an `Error`.
      const isConnectionLoss = error instanceof Error
      if (!isConnectionLoss || attempt === maxAttempts || options.signal?.aborted) throw error
      await waitForConnection(error, options)
    }
  }
}

/** Waits until the server can be reached. Rejects with the given error if the caller aborts or the time is over. */
function waitForConnection(error: Error, { signal, timeoutMs }: RetryOptions): Promise<void> {
  const stopFrequentProbes = timeoutMs ? probeFrequently() : undefined
  const connected = new Promise<void>((resolve, reject) => {
    const giveUp = () => reject(error)
    signal?.addEventListener('abort', giveUp)
    if (timeoutMs) setTimeout(giveUp, timeoutMs)
    void waitUntilReachable().then(resolve)
  })
  return connected.finally(stopFrequentProbes)
}

/**
 * Sends a request while a loading overlay makes the user wait, and repeats it after a connection loss. Fails after
 * `loadingTimeoutMs` in any case, because a response may never arrive. `signal` ends the repetitions.
 */
export function retryWithTimeout<Result>(
  sendRequest: () => Promise<Result>,
  signal?: AbortSignal,
): Promise<Result> {
  const abortController = new AbortController()
  signal?.addEventListener('abort', () => abortController.abort())
  const options: RetryOptions = { signal: abortController.signal, timeoutMs: loadingTimeoutMs }
  return new Promise((resolve, reject) => {
    setTimeout(() => {
      abortController.abort()
      reject(new Error('no answer'))
    }, loadingTimeoutMs)
    retryOnConnectionLoss(sendRequest, options).then(resolve, reject)
  })
}
