import { tokenKey } from '@/common/api/request'
import { host } from '@/host'
import { secureStorage } from '@/host/storage'
import { getPageStack, relaunch, type Page } from '@/runtime'

const splashTime = 500

const isSignIn = ({ route }: Page) => route.includes('pages/login/')

/** Without a sign-in only the screens of the sign-in itself stay open, with what was typed there. */
export function verifyLogin(): void {
  const stack = getPageStack()
  const at = stack.findLastIndex(isSignIn)
  if (secureStorage.get(tokenKey)) setTimeout(() => void host.closeSplash(), splashTime)
  else if (at < 0) void relaunch('/pages/login/login')
  // A push message can open its record over them.
  else for (const page of stack.slice(at + 1)) void page.close()
}
