import { onScopeDispose } from 'vue'
import { logError } from '@/common/helpers/logError'

/** Whether the fields have kept their values since the request was sent. Fields that the user has changed must stay. */
export type AreUnchanged = (...fields: string[]) => boolean

/**
 * Loads data for the text of a field, such as a phone number, a VIN or a plate. Ignores the response if the text has
 * changed or if a newer request has been sent.
 */
export function useLookup<Response>(options: {
  getText(): string
  load(text: string): Promise<Response>
  /** Returns the record that `onLoaded` fills in. */
  getForm?(): object
  onLoaded(response: Response, areUnchanged: AreUnchanged): void
}): () => Promise<void> {
  let latestRequest = 0
  // When the screen is closed, pending responses must be ignored, too.
  onScopeDispose(() => latestRequest++)
  const copyForm = () => ({ ...options.getForm?.() }) as { [field: string]: unknown }
  return async () => {
    const text = options.getText()
    const request = ++latestRequest
    const formAtRequest = copyForm()
    /** Whether these fields still have the values that they had when the request was sent. */
    const areUnchanged: AreUnchanged = (...fields) => {
      const currentForm = copyForm()
      return fields.every(field => (currentForm[field] ?? '') === (formAtRequest[field] ?? ''))
    }
    try {
      const response = await options.load(text)
      const isUpToDate = request === latestRequest && options.getText() === text
      if (isUpToDate) options.onLoaded(response, areUnchanged)
    } catch (error) {
      logError(error)
    }
  }
}
