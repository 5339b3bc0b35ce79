import { reactive, shallowRef } from 'vue'

/**
 * A choice that decides which data a screen loads, such as a store, a period or a tab.
 *
 * `selected` is the latest choice of the user. `displayed` is the choice to which the data on the screen belong. If
 * loading fails, `selected` is set back to `displayed`. Otherwise the data would appear under the name of the wrong
 * store.
 */
export function useDisplayedChoice<Choice>(initialChoice: Choice) {
  const selected = shallowRef(initialChoice)
  const displayed = shallowRef(initialChoice)
  let latestRequest: unknown
  /**
   * Waits for the data of the selected choice and returns the response. If the request fails, the previous choice is
   * selected again.
   */
  async function displayWhenLoaded<Response>(request: Promise<Response>): Promise<Response> {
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
  return reactive({ selected, displayed, displayWhenLoaded })
}
