import type { Id } from '@/store'
import type { Value } from './common'

export interface ApprovalApplyParams {
  businessId?: Id
  businessType?: Value
  remark?: Value
  storeId?: Id
}

export interface ApprovalReviewParams {
  id?: Id
  optype?: Value
  remark?: Value
}

export interface GetPurchaseLeadDefeatListParams {
  type?: Value
}

export interface GetListByPurchaseLeadParams {
  purchaseLeadId?: Id
  [field: string]: unknown
}

export interface PurchaseLeadDefeatReviewParams {
  id: Id
  status?: Value
  comments?: Value
}

export interface GetSaleLeadDefeatListParams {
  type?: Value
}

export interface GetSaleLeadDefeatListBySaleLeadIdParams {
  saleLeadId?: Id
  [field: string]: unknown
}

export interface SaleLeadDefeatReviewParams {
  id: Id
  status?: Value
  comments?: Value
}

export interface GetTicketLeadDefeatListParams {
  type?: Value
}

export interface GetTicketLeadDefeatListByTicketParams {
  ticketId?: Id
  [field: string]: unknown
}

export interface TicketDefeatReviewParams {
  id: Id
  status?: Value
  comments?: Value
}
