import { reactive, shallowRef } from 'vue'

/**
 * A choice that decides which data a screen loads, such as a store, a period or a tab. `selected` is what the user has
 * chosen last, `displayed` the choice that the data on the screen belong to. If loading fails, `selected` goes back to
 * `displayed`, otherwise the data would appear under the wrong store or period.
 */
export function useDisplayedChoice<Choice>(initialChoice: Choice) {
  const selected = shallowRef(initialChoice)
  const displayed = shallowRef(initialChoice)
  let latestRequest: unknown
  /** Call this with each request for the data of the selected choice. Returns the response. */
  async function track<Response>(request: Promise<Response>): Promise<Response> {
    const requestedChoice = selected.value
    latestRequest = request
    try {
      const response = await request
      if (latestRequest === request) displayed.value = requestedChoice
      return response
    } catch (error) {
      if (latestRequest === request) selected.value = displayed.value
      throw error
    }
  }
  return reactive({ selected, displayed, track })
}
