import { tokenKey } from '@/common/api/request'
import { host } from '@/host'
import { secureStorage } from '@/host/storage'
import { relaunch, topPage } from '@/runtime'

const splashTime = 500

/** Without a sign-in only the screens of the sign-in itself stay open. */
export function verifyLogin(): void {
  if (secureStorage.get(tokenKey)) setTimeout(() => void host.closeSplash(), splashTime)
  else if (!topPage()?.route.includes('pages/login/')) void relaunch('/pages/login/login')
}
