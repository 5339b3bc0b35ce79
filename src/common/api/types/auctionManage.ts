import type { Id } from '@/store'
import type { Value } from './common'

export interface GetGavelryAuctionParams {
  listId?: Id
  storeId?: Id
  regionId?: Id
  pageNum?: number
  pageSize?: number
  order?: Value
  orderBy?: Value
  keywords?: Value
  [field: string]: unknown
}

export interface GetGavelryLogListParams {
  pageNum?: number
  pageSize?: number
  vehicleId?: Id
}

export interface GavelryAuctionOperateParams {
  auctionStatus?: Value
  id?: Id
  reservePrice?: Value
}

export interface GetDeliveryVehicleCodeParams {
  deliveryVehicleCode?: Value
}

export interface GetAccreditationTaskListParams {
  keywords?: Value
  regionId?: Id
  storeId?: Id
  status?: Value
  pageNum?: number
  pageSize?: number
}

export interface GetAuctionListParams {
  keywords?: Value
  regionId?: Id
  storeId?: Id
  status?: Value
  pageNum?: number
  pageSize?: number
}

export interface GetAccreditationListParams {
  keywords?: Value
  pageNum?: number
  pageSize?: number
  status?: Value
  storeId?: Id
}
