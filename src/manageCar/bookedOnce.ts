import { inBackground } from '@/common/api/request'
import type { Id } from '@/store'

/** What was spent on a car: for what, and how much. */
type Spent = [kind: Id, amount: unknown][]
const textOf = (spent: Spent) => spent.map(([kind, amount]) => `${kind} ${Number(amount)}`).join()

/**
 * Books a record of money spent on a car only once. When the answer to a new one got lost, the next try looks for it
 * among those that were not there when the form opened, and changes it instead.
 */
export function bookedOnce(id: Id, getRecords: () => Promise<{ id: Id; spent: Spent }[]>) {
  const before = id ? undefined : inBackground(getRecords).catch(() => undefined)
  let sent = ''
  return {
    /** The id to save it under; empty for a new one. */
    idFor(spent: Spent) {
      sent = textOf(spent)
      return id
    },
    /** For `useSave`: what has arrived is still sent again, as the user may have changed it. */
    async arrived() {
      const known = !id && (await before)
      if (known) {
        const isIt = (it: { id: Id; spent: Spent }) =>
          textOf(it.spent) === sent && !known.some(other => other.id === it.id)
        id = (await getRecords()).find(isIt)?.id ?? ''
      }
      return false
    },
  }
}
