import { tokenKey } from '@/common/api/request'
import { host } from '@/host'
import { secureStorage } from '@/host/storage'
import { getPageStack, relaunch, type Page } from '@/runtime'

const splashDelayMs = 500

const isSignInPage = ({ route }: Page) => route.includes('pages/login/')

/**
 * Opens the sign-in if the user isn't signed in. If it is open already, only closes the pages above it, so that the user's
 * input stays. If the user is signed in, closes the splash screen.
 */
export function verifyLogin(): void {
  if (secureStorage.get(tokenKey)) {
    setTimeout(() => void host.closeSplash(), splashDelayMs)
    return
  }
  const pages = getPageStack()
  const signInIndex = pages.findLastIndex(isSignInPage)
  if (signInIndex < 0) {
    void relaunch('/pages/login/login')
    return
  }
  // A push message may have opened a record above the sign-in.
  for (const page of pages.slice(signInIndex + 1)) void page.close()
}
