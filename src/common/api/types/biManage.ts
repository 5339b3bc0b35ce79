import type { Id, ExtensibleRecord, PeriodQuery, ScopeQuery } from './common'

export interface IndicatorQuery extends PeriodQuery, ScopeQuery {
  /** 0 asks for all blocks, 99 for all indicators, another type for its one block. */
  type: number
}

export interface IndicatorBlock {
  /** 1 customers, 2 purchases, 3 stock, 4 sales, 5 finance. */
  type: number
  typeName: string
  list: Indicator[]
  /** The figure drawn as a ring, `ratio` of it filled. */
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
  /** `ratio` is a fraction of the source. */
  list: { name: string; value: number; ratio: number }[]
}

export interface RankingRow {
  avatarUrl?: string
  nickname: string
  storeName: string
  count: number
}

/** The number of records that a search finds in one area. */
export interface SearchCount {
  /** 1 purchase leads, 2 work orders, 3 cars, 4 sales leads, 5 customers. */
  type: number
  title: string
  tip: string
  count: number
}

/** What the leads of a store ask of its staff. */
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
  /** 1 is the user's rank among the sharers. */
  type: number
  count: number | string
  title: string
}

export interface ShareSummary {
  items: { title: string; count: number }[]
  /** "-" without any share. */
  ranking: Id
}

/** What was shared, when and in which way. */
interface Shared extends ExtensibleRecord {
  picUrl?: string
  title?: string
  shareTime?: string
  shareTypeName?: string
}

export interface ShareRecord extends Shared {
  shareId: Id
  /** 1 a car, 2 a title alone, 3 a poster. */
  shareType: number
  /** The car or the poster's template. */
  businessId: Id
  customerAvatarUrls?: string[]
  newBusinessCount?: number
}

/** Whom a share has reached. */
export interface ShareOpportunities extends Shared {
  customerCount: number
  customerList: { id: Id; avatarUrl?: string; name: string; viewCount: number }[]
}

export interface SharingRank {
  avatarUrl?: string
  username: string
  shareCount: number
}
