import { tokenKey } from '@/common/api/request'
import { secureStorage } from '@/host/storage'
import { getPageStack, relaunch, type Page } from '@/runtime'
import { closeSplash } from './appUpdate'

const isSignInPage = ({ route }: Page) => route.includes('pages/login/')

/**
 * Opens the sign-in if the user isn't signed in. If it is open already, only closes the pages above it, so that the user's
 * input stays. If the user is signed in, closes the splash screen.
 */
export function verifyLogin(): void {
  const pages = getPageStack()
  if (secureStorage.get(tokenKey)) {
    // If no screen is open, the start has failed or hasn't ended yet. After a failed start, the splash screen must stay
    // open, so that the native app goes back to the previous web package.
    if (pages.length) closeSplash()
    return
  }
  const signInIndex = pages.findLastIndex(isSignInPage)
  if (signInIndex < 0) {
    void relaunch('/pages/login/login')
    return
  }
  // A push message may have opened a record above the sign-in.
  for (const page of pages.slice(signInIndex + 1)) void page.close()
}
