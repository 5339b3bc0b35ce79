import { settings } from '@/settings'
import { onHostEvent } from '.'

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

/** Hears that the line carries again, until the returned function is called. */
export function onLineBack(handler: () => void): () => void {
  listeners.add(handler)
  return () => void listeners.delete(handler)
}

/** Nobody answered what was asked at that time: small probes find out when the line is back. */
export function lineFailed(askedAt: number): void {
  // What is asked again at each return and never answered must not keep them busy: the pause goes on growing.
  if (failedAt === undefined && askedAt > backAt + firstPause) pause = firstPause
  failedAt = performance.now()
  probeLater()
}

function probeLater(): void {
  next ??= setTimeout(() => {
    next = undefined
    pause = Math.min(pause * 2, longestPause)
    void probe()
  }, pause)
}

/** What was asked at that time has been answered. */
export function lineCarried(askedAt: number): void {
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
      () => lineCarried(askedAt),
      () => {
        isDown = true
        lineFailed(askedAt)
      },
    )
    .finally(() => {
      probing = undefined
      // It was asked before the last failure: its answer says nothing.
      if (failedAt !== undefined) probeLater()
    }))
}

/** Resolves the next time that the line is back. */
export const lineBack = (): Promise<void> =>
  new Promise(resolve => {
    const off = onLineBack(() => {
      off()
      resolve()
    })
  })

/** Resolves as soon as the line carries. */
export async function untilLineCarries(): Promise<void> {
  await probe()
  if (failedAt !== undefined) await lineBack()
}

const probeIfDown = () => failedAt !== undefined && probe()
addEventListener('online', probeIfDown)
onHostEvent('app_show', probeIfDown)

// A picture may also be missing: only a probe tells that from a failure of the line.
addEventListener('error', ({ target }) => target instanceof HTMLImageElement && probe(), true)
onLineBack(() => {
  for (const picture of document.querySelectorAll('img')) {
    if (picture.src && picture.complete && !picture.naturalWidth) picture.setAttribute('src', picture.src)
  }
})
