import type { Id } from '@/store'
import type { Value } from './common'

export interface GetBIDataParams {
  beginDate?: Value
  endDate?: Value
  type?: Value
  storeId?: Id
  regionId?: Id
}

export interface GetCustomerSourceDataParams {
  beginDate?: Value
  endDate?: Value
  storeId?: Id
  regionId?: Id
}

export interface GetRankingListParams {
  beginDate?: Value
  endDate?: Value
  type?: Value
}

export interface GetMyShareRecordsParams {
  pageNum?: number
  pageSize?: number
}

export interface GetSharingRankingsParams {
  beginDate?: Value
  endDate?: Value
  regionId?: Id
  storeId?: Id
  pageNum?: number
  pageSize?: number
  regionDisabled?: Value
}

export interface GetHomeSearchCountParams {
  keywords?: Value
  storeId?: Id
  regionId?: Id
}

export interface GetFollowUpStatsParams {
  storeId?: Id
  regionId?: Id
  type?: Value
}

export interface HomeShare {
  /** 1 is the user's rank among the sharers. */
  type: number
  count: number | string
  title: string
}
