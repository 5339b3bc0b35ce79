import { reactive, shallowRef } from 'vue'

/**
 * What records are asked by: a date, a store, a tab. Those on screen belong to the choice `shown`, for which the latest
 * question was answered: it comes back when a newer one fails, lest they stand under a name or a date that is not theirs.
 */
export function useChoice<Choice>(first: Choice) {
  const now = shallowRef(first)
  const shown = shallowRef(first)
  let latest: unknown
  async function settle<Answer>(answer: Promise<Answer>): Promise<Answer> {
    const asked = now.value
    latest = answer
    try {
      const records = await answer
      if (latest === answer) shown.value = asked
      return records
    } catch (failure) {
      if (latest === answer) now.value = shown.value
      throw failure
    }
  }
  return reactive({ now, shown, settle })
}
