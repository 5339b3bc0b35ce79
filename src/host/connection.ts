import { settings } from '@/settings'
import { onHostEvent } from './events'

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
export function probeFrequently(): () => void {
  waitingOverlays++
  probeDelayMs = minProbeDelayMs
  clearTimeout(probeTimer)
  probeTimer = undefined
  return () => void waitingOverlays--
}

export async function waitUntilReachable(): Promise<void> {
  if (!(await isServerReachable())) await waitForReconnect()
}

const probeIfUnreachable = () => failedAt !== undefined && sendProbe()
addEventListener('online', probeIfUnreachable)
onHostEvent('app_show', probeIfUnreachable)
