import type { Id } from '@/store'
import type { Value } from './common'

export interface CustomerTagAddParams {
  customerId?: Id
  name?: Value
}

export interface OneKeyTurnSalesLeadParams {
  customerId?: Id
  type?: Value
  storeId?: Id
  regionId?: Id
}

export interface GetPCRecommendParams {
  queryType?: Value
  [field: string]: unknown
}

export interface GetCustomerByPhoneParams {
  phone: Value
}

export interface GetNewBusinessPageParams {
  beginDate?: Value
  endDate?: Value
  order?: Value
  sourceCode?: Value
  storeId?: Id
  regionId?: Id
  pageNum?: number
  pageSize?: number
}

export interface GetNewCustomerCountParams {
  storeId?: Id
  regionId?: Id
  beginDate?: Value
  endDate?: Value
}

export interface GetSimplePageListParams {
  keywords?: Value
  pageNum?: number
  pageSize?: number
}

/** A person as the forms of cars, leads, work orders and orders hold them. */
export interface CustomerInfo {
  id?: Id
  typeCode?: string | number
  name?: string
  phone?: string
  provinceId?: Id
  provinceName?: string
  cityId?: Id
  cityName?: string
  areaId?: Id
  areaName?: string
  [field: string]: unknown
}
