import { onScopeDispose } from 'vue'
import { logFault } from '@/common/helpers/logFault'

/** Whether some fields are still as they were when the question was asked: if not, the user knows better by now. */
export type Stands = (...fields: string[]) => boolean

/**
 * Asks the service about what a field holds: a phone number, a VIN, a plate. Only the answer to the last question
 * counts, and only while its text still stands in the field.
 */
export function useLookup<Answer>(options: {
  text(): string
  ask(text: string): Promise<Answer>
  /** The record that the answer fills in. */
  form?(): object
  apply(answer: Answer, stands: Stands): void
}): () => Promise<void> {
  let asked = 0
  onScopeDispose(() => asked++)
  const present = () => ({ ...options.form?.() }) as { [field: string]: unknown }
  return async () => {
    const text = options.text()
    const question = ++asked
    const before = present()
    const stands: Stands = (...fields) => {
      const now = present()
      return fields.every(field => (now[field] ?? '') === (before[field] ?? ''))
    }
    try {
      const answer = await options.ask(text)
      if (question === asked && options.text() === text) options.apply(answer, stands)
    } catch (error) {
      logFault(error)
    }
  }
}
