import { settings } from '@/settings'
import { onHostEvent } from './events'

const minProbeDelayMs = 3000
const maxProbeDelayMs = 60_000
const probeTimeoutMs = 10_000

/** What is known about the connection to the server. A probe is a small request that tests the connection. */
interface ConnectionState {
  /** When a request last got no response. Undefined while the server can be reached. */
  failedAt?: number
  /** When the last connection loss ended. */
  reconnectedAt: number
  /**
   * Whether a probe has failed, too. If not, the server may be reachable, and only a single address doesn't respond.
   */
  hasProbeFailed: boolean
  /** How long to wait before the next probe. */
  probeDelayMs: number
  /** The timer that sends the next probe. */
  probeTimer?: ReturnType<typeof setTimeout>
  /** The probe that has been sent and has no result yet. */
  pendingProbe?: Promise<void>
  /** How many loading overlays are waiting for the server to be reachable again. */
  waitingOverlays: number
}

const connection: ConnectionState = {
  reconnectedAt: -Infinity,
  hasProbeFailed: false,
  probeDelayMs: minProbeDelayMs,
  waitingOverlays: 0,
}

const reconnectListeners = new Set<() => void>()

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
  const isNewConnectionLoss =
    connection.failedAt === undefined && sentAt > connection.reconnectedAt + minProbeDelayMs
  if (isNewConnectionLoss) connection.probeDelayMs = minProbeDelayMs
  connection.failedAt = performance.now()
  scheduleProbe()
}

/**
 * Called when a request got a response. Ends a connection loss and notifies the listeners of `onReconnect`. `sentAt` is
 * the time of the request, from `performance.now()`.
 */
export function reportResponse(sentAt: number): void {
  // A request that was sent before the failure doesn't show that the server can be reached now.
  if (connection.failedAt === undefined || sentAt < connection.failedAt) return
  connection.failedAt = undefined
  connection.reconnectedAt = performance.now()
  // The server itself couldn't be reached, not just a single address. The next connection loss may be a short one, so
  // begin with short delays again.
  if (connection.hasProbeFailed) connection.probeDelayMs = minProbeDelayMs
  connection.hasProbeFailed = false
  cancelScheduledProbe()
  for (const listener of [...reconnectListeners]) listener()
}

/** Sends a probe after the current delay, unless one is scheduled already. The delay doubles with each probe. */
function scheduleProbe(): void {
  connection.probeTimer ??= setTimeout(() => {
    connection.probeTimer = undefined
    // While a loading overlay makes the user wait, the delay stays short.
    if (!connection.waitingOverlays)
      connection.probeDelayMs = Math.min(connection.probeDelayMs * 2, maxProbeDelayMs)
    void probeServer()
  }, connection.probeDelayMs)
}

function cancelScheduledProbe(): void {
  clearTimeout(connection.probeTimer)
  connection.probeTimer = undefined
}

/**
 * Finds out whether the server can be reached, and updates the connection state. Concurrent callers share one probe.
 */
function probeServer(): Promise<void> {
  connection.pendingProbe ??= sendProbe().finally(() => {
    connection.pendingProbe = undefined
    // Another request has failed since the probe was sent, so the response to the probe is out of date.
    if (connection.failedAt !== undefined) scheduleProbe()
  })
  return connection.pendingProbe
}

/** Sends a small request to the server and reports the result. Any response will do, even an error. */
function sendProbe(): Promise<void> {
  const sentAt = performance.now()
  const signal = AbortSignal.timeout(probeTimeoutMs)
  return fetch(settings.baseUrl, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal }).then(
    () => reportResponse(sentAt),
    () => {
      connection.hasProbeFailed = true
      reportNoResponse(sentAt)
    },
  )
}

/** Sends a small request to find out whether the server can be reached right now. */
export async function isServerReachable(): Promise<boolean> {
  await probeServer()
  return connection.failedAt === undefined
}

/** Resolves when the current connection loss ends. If there is none, waits for the end of the next one. */
export function waitForReconnect(): Promise<void> {
  return new Promise(resolve => {
    const removeListener = onReconnect(() => {
      removeListener()
      resolve()
    })
  })
}

/** Resolves as soon as the server can be reached: at once, or after a reconnect. */
export async function waitUntilReachable(): Promise<void> {
  if (!(await isServerReachable())) await waitForReconnect()
}

/**
 * Keeps the delay between two probes short while a loading overlay makes the user wait. Call the returned function
 * when the overlay no longer waits for the connection.
 *
 * Also cancels the scheduled probe, whose delay may be longer. The caller must call `waitUntilReachable` next, which
 * sends a probe at once.
 */
export function probeFrequently(): () => void {
  connection.waitingOverlays++
  connection.probeDelayMs = minProbeDelayMs
  cancelScheduledProbe()
  return () => void connection.waitingOverlays--
}

/** Called when the phone is online again or the user returns to the app: the connection loss may be over. */
function probeIfUnreachable(): void {
  if (connection.failedAt !== undefined) void probeServer()
}
addEventListener('online', probeIfUnreachable)
onHostEvent('app_show', probeIfUnreachable)
