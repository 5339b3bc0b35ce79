import { isErrorResponse, type RequestOptions, type ResponseEnvelope } from '@/common/api/request'
import { onHostEvent } from '@/host'
import { waitForReconnect } from '@/host/connection'
import { useUserInfoStore } from '@/store/userInfo'
import { logError } from './logError'

const firstPause = 3000
const longestPause = 60_000

const shownAgain = () =>
  new Promise<void>(resolve => {
    const off = onHostEvent('app_show', () => {
      off()
      resolve()
    })
  })

/** A service that is at fault itself (B…) has not said no: it may soon be in order again. */
export const isPermanentError = (failure: unknown) =>
  isErrorResponse(failure) && !/^B/.test(String((failure as ResponseEnvelope).code))

/**
 * A question whose answer is needed: each call asks until it comes, silently from the second time on, and takes the
 * place of the call before it. After a refusal it rests until the app is shown again. `failed` hears of each failure;
 * `stop` ends it, and so does the end of the sign-in.
 */
export function createRetryingLoader<Answer>(
  load: (control: RequestOptions) => Promise<Answer>,
  onLoaded: (answer: Answer) => unknown,
  onError = () => {},
) {
  let latest = 0
  async function start(): Promise<void> {
    const question = ++latest
    const users = useUserInfoStore()
    const { token } = users
    const isWanted = () => question === latest && token === users.token
    let control: RequestOptions = {}
    for (let pause = firstPause; isWanted(); pause = Math.min(pause * 2, longestPause)) {
      try {
        const answer = await load(control)
        if (isWanted()) onLoaded(answer)
        return
      } catch (failure) {
        logError(failure)
        if (!isWanted()) return
        onError()
        const sleep = new Promise(resolve => setTimeout(resolve, pause))
        await (isPermanentError(failure) ? shownAgain() : Promise.race([waitForReconnect(), sleep]))
      }
      control = { hideLoading: true, hideErrorToast: true }
    }
  }
  return Object.assign(start, { stop: () => void latest++ })
}
