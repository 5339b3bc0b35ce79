import type { Id } from '@/store'
import type { Value } from './common'

export interface GetTicketListParams {
  disableSegment?: Value
  [field: string]: unknown
}

export interface GetLogListParams {
  ticketId?: Id
  [field: string]: unknown
}

export interface GetFollowListParams {
  ticketId?: Id
  [field: string]: unknown
}

export interface GetInquiryListParams {
  ticketId?: Id
  [field: string]: unknown
}

export interface GetValuationListParams {
  ticketId?: Id
  type?: Value
  [field: string]: unknown
}

export interface GetQuotationListParams {
  ticketId?: Id
  [field: string]: unknown
}

export interface SaveTicketConsignmentParams {
  id: Id
  [field: string]: unknown
}

export interface GetGroupSameCarStatInfoParams {
  brandName?: Value
  seriesName?: Value
}

export interface IsExistSameVinInOtherStoreParams {
  storeId?: Id
  ticketId?: Id
  vin?: Value
}

export interface TicketRejectValuationParams {
  ticketId: Id
  remark?: Value
}
