import { form, get, pathOnly, post } from '../endpoint'
import type { ById, OpenRecord, TodoData } from '../types/common'
import type { GetPurchaseFinanceLogListParams, GetSaleFinanceLogListParams } from '../types/financeManage'

export const getPurchaseFinanceList = post<object, OpenRecord[]>(
  'erp-manage-finance/v1/purchaseFinances/pageList',
)
export const getPurchaseFinanceDetail = get<ById, OpenRecord>(
  'erp-manage-finance/v1/purchaseFinances/{id}',
  pathOnly,
)
export const getPurchaseFinanceLogList = get<GetPurchaseFinanceLogListParams, OpenRecord[]>(
  'erp-manage-finance/v1/purchaseFinances/{id}/logPageList',
  form,
)
export const getSaleFinanceList = post<object, OpenRecord[]>('erp-manage-finance/v1/saleFinances/pageList')
export const getSaleFinanceDetail = get<ById, OpenRecord>('erp-manage-finance/v1/saleFinances/{id}', pathOnly)
export const getSaleFinanceLogList = get<GetSaleFinanceLogListParams, OpenRecord[]>(
  'erp-manage-finance/v1/saleFinances/{id}/logPageList',
)
export const getVehicleFinanceList = post<object, OpenRecord[]>(
  'erp-manage-finance/v1/vehicleFinances/pageList',
)
export const getVehicleFinanceDetail = get<ById, OpenRecord>(
  'erp-manage-finance/v1/vehicleFinances/{id}',
  pathOnly,
)
export const getPurchaseFinanceTaskPageList = post<object, TodoData>(
  'erp-manage-finance/v1/purchaseFinances/taskPageList',
)
export const getSaleFinanceTaskPageList = post<object, TodoData>(
  'erp-manage-finance/v1/saleFinances/taskPageList',
)
