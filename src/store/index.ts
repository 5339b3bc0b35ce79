import { defineStore } from 'pinia'
import type { Id, TreeNode } from '@/common/api/types/common'
import type { AppConfigInfo } from '@/common/api/types/configManage'
import { looseEqual } from '@/common/helpers/looseEqual'
import { secureStorage, storage } from '@/host/storage'
import { settings } from '@/settings'
import { ensureObject } from './shape'

export type { ToolItem } from './tools'
export { ensureArray, ensureObject } from './shape'
export { baseUrl } from './baseUrl'
export { menuKey, useBaseConfigInfoStore } from './baseConfigInfo'
export { useCommonStore } from './common'
export { useCustomerManageStore, useSearchHistory, type SearchHistory } from './customerManage'
export { messageInfoKey, useMessageInfoStore } from './messageInfo'
export { useUserInfoStore, whenUserLoaded } from './userInfo'

/**
 * The current scope as the storage and the store pickers name it; empty texts, like an empty record, mean all regions
 * and all stores.
 */
export interface StoreInfo {
  areaID?: Id
  areaName?: string
  storeID?: Id
  storeName?: string
}

const storeInfoKey = '_qd_store_info_'
const appConfigKey = '_qd_app_config_info_'
/** Fields of the app configuration that only the protected store may hold. */
const credentials = ['videoSecert', 'detection20AppSecret'] as const

/** What belongs to no module: the current scope, the tree it is chosen from, the app configuration. */
export const useStore = defineStore('root', {
  state: () => ({
    areaStoreList: [] as TreeNode[],
    storeInfo: ensureObject<StoreInfo>(storage.get(storeInfoKey)),
    appConfigInfo: storedAppConfig(),
    reviewVersion: settings.reviewVersion,
    wxPayAppID: settings.wxPayAppID,
    /** The user's view of the cars in stock, as the home screen last heard of it. */
    zaiKuListId: '',
    /** Where the newest resource package lies. */
    appDownUrl: '',
  }),
  getters: {
    /** The current region and store, for requests. */
    scope: ({ storeInfo }) => ({ storeId: storeInfo.storeID ?? '', regionId: storeInfo.areaID ?? '' }),
    /** The same with their names, for forms that begin there. */
    scopeWithNames: ({ storeInfo }) => ({
      storeId: storeInfo.storeID ?? '',
      storeName: storeInfo.storeName ?? '',
      regionId: storeInfo.areaID ?? '',
      regionName: storeInfo.areaName ?? '',
    }),
    /** A store with its region, as forms hold them; undefined for one that the user can't see. */
    getStoreWithRegion: state => (storeId: Id | null | undefined) => {
      const is = ({ value }: TreeNode) => !!storeId && looseEqual(value, storeId)
      const region = state.areaStoreList.find(it => it.children?.some(is))
      const shop = region?.children?.find(is)
      return (
        region &&
        shop && {
          storeId: shop.value!,
          storeName: shop.label,
          regionId: region.value!,
          regionName: region.label,
        }
      )
    },
  },
  actions: {
    mutationsStoreList(tree: TreeNode[]) {
      this.areaStoreList = tree
    },
    mutationsStore(scope: StoreInfo) {
      storage.set(storeInfoKey, scope)
      this.storeInfo = scope
    },
    mutationsAppConfig(config: AppConfigInfo | null) {
      const plain = { ...ensureObject<AppConfigInfo>(config) }
      for (const field of credentials) {
        if (plain[field]) secureStorage.set(field, plain[field])
        else secureStorage.remove(field)
        delete plain[field]
      }
      storage.set(appConfigKey, plain)
      this.appConfigInfo = ensureObject(config)
    },
    mutationAppDownUrl(address: string) {
      this.appDownUrl = address
    },
  },
})

function storedAppConfig(): AppConfigInfo {
  const config: AppConfigInfo = ensureObject(storage.get(appConfigKey))
  for (const field of credentials) {
    const secret = secureStorage.get(field)
    if (secret) config[field] = secret
  }
  return config
}
