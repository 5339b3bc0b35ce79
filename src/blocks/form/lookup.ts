import { onScopeDispose } from 'vue'
import { logFault } from '@/common/helpers/logFault'

/**
 * Asks the service about what a field holds: a phone number, a VIN, a plate. Only the answer to the last question
 * counts, and only while its text still stands in the field.
 */
export function useLookup<Answer>(options: {
  text(): string
  ask(text: string): Promise<Answer>
  apply(answer: Answer): void
}): () => Promise<void> {
  let asked = 0
  onScopeDispose(() => asked++)
  return async () => {
    const text = options.text()
    const question = ++asked
    try {
      const answer = await options.ask(text)
      if (question === asked && options.text() === text) options.apply(answer)
    } catch (error) {
      logFault(error)
    }
  }
}
