import { on } from '../api'
import { failuresOf, type Failure } from '../failures'
import { kind } from '../world'

on.post(
  'standin/failures',
  ({ world, params }) => {
    const set = world.of(failuresOf)
    set.clear()
    for (const [path, failure] of Object.entries(params)) set.set(path, failure as Failure)
  },
  { open: true },
)

/** What reached the usage statistics. */
export const statistics = kind(() => [] as unknown[])
on.post('statistics/api/v1/events', ({ world, params }) => void world.of(statistics).push(params), {
  open: true,
})
