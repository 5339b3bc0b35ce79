import { logout } from '@/common/api/module/default'
import { dropLateAnswers } from '@/common/api/request'
import { secureStorage, storage } from '@/host/storage'
import { relaunch } from '@/runtime'
import {
  useBaseConfigInfoStore,
  useCommonStore,
  useCustomerManageStore,
  useMessageInfoStore,
  useStore,
  useUserInfoStore,
} from '@/store'
import { logoutJPush } from './appHandle'
import { globalData } from './globalData'
import { logUserSystem } from './networkInfo'
import { updateWatch } from './statistics'
import { verifyLogin } from './verifyLogin'

/** Signs the user out, also to cancel the account. Without the service's answer the user stays signed in. */
export async function signOut(): Promise<void> {
  void updateWatch()
  await logout()
  // Sent once the token is gone: with it the service would refuse the record.
  void logUserSystem('已退出')
  endSession()
}

/** The one end of a session. Nothing of the user stays, and answers still on their way are dropped. */
export function endSession(): void {
  logoutJPush()
  dropLateAnswers()
  forgetUser()
  void relaunch('/pages/login/login')
}

/** The service no longer knows the token. What the user had searched and chosen stays for the next sign-in. */
export function signInEnded(): void {
  const user = useUserInfoStore()
  // A push message can open a screen before the sign-in.
  if (!user.token) return verifyLogin()
  logoutJPush()
  user.removeToken()
  void relaunch('/pages/login/login')
}

/** Empties the storage, the protected store and the memory. */
export function forgetUser(): void {
  storage.clear()
  secureStorage.clear()
  globalData.zaiKuListId = ''
  const [root, messages] = [useStore(), useMessageInfoStore()]
  // These two are the app's, not the user's.
  const { appDownUrl } = root
  const { isAppShow } = messages
  const others = [useUserInfoStore(), useCommonStore(), useBaseConfigInfoStore(), useCustomerManageStore()]
  for (const store of [root, messages, ...others]) store.$reset()
  root.mutationAppDownUrl(appDownUrl)
  messages.isAppShow = isAppShow
}
