/**
 * Returns a function that runs tasks, but never more than `maxRunning` at a time. Further tasks wait for their turn.
 * Uploads use it, because on a weak network many simultaneous uploads would all time out.
 */
export function createTaskLimiter(maxRunning: number) {
  let freeSlots = maxRunning
  const waitingTasks: (() => void)[] = []
  return async function runTask<Result>(task: () => Promise<Result>): Promise<Result> {
    if (freeSlots > 0) freeSlots--
    else await new Promise<void>(resolve => waitingTasks.push(resolve))
    try {
      return await task()
    } finally {
      // A waiting task takes over the slot of the finished one.
      const startNextTask = waitingTasks.shift()
      if (startNextTask) startNextTask()
      else freeSlots++
    }
  }
}
