import { isErrorResponse, isNotFound, requestInBackground } from '@/common/api/request'
import type { RecordOptions } from './record'

type LoadRecord = RecordOptions<unknown>['load']

/**
 * Creates an error handler for deletions: `deleteCar({ id }).catch(rethrowUnlessDeleted)`.
 *
 * If the response to a deletion is lost, the server may have deleted the record. The handler looks for the record on the
 * server, and throws the error again only if the record still exists.
 */
export function createDeletionCheck(load: LoadRecord) {
  /**
   * Whether the response to any attempt was lost. If the first attempt has deleted the record, the server rejects
   * the next one with an error, although the deletion has succeeded.
   */
  let isResponseLost = false

  /** Throws the error of a deletion again, unless the server has deleted the record. */
  return async function rethrowUnlessDeleted(deletionError: unknown): Promise<void> {
    if (!isErrorResponse(deletionError)) isResponseLost = true
    const isDeleted = isResponseLost && !(await mayExist(load))
    if (!isDeleted) throw deletionError
  }
}

/** The longest time for which `mayExist` makes the user wait. They can't leave the screen before the deletion has ended. */
const maxWaitMs = 10_000

/** Whether the server still has the record. Also true if this can't be found out, for example without a connection. */
function mayExist(load: LoadRecord): Promise<boolean> {
  const timeout = new Promise<boolean>(resolve => setTimeout(resolve, maxWaitMs, true))
  return Promise.race([isOnServer(load), timeout])
}

/** Loads the record. Returns false if the server no longer has it, and true if the request fails for another reason. */
async function isOnServer(load: LoadRecord): Promise<boolean> {
  if (!load) return true
  try {
    const { data } = await requestInBackground(load, { hideErrorToast: true })
    return !!data
  } catch (error) {
    return !isNotFound(error)
  }
}
