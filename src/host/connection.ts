import { settings } from '@/settings'
import { onHostEvent } from './'

const minProbeDelayMs = 3000
const maxProbeDelayMs = 60_000

const reconnectListeners = new Set<() => void>()
/** When a request last got no response. Undefined while the server can be reached. */
let failedAt: number | undefined
let reconnectedAt = -Infinity
/** Whether a probe has failed too. Until then, a single address may be the only one without a response. */
let isOffline = false
let probeDelayMs = minProbeDelayMs
let probeTimer: ReturnType<typeof setTimeout> | undefined
let pendingProbe: Promise<void> | undefined
/** How many loading overlays are waiting for the server to be reachable again. */
let waitingOverlays = 0

/** Calls the listener each time the server can be reached again. Returns a function that removes the listener. */
export function onReconnect(listener: () => void): () => void {
  reconnectListeners.add(listener)
  return () => void reconnectListeners.delete(listener)
}

/**
 * Called when a request got no response. Small requests (probes) then find out when the server can be reached again.
 * `sentAt` is the time of the request, from `performance.now()`.
 */
export function reportNoResponse(sentAt: number): void {
  // Don't shorten the delay for a request that was sent right after a reconnect. An address that never responds is
  // requested again at each reconnect, and would otherwise cause a probe every few seconds.
  if (failedAt === undefined && sentAt > reconnectedAt + minProbeDelayMs) probeDelayMs = minProbeDelayMs
  failedAt = performance.now()
  scheduleProbe()
}

function scheduleProbe(): void {
  probeTimer ??= setTimeout(() => {
    probeTimer = undefined
    if (!waitingOverlays) probeDelayMs = Math.min(probeDelayMs * 2, maxProbeDelayMs)
    void sendProbe()
  }, probeDelayMs)
}

/** Called when a request got a response. `sentAt` is the time of the request, from `performance.now()`. */
export function reportResponse(sentAt: number): void {
  if (failedAt === undefined || sentAt < failedAt) return
  failedAt = undefined
  reconnectedAt = performance.now()
  // After a real connection loss, the next one may be short: begin with short delays again.
  if (isOffline) probeDelayMs = minProbeDelayMs
  isOffline = false
  clearTimeout(probeTimer)
  probeTimer = undefined
  for (const listener of [...reconnectListeners]) listener()
}

/** Sends a small request to find out whether the server can be reached. Any response will do, even an error. */
function sendProbe(): Promise<void> {
  const sentAt = performance.now()
  const signal = AbortSignal.timeout(10_000)
  return (pendingProbe ??= fetch(settings.baseUrl, {
    method: 'HEAD',
    mode: 'no-cors',
    cache: 'no-store',
    signal,
  })
    .then(
      () => reportResponse(sentAt),
      () => {
        isOffline = true
        reportNoResponse(sentAt)
      },
    )
    .finally(() => {
      pendingProbe = undefined
      // Another request has failed since the probe was sent, so the response to the probe is out of date.
      if (failedAt !== undefined) scheduleProbe()
    }))
}

/** Sends a probe to find out whether the server can be reached right now. */
export async function isServerReachable(): Promise<boolean> {
  await sendProbe()
  return failedAt === undefined
}

/** Resolves the next time that the server can be reached again. */
export const waitForReconnect = (): Promise<void> =>
  new Promise(resolve => {
    const removeListener = onReconnect(() => {
      removeListener()
      resolve()
    })
  })

/**
 * Sends a probe every few seconds while a loading overlay makes the user wait. Cuts the current delay short, too. Call
 * the returned function when the overlay is closed.
 */
function probeFrequently(): () => void {
  waitingOverlays++
  probeDelayMs = minProbeDelayMs
  clearTimeout(probeTimer)
  probeTimer = undefined
  return () => void waitingOverlays--
}

async function waitUntilReachable(): Promise<void> {
  if (!(await isServerReachable())) await waitForReconnect()
}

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

const probeIfUnreachable = () => failedAt !== undefined && sendProbe()
addEventListener('online', probeIfUnreachable)
onHostEvent('app_show', probeIfUnreachable)

function reloadIfFailed(image: HTMLImageElement): void {
  if (image.src && image.complete && !image.naturalWidth) image.setAttribute('src', image.src)
}
onReconnect(() => document.querySelectorAll('img').forEach(reloadIfFailed))

/** The images that were loaded a second time, with their addresses. An image that fails twice doesn't exist. */
const retriedImages = new WeakMap<HTMLImageElement, string>()
async function retryFailedImage({ target: image }: Event): Promise<void> {
  if (!(image instanceof HTMLImageElement)) return
  const isMissing = retriedImages.get(image) === image.src
  retriedImages.delete(image)
  // While the server can't be reached, there is nothing to do, because all failed images are reloaded on reconnect. But
  // if no request has noticed a short connection loss, no reconnect is reported, and the image must be reloaded here.
  if (!(await isServerReachable()) || isMissing) return
  retriedImages.set(image, image.src)
  reloadIfFailed(image)
}
addEventListener('error', event => void retryFailedImage(event), true)
