/**
 * Lets so many run at a time; the others wait for their turn. On a weak network many transfers side by side would all
 * run out of time.
 */
export function createTaskLimiter(width: number) {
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
