import type { Id, ExtensibleRecord, PeriodQuery, ScopeQuery } from './common'

export interface IndicatorQuery extends PeriodQuery, ScopeQuery {
  /** 0 returns all blocks, 99 returns all indicators. The type of a block returns this block only. */
  type: number
}

export interface IndicatorBlock {
  /** 1: customers, 2: purchases, 3: stock, 4: sales, 5: finance. */
  type: number
  typeName: string
  list: Indicator[]
  /** The indicator that is shown as a ring chart. `ratio` is the filled part of the ring. */
  chartItem?: Indicator & { value: Id; ratio: number }
  indicator?: { items: { name: string; tip: string }[] }
}

export interface Indicator {
  name: string
  num: Id
  tip?: string
}

export interface CustomerSource {
  name: string
  value: number
  /** Details of this source. `ratio` is the part of this source, from 0 to 1. */
  list: { name: string; value: number; ratio: number }[]
}

export interface RankingRow {
  avatarUrl?: string
  nickname: string
  storeName: string
  count: number
}

/** The number of records of one type that a search finds. */
export interface SearchCount {
  /** 1: purchase leads, 2: tickets, 3: cars, 4: sales leads, 5: customers. */
  type: number
  title: string
  tip: string
  count: number
}

/** How many leads each staff member of a store must follow up, and when. */
export interface FollowUpStatistics {
  list: {
    consultantName: string
    assignedPendingCount: number
    todayFollowUpCount: number
    tomorrowFollowUpCount: number
    overdueNotFollowedCount: number
  }[]
  purchaseLeadOverdueCount?: number
  saleLeadOverdueCount?: number
}

// Sharing

export interface HomeShare {
  /** 1: the user's rank in the sharing ranking. Other types count shares or visitors. */
  type: number
  count: number | string
  title: string
}

export interface ShareSummary {
  items: { title: string; count: number }[]
  /** The user's rank, or "-" if the user has not shared anything. */
  ranking: Id
}

/** Fields that all records of a share have. */
interface ShareFields extends ExtensibleRecord {
  picUrl?: string
  title?: string
  shareTime?: string
  shareTypeName?: string
}

export interface ShareRecord extends ShareFields {
  shareId: Id
  /** 1: a car, 2: something that is shown by its title only, 3: a poster. */
  shareType: number
  /** Id of the shared car, or of the template of the shared poster. */
  businessId: Id
  customerAvatarUrls?: string[]
  newBusinessCount?: number
}

/** The customers who have opened a share. */
export interface ShareOpportunities extends ShareFields {
  customerCount: number
  customerList: { id: Id; avatarUrl?: string; name: string; viewCount: number }[]
}

export interface SharingRank {
  avatarUrl?: string
  username: string
  shareCount: number
}
