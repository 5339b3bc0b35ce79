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
 * The selected scope. `areaID` is a region (大区), not a district. An empty or missing field means all regions or all
 * stores. The field names are those in the phone's storage and in the store pickers.
 */
export interface StoreInfo {
  areaID?: Id
  areaName?: string
  storeID?: Id
  storeName?: string
}

const storeInfoKey = '_qd_store_info_'
const appConfigKey = '_qd_app_config_info_'
/** Secrets in the app configuration. They are only stored in the phone's protected storage. */
const secretFields = ['videoSecert', 'detection20AppSecret'] as const

/** The main store: the selected scope, the regions and stores to select from, and the app configuration. */
export const useStore = defineStore('root', {
  state: () => ({
    /** The regions (大区) that the user may see, with their stores. */
    areaStoreList: [] as TreeNode[],
    /** The selected scope. Requests and forms read it through the getters below. */
    storeInfo: ensureObject<StoreInfo>(storage.get(storeInfoKey)),
    appConfigInfo: readStoredAppConfig(),
    /**
     * Whether the app store is reviewing this version. In that case, the iPhone app must not ask for the user's
     * contacts.
     */
    reviewVersion: settings.reviewVersion,
    wxPayAppID: settings.wxPayAppID,
    /** Id of the user's view "在库". The home screen loads it. */
    zaiKuListId: '',
    /** URL of the latest web package of this app. */
    appDownUrl: '',
  }),
  getters: {
    /** The selected region and store, as request parameters. */
    scope: ({ storeInfo }) => ({ storeId: storeInfo.storeID ?? '', regionId: storeInfo.areaID ?? '' }),
    /** The selected region and store with their names. New forms start with them. */
    scopeWithNames: ({ storeInfo }) => ({
      storeId: storeInfo.storeID ?? '',
      storeName: storeInfo.storeName ?? '',
      regionId: storeInfo.areaID ?? '',
      regionName: storeInfo.areaName ?? '',
    }),
    /**
     * Finds a store and its region, for the fields of a form. Returns undefined if the user may not see the store.
     */
    getStoreWithRegion: state => (storeId: Id | null | undefined) => {
      const isSameStore = ({ value }: TreeNode) => !!storeId && looseEqual(value, storeId)
      const region = state.areaStoreList.find(node => node.children?.some(isSameStore))
      const store = region?.children?.find(isSameStore)
      if (!region || !store) return undefined
      return {
        storeId: store.value!,
        storeName: store.label,
        regionId: region.value!,
        regionName: region.label,
      }
    },
  },
  actions: {
    /** Sets the regions and stores that the user may see. */
    mutationsStoreList(regions: TreeNode[]) {
      this.areaStoreList = regions
    },
    /** Selects another region or store for the whole app. */
    mutationsStore(scope: StoreInfo) {
      storage.set(storeInfoKey, scope)
      this.storeInfo = scope
    },
    /** Replaces the app configuration. Its secrets are stored separately. */
    mutationsAppConfig(config: AppConfigInfo | null) {
      const publicConfig = { ...ensureObject<AppConfigInfo>(config) }
      for (const field of secretFields) {
        if (publicConfig[field]) secureStorage.set(field, publicConfig[field])
        else secureStorage.remove(field)
        delete publicConfig[field]
      }
      storage.set(appConfigKey, publicConfig)
      this.appConfigInfo = ensureObject(config)
    },
    mutationAppDownUrl(url: string) {
      this.appDownUrl = url
    },
  },
})

/** Returns the stored app configuration, including its secrets. */
function readStoredAppConfig(): AppConfigInfo {
  const config: AppConfigInfo = ensureObject(storage.get(appConfigKey))
  for (const field of secretFields) {
    const secret = secureStorage.get(field)
    if (secret) config[field] = secret
  }
  return config
}
