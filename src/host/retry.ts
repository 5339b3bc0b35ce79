import { probeFrequently, waitUntilReachable } from './connection'

/** How long a loading overlay may cover the screen while the server can't be reached. */
export const loadingTimeoutMs = 60_000

/**
 * Sends a request, and sends it again after a connection loss, as soon as the server can be reached: three times in
 * all. Set `timeoutMs` if a loading overlay makes the user wait: each wait for the connection then ends after this
 * time.
 */
export async function retryOnConnectionLoss<Result>(
  sendRequest: () => Promise<Result>,
  { signal, timeoutMs }: { signal?: AbortSignal; timeoutMs?: number } = {},
): Promise<Result> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await sendRequest()
    } catch (error) {
      if (attempt === 3 || signal?.aborted || !(error instanceof Error)) throw error
      const stopFrequentProbes = timeoutMs ? probeFrequently() : () => {}
      await new Promise<void>((resolve, reject) => {
        const giveUp = () => reject(error)
        signal?.addEventListener('abort', giveUp)
        if (timeoutMs) setTimeout(giveUp, timeoutMs)
        void waitUntilReachable().then(resolve)
      }).finally(stopFrequentProbes)
    }
  }
}

/**
 * Sends a request that the user waits for, and repeats it after a connection loss. Fails when the time of the loading
 * overlay is over, because a response may never arrive. `signal` ends the repetitions.
 */
export function retryWithTimeout<Result>(
  sendRequest: () => Promise<Result>,
  signal?: AbortSignal,
): Promise<Result> {
  const retries = new AbortController()
  signal?.addEventListener('abort', () => retries.abort())
  return new Promise((resolve, reject) => {
    setTimeout(() => {
      retries.abort()
      reject(new Error('no answer'))
    }, loadingTimeoutMs)
    retryOnConnectionLoss(sendRequest, { signal: retries.signal, timeoutMs: loadingTimeoutMs }).then(
      resolve,
      reject,
    )
  })
}
