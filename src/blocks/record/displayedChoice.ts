import { reactive, shallowRef } from 'vue'

/**
 * What records are asked by: a date, a store, a tab. Those on screen belong to the choice `shown`, for which the latest
 * question was answered: it comes back when a newer one fails, lest they stand under a name or a date that is not theirs.
 */
export function useDisplayedChoice<Choice>(first: Choice) {
  const selected = shallowRef(first)
  const displayed = shallowRef(first)
  let latest: unknown
  async function track<Answer>(answer: Promise<Answer>): Promise<Answer> {
    const asked = selected.value
    latest = answer
    try {
      const records = await answer
      if (latest === answer) displayed.value = asked
      return records
    } catch (failure) {
      if (latest === answer) selected.value = displayed.value
      throw failure
    }
  }
  return reactive({ selected, displayed, track })
}
