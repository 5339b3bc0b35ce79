import { untilLineCarries } from '@/host/line'

/**
 * Lets so many run at a time; the others wait for their turn. On a weak network many transfers side by side would all
 * run out of time.
 */
export function lane(width: number) {
  let free = width
  const waiting: (() => void)[] = []
  return async function take<Result>(run: () => Promise<Result>): Promise<Result> {
    if (free > 0) free--
    else await new Promise<void>(resolve => waiting.push(resolve))
    try {
      return await run()
    } finally {
      const next = waiting.shift()
      if (next) next()
      else free++
    }
  }
}

/** So long a box stays over the screen while there is no line. */
export const boxPatience = 60_000

/**
 * Does a transfer again that broke off, as soon as the line carries: three times at most. Whoever waits before a box has
 * `patience` for so many ms.
 */
export async function acrossBreaks<Result>(
  transfer: () => Promise<Result>,
  { signal, patience }: { signal?: AbortSignal; patience?: number } = {},
): Promise<Result> {
  for (let tries = 1; ; tries++) {
    try {
      return await transfer()
    } catch (failure) {
      if (tries === 3 || !(failure instanceof Error)) throw failure
      await new Promise<void>((resolve, reject) => {
        const giveUp = () => reject(failure)
        if (signal?.aborted) return giveUp()
        signal?.addEventListener('abort', giveUp)
        if (patience) setTimeout(giveUp, patience)
        void untilLineCarries().then(resolve)
      })
    }
  }
}
