import type { CodeOf, Id, PeriodQuery, ScopeQuery } from './common'

/** The blocks of indicators on the home screen. */
export const IndicatorBlockType = { customers: 1, purchases: 2, stock: 3, sales: 4, finance: 5 } as const

/** The `type` of an `IndicatorQuery` that returns more than one block. */
export const SeveralIndicators = { homeScreen: 0, all: 99 } as const

export interface IndicatorQuery extends PeriodQuery, ScopeQuery {
  /** One of the codes in `SeveralIndicators`, or an `IndicatorBlockType` to load only this block. */
  type: number
}

export interface IndicatorBlock {
  /** One of the codes in `IndicatorBlockType`. */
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
  /** A breakdown of this source. `ratio` is the share of each part, from 0 to 1. */
  list: { name: string; value: number; ratio: number }[]
}

/** What the staff are ranked by. */
export const RankingType = { purchases: 1, sales: 2 } as const
export type RankingType = CodeOf<typeof RankingType>

export interface RankingRow {
  avatarUrl?: string
  nickname: string
  storeName: string
  count: number
}

/** The kind of records that the search on the home screen finds. */
export const SearchResultType = { purchaseLeads: 1, tickets: 2, cars: 3, saleLeads: 4, customers: 5 } as const

/** The number of records of one type that a search finds. */
export interface SearchCount {
  /** One of the codes in `SearchResultType`. */
  type: number
  title: string
  tip: string
  count: number
}

/** The kind of leads whose follow-ups are counted. */
export const FollowUpLeadType = { purchaseLeads: 1, saleLeads: 2 } as const
export type FollowUpLeadType = CodeOf<typeof FollowUpLeadType>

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

// What the staff share with customers

/** The home screen shows several numbers about sharing. One of them is the user's rank, the others are counts. */
export const HomeShareType = { rank: 1 } as const

export interface HomeShare {
  /** `HomeShareType.rank`, or another code for a count. */
  type: number
  count: number | string
  title: string
}

export interface ShareSummary {
  items: { title: string; count: number }[]
  /** The user's rank, or "-" if the user has not shared anything. */
  ranking: Id
}

/** The fields that all records of a share have. */
interface ShareFields {
  picUrl?: string
  title?: string
  shareTime?: string
  shareTypeName?: string
}

/** What the user has shared. Lists show an image for cars and posters only, and otherwise just the title. */
export const ShareRecordType = { car: 1, titleOnly: 2, poster: 3 } as const

export interface ShareRecord extends ShareFields {
  shareId: Id
  /** One of the codes in `ShareRecordType`. */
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
