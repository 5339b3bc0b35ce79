import { reactive, shallowRef } from 'vue'

/**
 * What records are asked by: a date, a store, a tab. Those on screen belong to the last choice that was answered: it
 * comes back when a newer one fails, lest they stand under a name or a date that is not theirs.
 */
export function useChoice<Choice>(first: Choice) {
  const now = shallowRef(first)
  let answered = first
  async function settle<Answer>(answer: Promise<Answer>): Promise<Answer> {
    const asked = now.value
    try {
      const records = await answer
      if (now.value === asked) answered = asked
      return records
    } catch (failure) {
      if (now.value === asked) now.value = answered
      throw failure
    }
  }
  return reactive({ now, settle })
}
