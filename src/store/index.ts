import { defineStore } from 'pinia'
import { secureStorage, storage } from '@/host/storage'
import { settings } from '@/settings'
import type { AppConfigInfo, StoreInfo, TreeNode } from './types'

export type * from './types'
export { baseUrl } from './baseUrl'
export { useBaseConfigInfoStore } from './baseConfigInfo'
export { useCommonStore } from './common'
export { useCustomerManageStore, useSearchHistory, type SearchHistory } from './customerManage'
export { useMessageInfoStore } from './messageInfo'
export { useUserInfoStore } from './userInfo'

const storeInfoKey = '_qd_store_info_'
const appConfigKey = '_qd_app_config_info_'
/** Fields of the app configuration that only the protected store may hold. */
const credentials = ['videoSecert', 'detection20AppSecret'] as const

/** What belongs to no module: the current scope, the tree it is chosen from, the app configuration. */
export const useStore = defineStore('root', {
  state: () => ({
    areaStoreList: [] as TreeNode[],
    storeInfo: storage.get<StoreInfo>(storeInfoKey) ?? {},
    appConfigInfo: storedAppConfig(),
    reviewVersion: settings.reviewVersion,
    wxPayAppID: settings.wxPayAppID,
    /** Where the newest resource package lies. */
    appDownUrl: '',
  }),
  actions: {
    mutationsStoreList(tree: TreeNode[]) {
      this.areaStoreList = tree
    },
    mutationsStore(scope: StoreInfo) {
      storage.set(storeInfoKey, scope)
      this.storeInfo = scope
    },
    mutationsAppConfig(config: AppConfigInfo | null) {
      const plain = { ...config }
      for (const field of credentials) {
        if (plain[field]) secureStorage.set(field, plain[field])
        else secureStorage.remove(field)
        delete plain[field]
      }
      storage.set(appConfigKey, plain)
      this.appConfigInfo = config ?? {}
    },
    mutationAppDownUrl(address: string) {
      this.appDownUrl = address
    },
  },
})

function storedAppConfig(): AppConfigInfo {
  const config: AppConfigInfo = storage.get(appConfigKey) ?? {}
  for (const field of credentials) {
    const secret = secureStorage.get(field)
    if (secret) config[field] = secret
  }
  return config
}
