import { form, get, pathOnly, silent, type Fields } from '../endpoint'

export const getBIData = get<Fields<'beginDate' | 'endDate' | 'type' | 'storeId' | 'regionId'>>(
  'erp-manage-bi/v1/bi/data',
  form,
)
export const getCustomerSourceData = get<Fields<'beginDate' | 'endDate' | 'storeId' | 'regionId'>>(
  'erp-manage-bi/v1/bi/customerSourceData',
  form,
)
export const getRankingList = get<Fields<'beginDate' | 'endDate' | 'type'>>(
  'erp-manage-bi/v1/bi/rankingList',
  form,
)
export const getHomeShare = get<void>('erp-manage-bi/v1/shares/myShare', silent)
export const getMyShareAndRanking = get<void>('erp-manage-bi/v1/shares/myShareAndRanking', pathOnly)
export const getMyShareRecords = get<Fields<'pageNum' | 'pageSize'>>(
  'erp-manage-bi/v1/shares/myShareRecords',
  form,
)
export const getBusinessOpportunities = get<Fields<'shareId'>>(
  'erp-manage-bi/v1/shares/businessOpportunities',
)
export const getSharingRankings = get<
  Fields<'beginDate' | 'endDate' | 'regionId' | 'storeId' | 'pageNum' | 'pageSize' | 'regionDisabled'>
>('erp-manage-bi/v1/shares/sharingRankings', form)
export const getHomeSearchCount = get<Fields<'keywords' | 'storeId' | 'regionId'>>(
  'erp-manage-bi/v1/bi/countHomeSearch',
  form,
)
export const getFollowUpStats = get<Fields<'storeId' | 'regionId' | 'type'>>(
  'erp-manage-bi/v1/followUpLeads/statistics',
  form,
)
