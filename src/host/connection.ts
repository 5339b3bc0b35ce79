import { settings } from '@/settings'
import { onHostEvent } from './'

const firstPause = 3000
const longestPause = 60_000

const listeners = new Set<() => void>()
/** When a question last found no answer; undefined while the line carries. */
let failedAt: number | undefined
let backAt = -Infinity
/** Whether a probe has failed too, not just one address. */
let isDown = false
let pause = firstPause
let next: ReturnType<typeof setTimeout> | undefined
let probing: Promise<void> | undefined
/** So many wait before a box for the line. */
let waiting = 0

/** Hears that the line carries again, until the returned function is called. */
export function onReconnect(handler: () => void): () => void {
  listeners.add(handler)
  return () => void listeners.delete(handler)
}

/** Nobody answered what was asked at that time: small probes find out when the line is back. */
export function reportNoResponse(askedAt: number): void {
  // What is asked again at each return and never answered must not keep them busy: the pause goes on growing.
  if (failedAt === undefined && askedAt > backAt + firstPause) pause = firstPause
  failedAt = performance.now()
  probeLater()
}

function probeLater(): void {
  next ??= setTimeout(() => {
    next = undefined
    if (!waiting) pause = Math.min(pause * 2, longestPause)
    void probe()
  }, pause)
}

/** What was asked at that time has been answered. */
export function reportResponse(askedAt: number): void {
  if (failedAt === undefined || askedAt < failedAt) return
  failedAt = undefined
  backAt = performance.now()
  // On a line that really breaks off each break may be a short one.
  if (isDown) pause = firstPause
  isDown = false
  clearTimeout(next)
  next = undefined
  for (const handler of [...listeners]) handler()
}

/** Any answer will do, whatever it says. */
function probe(): Promise<void> {
  const askedAt = performance.now()
  const signal = AbortSignal.timeout(10_000)
  return (probing ??= fetch(settings.baseUrl, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal })
    .then(
      () => reportResponse(askedAt),
      () => {
        isDown = true
        reportNoResponse(askedAt)
      },
    )
    .finally(() => {
      probing = undefined
      // It was asked before the last failure: its answer says nothing.
      if (failedAt !== undefined) probeLater()
    }))
}

/** Finds out whether the line carries right now. */
export async function isServerReachable(): Promise<boolean> {
  await probe()
  return failedAt === undefined
}

/** Resolves the next time that the line is back. */
export const waitForReconnect = (): Promise<void> =>
  new Promise(resolve => {
    const off = onReconnect(() => {
      off()
      resolve()
    })
  })

/** Somebody waits before a box: until the returned function is called the pauses are short, also the present one. */
function probeFrequently(): () => void {
  waiting++
  pause = firstPause
  clearTimeout(next)
  next = undefined
  return () => void waiting--
}

async function untilLineCarries(): Promise<void> {
  if (!(await isServerReachable())) await waitForReconnect()
}

/** So long a box stays over the screen while there is no line. */
export const loadingTimeoutMs = 60_000

/**
 * Does a transfer again that broke off, as soon as the line carries: three times at most. Whoever waits before a box has
 * `patience` for so many ms.
 */
export async function retryOnConnectionLoss<Result>(
  transfer: () => Promise<Result>,
  { signal, timeoutMs }: { signal?: AbortSignal; timeoutMs?: number } = {},
): Promise<Result> {
  for (let tries = 1; ; tries++) {
    try {
      return await transfer()
    } catch (failure) {
      if (tries === 3 || signal?.aborted || !(failure instanceof Error)) throw failure
      const calmDown = timeoutMs ? probeFrequently() : () => {}
      await new Promise<void>((resolve, reject) => {
        const giveUp = () => reject(failure)
        signal?.addEventListener('abort', giveUp)
        if (timeoutMs) setTimeout(giveUp, timeoutMs)
        void untilLineCarries().then(resolve)
      }).finally(calmDown)
    }
  }
}

/** Asks what a box waits for, again after a break, but no longer than the box may stay: an answer may hang. */
export function retryWithTimeout<Answer>(ask: () => Promise<Answer>, left?: AbortSignal): Promise<Answer> {
  const end = new AbortController()
  left?.addEventListener('abort', () => end.abort())
  return new Promise((resolve, reject) => {
    setTimeout(() => {
      end.abort()
      reject(new Error('no answer'))
    }, loadingTimeoutMs)
    retryOnConnectionLoss(ask, { signal: end.signal, timeoutMs: loadingTimeoutMs }).then(resolve, reject)
  })
}

const probeIfDown = () => failedAt !== undefined && probe()
addEventListener('online', probeIfDown)
onHostEvent('app_show', probeIfDown)

function loadAgain(picture: HTMLImageElement): void {
  if (picture.src && picture.complete && !picture.naturalWidth) picture.setAttribute('src', picture.src)
}
onReconnect(() => document.querySelectorAll('img').forEach(loadAgain))

/** Pictures that were asked for again since they failed, by their address: one that fails twice is really missing. */
const askedAgain = new WeakMap<HTMLImageElement, string>()
async function onPictureFailure({ target: picture }: Event): Promise<void> {
  if (!(picture instanceof HTMLImageElement)) return
  const isMissing = askedAgain.get(picture) === picture.src
  askedAgain.delete(picture)
  // After a longer break all of them load again. After a short one nobody else has noticed it.
  if (!(await isServerReachable()) || isMissing) return
  askedAgain.set(picture, picture.src)
  loadAgain(picture)
}
addEventListener('error', event => void onPictureFailure(event), true)
