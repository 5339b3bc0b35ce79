import { form, get, pathOnly, silent } from '../endpoint'
import type {
  CustomerSource,
  FollowUpStatistics,
  HomeShare,
  IndicatorBlock,
  IndicatorQuery,
  RankingRow,
  SearchCount,
  ShareOpportunities,
  ShareRecord,
  ShareSummary,
  SharingRank,
} from '../types/biManage'
import type { By, ListData, PageQuery, PeriodQuery, ScopeQuery } from '../types/common'

// Indicators

/** One block where one was asked for, else a list. */
export const getBIData = get<IndicatorQuery, IndicatorBlock | IndicatorBlock[]>(
  'erp-manage-bi/v1/bi/data',
  form,
)
export const getCustomerSourceData = get<PeriodQuery & ScopeQuery, CustomerSource[]>(
  'erp-manage-bi/v1/bi/customerSourceData',
  form,
)
/** Type 1 ranks purchases, 2 sales. */
export const getRankingList = get<PeriodQuery & { type: 1 | 2 }, RankingRow[]>(
  'erp-manage-bi/v1/bi/rankingList',
  form,
)
export const getHomeSearchCount = get<ScopeQuery & { keywords: string }, SearchCount[]>(
  'erp-manage-bi/v1/bi/countHomeSearch',
  form,
)
/** Of purchase leads (1) or sales leads (2). */
export const getFollowUpStats = get<ScopeQuery & { type: 1 | 2 }, FollowUpStatistics>(
  'erp-manage-bi/v1/followUpLeads/statistics',
  form,
)

// Sharing

export const getHomeShare = get<void, HomeShare[]>('erp-manage-bi/v1/shares/myShare', silent)
export const getMyShareAndRanking = get<void, ShareSummary>(
  'erp-manage-bi/v1/shares/myShareAndRanking',
  pathOnly,
)
export const getMyShareRecords = get<PageQuery, ListData<ShareRecord>>(
  'erp-manage-bi/v1/shares/myShareRecords',
  form,
)
export const getBusinessOpportunities = get<By<'shareId'>, ShareOpportunities>(
  'erp-manage-bi/v1/shares/businessOpportunities',
)
export const getSharingRankings = get<PeriodQuery & ScopeQuery & PageQuery, ListData<SharingRank>>(
  'erp-manage-bi/v1/shares/sharingRankings',
  form,
)
