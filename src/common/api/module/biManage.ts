import { form, get, pathOnly, silent } from '../endpoint'
import type {
  GetBIDataParams,
  GetCustomerSourceDataParams,
  GetFollowUpStatsParams,
  GetHomeSearchCountParams,
  GetMyShareRecordsParams,
  GetRankingListParams,
  GetSharingRankingsParams,
  HomeShare,
} from '../types/biManage'
import type { By, ListData, OpenRecord } from '../types/common'

export const getBIData = get<GetBIDataParams, OpenRecord>('erp-manage-bi/v1/bi/data', form)
export const getCustomerSourceData = get<GetCustomerSourceDataParams, OpenRecord>(
  'erp-manage-bi/v1/bi/customerSourceData',
  form,
)
export const getRankingList = get<GetRankingListParams, OpenRecord>('erp-manage-bi/v1/bi/rankingList', form)
export const getHomeShare = get<void, HomeShare[]>('erp-manage-bi/v1/shares/myShare', silent)
export const getMyShareAndRanking = get<void, OpenRecord>(
  'erp-manage-bi/v1/shares/myShareAndRanking',
  pathOnly,
)
export const getMyShareRecords = get<GetMyShareRecordsParams, ListData>(
  'erp-manage-bi/v1/shares/myShareRecords',
  form,
)
export const getBusinessOpportunities = get<Partial<By<'shareId'>>, OpenRecord>(
  'erp-manage-bi/v1/shares/businessOpportunities',
)
export const getSharingRankings = get<GetSharingRankingsParams, ListData>(
  'erp-manage-bi/v1/shares/sharingRankings',
  form,
)
export const getHomeSearchCount = get<GetHomeSearchCountParams, OpenRecord>(
  'erp-manage-bi/v1/bi/countHomeSearch',
  form,
)
export const getFollowUpStats = get<GetFollowUpStatsParams, OpenRecord>(
  'erp-manage-bi/v1/followUpLeads/statistics',
  form,
)
