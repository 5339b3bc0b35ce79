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
  type UserInfo,
} from '@/store'
import { logoutJPush } from './appHandle'

/**
 * The one end of a session: for the sign-out, the cancellation of an account and a changed password. Nothing of
 * the user stays, neither stored nor in memory, and answers still on their way are dropped.
 */
export function endSession(): void {
  logoutJPush()
  dropLateAnswers()
  storage.clear()
  secureStorage.clear()
  resetStores()
  void relaunch('/pages/login/login')
}

/** The service no longer knows the token. What the user had typed or searched stays for the next sign-in. */
export function signInEnded(): void {
  logoutJPush()
  useUserInfoStore().removeToken()
  void relaunch('/pages/login/login')
}

/** Somebody else has signed in on this phone: what was kept for the former user goes. */
export function forgetFormerUser(user: UserInfo): void {
  const users = useUserInfoStore()
  const { token, userInfo: former } = users
  if (!former.id || String(former.id) === String(user.id)) return
  storage.clear()
  secureStorage.clear()
  resetStores()
  users.addToken(token)
}

function resetStores(): void {
  const badge = useMessageInfoStore()
  badge.tabBadge = { index: null, text: '' }
  for (const store of [
    useStore(),
    useUserInfoStore(),
    useCommonStore(),
    useBaseConfigInfoStore(),
    useCustomerManageStore(),
  ]) {
    store.$reset()
  }
}
