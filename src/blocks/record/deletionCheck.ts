import { isErrorResponse, isNotFound, requestInBackground } from '@/common/api/request'
import type { RecordOptions } from './record'

type LoadRecord = RecordOptions<unknown>['load']

/**
 * Creates a handler for the `catch` of a deletion: `deleteCar({ id }).catch(rethrowUnlessDeleted)`. If the response to a
 * deletion is lost, the server may have deleted the record all the same. The handler then looks for the record, and throws
 * the error again only if the record still exists.
 */
export function createDeletionCheck(load: LoadRecord) {
  /** Stays true for further attempts: the server rejects them if the first one has deleted the record. */
  let isResponseLost = false

  return async function rethrowUnlessDeleted(deletionError: unknown): Promise<void> {
    if (!isErrorResponse(deletionError)) isResponseLost = true
    if (!isResponseLost || (await mayExist(load))) throw deletionError
  }
}

/** Whether the server still has the record. Also true if this can't be found out, for example without a connection. */
async function mayExist(load: LoadRecord): Promise<boolean> {
  if (!load) return true
  try {
    const { data } = await requestInBackground(load, { hideErrorToast: true })
    return !!data
  } catch (error) {
    return !isNotFound(error)
  }
}
