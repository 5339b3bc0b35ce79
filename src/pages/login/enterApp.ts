import { takeToken } from '@/common/helpers/cache'
import { relaunch, type QueryInput } from '@/runtime'

/** Goes home with a new sign-in. */
export function enterApp(token: string, query?: QueryInput): Promise<void> {
  takeToken(token)
  return relaunch('/pages/home/home', query)
}
