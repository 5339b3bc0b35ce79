import type { Id } from '@/store'
import type { Value } from './common'

export interface GetFollowUpListParams {
  purchaseLeadId?: Id
  [field: string]: unknown
}

export interface GetLogsListParams {
  purchaseLeadId?: Id
  [field: string]: unknown
}

export interface GetSaleFollowListParams {
  saleLeadId?: Id
  [field: string]: unknown
}

export interface GetSaleLogListParams {
  saleLeadId?: Id
  [field: string]: unknown
}

export interface GetSaleCarListParams {
  saleLeadId?: Id
  type?: Value
  [field: string]: unknown
}

export interface GetSelectPageCarParams {
  keywords?: Value
  brandId?: Id
  seriesId?: Id
  modelId?: Id
  year?: Value
  carTypeId?: Id
  carAgeStart?: Value
  carAgeEnd?: Value
  drivenDistanceStart?: Value
  drivenDistanceEnd?: Value
  suggestedSellingPriceStart?: Value
  suggestedSellingPriceEnd?: Value
  emissionStd?: Value
  exteriorColorId?: Id
  regionId?: Id
  storeId?: Id
  queryType?: Value
  type?: Value
  orderBy?: Value
  orderName?: Value
  pageNum?: number
  pageSize?: number
}

export interface GetMatchCustomerListParams {
  brandId?: Id
  storeId?: Id
  pageNum?: number
  pageSize?: number
}

export interface TurnSalesLeadParams {
  customerId?: Id
  vehicleId?: Id
  type?: Value
}
