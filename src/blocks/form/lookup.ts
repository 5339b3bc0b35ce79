import { onScopeDispose } from 'vue'
import { logError } from '@/common/helpers/logError'

/** Whether some fields are still as they were when the question was asked: if not, the user knows better by now. */
export type AreUnchanged = (...fields: string[]) => boolean

/**
 * Asks the service about what a field holds: a phone number, a VIN, a plate. Only the answer to the last question
 * counts, and only while its text still stands in the field.
 */
export function useLookup<Answer>(options: {
  getText(): string
  load(text: string): Promise<Answer>
  /** The record that the answer fills in. */
  getForm?(): object
  onLoaded(answer: Answer, areUnchanged: AreUnchanged): void
}): () => Promise<void> {
  let asked = 0
  onScopeDispose(() => asked++)
  const present = () => ({ ...options.getForm?.() }) as { [field: string]: unknown }
  return async () => {
    const text = options.getText()
    const question = ++asked
    const before = present()
    const areUnchanged: AreUnchanged = (...fields) => {
      const now = present()
      return fields.every(field => (now[field] ?? '') === (before[field] ?? ''))
    }
    try {
      const answer = await options.load(text)
      if (question === asked && options.getText() === text) options.onLoaded(answer, areUnchanged)
    } catch (error) {
      logError(error)
    }
  }
}
