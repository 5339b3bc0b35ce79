import { defineStore } from 'pinia'
import { watch } from 'vue'
import { tokenKey } from '@/common/api/request'
import type { WithId } from '@/common/api/types/common'
import type { UserInfo } from '@/common/api/types/system'
import { secureStorage, storage } from '@/host/storage'
import { ensureObject } from './shape'

const userKey = '_qd_saas_user_info_'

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

/** Asks in the name of the signed-in user as soon as his record is there: right after the sign-in it still comes. */
export async function whenUserLoaded<Answer>(
  load: (user: UserInfo & WithId) => Promise<Answer>,
): Promise<Answer> {
  const users = useUserInfoStore()
  const { id } = users.userInfo
  if (id) return load({ ...users.userInfo, id })
  await new Promise(resolve => watch(() => users.userInfo.id, resolve, { once: true }))
  return whenUserLoaded(load)
}
