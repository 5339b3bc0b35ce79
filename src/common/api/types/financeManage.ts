import type { Id } from '@/store'

export interface GetPurchaseFinanceLogListParams {
  id: Id
  pageNum?: number
  pageSize?: number
}

export interface GetSaleFinanceLogListParams {
  id: Id
  pageNum?: number
  pageSize?: number
}
