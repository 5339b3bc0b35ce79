import { form, get, pathOnly, post, type Fields } from '../endpoint'

export const getPurchaseFinanceList = post<object>('erp-manage-finance/v1/purchaseFinances/pageList')
export const getPurchaseFinanceDetail = get<Fields<'id'>>(
  'erp-manage-finance/v1/purchaseFinances/{id}',
  pathOnly,
)
export const getPurchaseFinanceLogList = get<Fields<'id' | 'pageNum' | 'pageSize'>>(
  'erp-manage-finance/v1/purchaseFinances/{id}/logPageList',
  form,
)
export const getSaleFinanceList = post<object>('erp-manage-finance/v1/saleFinances/pageList')
export const getSaleFinanceDetail = get<Fields<'id'>>('erp-manage-finance/v1/saleFinances/{id}', pathOnly)
export const getSaleFinanceLogList = get<Fields<'id' | 'pageNum' | 'pageSize'>>(
  'erp-manage-finance/v1/saleFinances/{id}/logPageList',
)
export const getVehicleFinanceList = post<object>('erp-manage-finance/v1/vehicleFinances/pageList')
export const getVehicleFinanceDetail = get<Fields<'id'>>(
  'erp-manage-finance/v1/vehicleFinances/{id}',
  pathOnly,
)
export const getPurchaseFinanceTaskPageList = post<object>(
  'erp-manage-finance/v1/purchaseFinances/taskPageList',
)
export const getSaleFinanceTaskPageList = post<object>('erp-manage-finance/v1/saleFinances/taskPageList')
