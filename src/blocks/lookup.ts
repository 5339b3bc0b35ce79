import { onScopeDispose } from 'vue'

/**
 * Asks the service about what a field holds: a phone number, a VIN, a plate. Only the answer for the text that
 * still stands in the field counts.
 */
export function useLookup<Answer>(options: {
  text(): string
  ask(text: string): Promise<Answer>
  apply(answer: Answer): void
}): () => Promise<void> {
  let left = false
  onScopeDispose(() => (left = true))
  return async () => {
    const text = options.text()
    try {
      const answer = await options.ask(text)
      if (!left && options.text() === text) options.apply(answer)
    } catch (error) {
      if (error instanceof Error) console.error(error)
    }
  }
}
