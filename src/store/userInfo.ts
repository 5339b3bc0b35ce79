import { defineStore } from 'pinia'
import { watch } from 'vue'
import { tokenKey } from '@/common/api/request'
import type { WithId } from '@/common/api/types/common'
import type { UserInfo } from '@/common/api/types/system'
import { secureStorage, storage } from '@/host/storage'
import { ensureObject } from './shape'

const userKey = '_qd_saas_user_info_'

/** The signed-in user and their token. */
export const useUserInfoStore = defineStore('userInfo', {
  state: () => ({
    userInfo: ensureObject<UserInfo>(storage.get(userKey)),
    token: secureStorage.get(tokenKey),
  }),
  actions: {
    addUserInfo(user: UserInfo | null | undefined) {
      if (!user) return
      this.userInfo = user
      storage.set(userKey, user)
    },
    addToken(token: string | undefined) {
      if (!token) return
      this.token = token
      secureStorage.set(tokenKey, token)
    },
    editUserAvatar(avatar: string) {
      this.userInfo.avatar = avatar
      storage.set(userKey, this.userInfo)
    },
  },
})

/**
 * Calls `load` with the signed-in user and returns its result. Right after the sign-in, first waits until the user's record
 * has loaded.
 */
export async function whenUserLoaded<Result>(
  load: (user: UserInfo & WithId) => Promise<Result>,
): Promise<Result> {
  const userStore = useUserInfoStore()
  const { id } = userStore.userInfo
  if (id) return load({ ...userStore.userInfo, id })
  await new Promise(resolve => watch(() => userStore.userInfo.id, resolve, { once: true }))
  return whenUserLoaded(load)
}
