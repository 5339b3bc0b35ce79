import { logout } from '@/common/api/module/default'
import { ignorePendingResponses } from '@/common/api/request'
import type { Id } from '@/common/api/types/common'
import type { UserInfo } from '@/common/api/types/system'
import { secureStorage, storage } from '@/host/storage'
import { relaunch } from '@/runtime'
import {
  useBaseConfigInfoStore,
  useCommonStore,
  useCustomerManageStore,
  useMessageInfoStore,
  useStore,
  useUserInfoStore,
  menuKey,
  messageInfoKey,
  type StoreInfo,
} from '@/store'
import { logoutJPush } from './appHandle'
import { logUserSystem } from './networkInfo'
import { looseEqual } from './looseEqual'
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
  ignorePendingResponses()
  clearUserData()
  void relaunch('/pages/login/login')
}

/** The service no longer knows the token. The same user finds scope and searched words again at the next sign-in. */
export function handleExpiredSession(): void {
  // A push message can open a screen before the sign-in.
  if (!useUserInfoStore().token) return verifyLogin()
  void updateWatch()
  const left = leftBehind()
  endSession()
  storage.set(leftKey, left)
}

const leftKey = '_qd_left_by_user_'

/** What a user had chosen and searched when the session ended, put away under the user's id. */
interface Left {
  userId?: Id
  scope: StoreInfo
  words: Record<string, string[]>
}

function leftBehind(): Left {
  const { userInfo } = useUserInfoStore()
  return { userId: userInfo.id, scope: useStore().storeInfo, words: { ...useCustomerManageStore().$state } }
}

/** Gives a user who has signed in again the searched words back, and the scope for as soon as the stores are known. */
export function restoreSessionState({ id }: UserInfo): StoreInfo | undefined {
  const left = storage.get<Left>(leftKey)
  storage.remove(leftKey)
  if (!left?.userId || !looseEqual(left.userId, id)) return undefined
  useCustomerManageStore().restoreSearchHistories(left.words)
  return left.scope
}

/** Empties what belongs to the institution. What home showed last and the searched words are the person's: they stay. */
export function clearInstitutionData(): void {
  const root = useStore()
  useUserInfoStore().addUserInfo({})
  useCommonStore().addBaseInfo([])
  storage.remove(menuKey)
  useBaseConfigInfoStore().$reset()
  root.mutationsStore({ areaID: '', areaName: '', storeID: '', storeName: '' })
  root.mutationsStoreList([])
  root.mutationsAppConfig(null)
  root.zaiKuListId = ''
  useMessageInfoStore().setTabBadge({ index: null, text: '' })
  storage.remove(messageInfoKey)
}

/** Empties the storage, the protected store and the memory. */
export function clearUserData(): void {
  storage.clear()
  secureStorage.clear()
  const [root, messages] = [useStore(), useMessageInfoStore()]
  // These two are the app's, not the user's.
  const { appDownUrl } = root
  const { isAppShow } = messages
  const others = [useUserInfoStore(), useCommonStore(), useBaseConfigInfoStore(), useCustomerManageStore()]
  for (const store of [root, messages, ...others]) store.$reset()
  root.mutationAppDownUrl(appDownUrl)
  messages.isAppShow = isAppShow
}
