import { cacheInit } from '@/common/helpers/cache'
import { relaunch, type QueryInput } from '@/runtime'
import { useUserInfoStore } from '@/store'

/** Goes home with a new sign-in. */
export function enterApp(token: string, query?: QueryInput): Promise<void> {
  useUserInfoStore().addToken(token)
  cacheInit()
  return relaunch('/pages/home/home', query)
}
