/** The signed-in user as the user service answers it; the store keeps the record whole. */
export interface UserInfo {
  id?: number | string
  username?: string
  nickname?: string
  mobile?: string
  avatar?: string
  positionName?: string
  /** "ROOT" and "PT_ADMIN" hold every permission. */
  roles?: string[]
  perms?: string[]
  tenantId?: number | string
  /** The institution the user last switched to. */
  currSwitchTenantId?: number | string
  canSwitchTenant?: boolean | number
  switchTenantUserId?: number | string
  merchantId?: number | string
  deductMethod?: number | string
  groupId?: number | string
  groupName?: string
  regionId?: number | string
  regionName?: string
  storeId?: number | string
  storeName?: string
  /** The push alias that the host registers. */
  voIp?: string
  brandLogoUrl?: string
  isFirstLogin?: boolean | number
  [field: string]: unknown
}

export type Id = number | string

/** The current scope; empty texts, like an empty record, mean all regions and all stores. */
export interface StoreInfo {
  areaID?: Id
  areaName?: string
  storeID?: Id
  storeName?: string
}

/** An entry of a tree of choices: regions with stores, provinces with cities and districts. */
export interface TreeNode {
  /** Null on the one region entry that stands for all regions. */
  value: Id | null
  label: string
  children?: TreeNode[]
}

/** The institution's app configuration, kept whole; these are the fields that the client reads. */
export interface AppConfigInfo {
  groupId?: Id
  videoAppId?: string
  videoSecert?: string
  isOpenFreeRiskWarning?: boolean | number
  isCanEditNextFollowTime?: boolean | number
  isOpenVoiceToSubtitles?: boolean | number
  isOpenRemoteDetection?: boolean | number
  isOpenAutoClassification?: boolean | number
  openDetection20Sdk?: boolean | number
  detection20AppId?: string
  detection20AppSecret?: string
  isOpenCarDetectOptions?: boolean | number
  [field: string]: unknown
}

/** An entry of a business dictionary: records carry the code, screens show the name. */
export interface DictionaryItem {
  code: Id
  name: string
  groupCode?: string
  color?: string
  children?: DictionaryItem[]
}

export interface BrandGroup {
  /** The initial. */
  groupName: string
  imgUrl?: string
  sortId?: number
  values: { id: Id; name: string; [field: string]: unknown }[]
}

export interface ToolItem {
  title: string
  icon: string
  url: string
  type?: 'webView' | 'customerService' | 'smallMarket' | '4S_WB' | 'marketMiniApp'
  /** Names the tool in saved home menus; for "4S_WB" the number of the report service. */
  code?: string | number
  perm?: string
  marketType?: 'douyin' | 'kuaishou' | 'videoWechat' | 'workWeChat'
}

export interface ToolGroup {
  title: string
  children: ToolItem[]
}
