import { asForm, get, pathOnly, hideLoading } from '../endpoint'
import type {
  CustomerSource,
  FollowUpLeadType,
  FollowUpStatistics,
  HomeShare,
  IndicatorBlock,
  IndicatorQuery,
  RankingRow,
  RankingType,
  SearchCount,
  ShareOpportunities,
  ShareRecord,
  ShareSummary,
  SharingRank,
} from '../types/biManage'
import type { IdFields, ListData, PageQuery, PeriodQuery, ScopeQuery } from '../types/common'

// Business indicators (指标), such as the number of sold cars

/** Returns a single block if `type` is the type of a block, otherwise a list. */
export const getBIData = get<IndicatorQuery, IndicatorBlock | IndicatorBlock[]>(
  'erp-manage-bi/v1/bi/data',
  asForm,
)
export const getCustomerSourceData = get<PeriodQuery & ScopeQuery, CustomerSource[]>(
  'erp-manage-bi/v1/bi/customerSourceData',
  asForm,
)
/** Loads the ranking of the staff by purchases or by sales. */
export const getRankingList = get<PeriodQuery & { type: RankingType }, RankingRow[]>(
  'erp-manage-bi/v1/bi/rankingList',
  asForm,
)
export const getHomeSearchCount = get<ScopeQuery & { keywords: string }, SearchCount[]>(
  'erp-manage-bi/v1/bi/countHomeSearch',
  asForm,
)
/** Counts the pending follow-ups of purchase leads or sales leads. */
export const getFollowUpStats = get<ScopeQuery & { type: FollowUpLeadType }, FollowUpStatistics>(
  'erp-manage-bi/v1/followUpLeads/statistics',
  asForm,
)

// What the staff share with customers

export const getHomeShare = get<void, HomeShare[]>('erp-manage-bi/v1/shares/myShare', hideLoading)
export const getMyShareAndRanking = get<void, ShareSummary>(
  'erp-manage-bi/v1/shares/myShareAndRanking',
  pathOnly,
)
export const getMyShareRecords = get<PageQuery, ListData<ShareRecord>>(
  'erp-manage-bi/v1/shares/myShareRecords',
  asForm,
)
export const getBusinessOpportunities = get<IdFields<'shareId'>, ShareOpportunities>(
  'erp-manage-bi/v1/shares/businessOpportunities',
)
export const getSharingRankings = get<PeriodQuery & ScopeQuery & PageQuery, ListData<SharingRank>>(
  'erp-manage-bi/v1/shares/sharingRankings',
  asForm,
)
