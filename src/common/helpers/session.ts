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
import { installedVersionKey } from './appUpdate'
import { logUserSystem } from './networkInfo'
import { looseEqual } from './looseEqual'
import { updateWatch } from './statistics'
import { verifyLogin } from './verifyLogin'

/**
 * Signs the user out. Also used when they cancel their account. Throws an error if the server doesn't confirm it; the
 * user then stays signed in.
 */
export async function signOut(): Promise<void> {
  void updateWatch()
  await logout()
  // Record the sign-out only now: the server would reject the record if it were sent with the user's token.
  void logUserSystem('已退出')
  endSession()
}

/** Removes all data of the user, drops the responses to pending requests, and opens the sign-in screen. */
export function endSession(): void {
  logoutJPush()
  ignorePendingResponses()
  clearUserData()
  void relaunch('/pages/login/login')
}

/**
 * Ends the session when the server no longer accepts the user's token. If the same user signs in again, their scope and
 * search histories are restored.
 */
export function handleExpiredSession(): void {
  // Without a token there is no session. A push message may have opened a screen before the user has signed in.
  if (!useUserInfoStore().token) {
    verifyLogin()
    return
  }
  void updateWatch()
  const sessionState = getSessionState()
  endSession()
  storage.set(sessionStateKey, sessionState)
}

const sessionStateKey = '_qd_left_by_user_'

/** What is restored when the same user signs in again. Stored on the phone, so the field names must stay. */
interface SessionState {
  userId?: Id
  /** The selected region and store. */
  scope: StoreInfo
  /** The search histories. */
  words: Record<string, string[]>
}

/** Returns what is restored if the same user signs in again: the selected scope and the search histories. */
function getSessionState(): SessionState {
  const { userInfo } = useUserInfoStore()
  const searchHistories = { ...useCustomerManageStore().$state }
  return { userId: userInfo.id, scope: useStore().storeInfo, words: searchHistories }
}

/**
 * Called after a sign-in. If the same user was signed in before their session expired, restores their search
 * histories and returns the scope that they had selected. Returns undefined for another user.
 */
export function restoreSessionState({ id }: UserInfo): StoreInfo | undefined {
  const sessionState = storage.get<SessionState>(sessionStateKey)
  storage.remove(sessionStateKey)
  if (!sessionState?.userId || !looseEqual(sessionState.userId, id)) return undefined
  useCustomerManageStore().restoreSearchHistories(sessionState.words)
  return sessionState.scope
}

/**
 * Removes the data of the current institution from the stores. The user's search histories and the stored content of the
 * home screen stay, because they belong to the user.
 */
export function clearInstitutionData(): void {
  const store = useStore()
  useUserInfoStore().addUserInfo({})
  useCommonStore().addBaseInfo([])
  storage.remove(menuKey)
  useBaseConfigInfoStore().$reset()
  store.mutationsStore({ areaID: '', areaName: '', storeID: '', storeName: '' })
  store.mutationsStoreList([])
  store.mutationsAppConfig(null)
  store.zaiKuListId = ''
  useMessageInfoStore().setTabBadge({ index: null, text: '' })
  storage.remove(messageInfoKey)
}

/** Removes everything that belongs to the user from the phone's storage and from all stores. */
export function clearUserData(): void {
  // Keep this value: without it, the app would again install a web package that doesn't start.
  const installedVersion = storage.get(installedVersionKey)
  storage.clear()
  if (installedVersion) storage.set(installedVersionKey, installedVersion)
  secureStorage.clear()
  const store = useStore()
  const messageStore = useMessageInfoStore()
  // Keep these two values: they describe the app, not the user.
  const { appDownUrl } = store
  const { isAppShow } = messageStore
  const allStores = [
    store,
    messageStore,
    useUserInfoStore(),
    useCommonStore(),
    useBaseConfigInfoStore(),
    useCustomerManageStore(),
  ]
  for (const anyStore of allStores) anyStore.$reset()
  store.mutationAppDownUrl(appDownUrl)
  messageStore.isAppShow = isAppShow
}
