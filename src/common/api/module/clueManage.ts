import { del, fillPath, form, get, pathOnly, post, put } from '../endpoint'
import { requestPut } from '../request'
import type {
  GetFollowUpListParams,
  GetLogsListParams,
  GetMatchCustomerListParams,
  GetSaleCarListParams,
  GetSaleFollowListParams,
  GetSaleLogListParams,
  GetSelectPageCarParams,
  TurnSalesLeadParams,
} from '../types/clueManage'
import type { By, ById, OpenRecord, Review, TodoData } from '../types/common'

export const statistics = get<object, OpenRecord>('erp-manage-opportunity/v1/leads/statistics')
export const getClueList = post<object, OpenRecord[]>('erp-manage-opportunity/v1/purchaseLeads/app/pageList')
export const getClueDetail = get<ById, OpenRecord>('erp-manage-opportunity/v1/purchaseLeads/{id}', pathOnly)
export const getClueFormDetail = get<ById, OpenRecord>(
  'erp-manage-opportunity/v1/purchaseLeads/{id}/formDetail',
  pathOnly,
)
export const saveClueDetail = post<object>('erp-manage-opportunity/v1/purchaseLeads/save')
export const getFollowUpList = get<GetFollowUpListParams, OpenRecord[]>(
  'erp-manage-opportunity/v1/purchaseLeadFollowups/pageList',
)
export const getLogsList = get<GetLogsListParams, OpenRecord[]>(
  'erp-manage-opportunity/v1/purchaseLeadLogs/pageList',
)
export const updateDistribute = put<By<'id' | 'userId' | 'followerId'>>(
  'erp-manage-opportunity/v1/purchaseLeads/{id}/distribute',
  form,
)
export const followUpSave = post<object, OpenRecord>('erp-manage-opportunity/v1/purchaseLeadFollowups/save')
export const getSaleList = post<object, OpenRecord[]>('erp-manage-opportunity/v1/saleLeads/app/pageList')
export const getSaleClueDetail = get<ById, OpenRecord>('erp-manage-opportunity/v1/saleLeads/{id}', pathOnly)
export const getSaleFollowList = get<GetSaleFollowListParams, OpenRecord[]>(
  'erp-manage-opportunity/v1/saleLeadFollowups/pageList',
)
export const getSaleLogList = get<GetSaleLogListParams, OpenRecord[]>(
  'erp-manage-opportunity/v1/saleLeadLogs/pageList',
)
export const getSaleCarList = get<GetSaleCarListParams, OpenRecord[]>(
  'erp-manage-opportunity/v1/attentionCars/pageList',
)
export const getSaleFormDetail = get<ById, OpenRecord>(
  'erp-manage-opportunity/v1/saleLeads/{id}/formDetail',
  pathOnly,
)
export const saveSaleForm = post<object>('erp-manage-opportunity/v1/saleLeads/save')
export const saleClueDistribute = put<By<'id' | 'userId'>>(
  'erp-manage-opportunity/v1/saleLeads/{id}/distribute',
  form,
)
export const getSelectPageCar = post<GetSelectPageCarParams, OpenRecord[]>(
  'erp-manage-vehicle/vehicle/getSelectPage',
)
export const saveSaleFollowUp = post<object, OpenRecord>('erp-manage-opportunity/v1/saleLeadFollowups/save')
export const getMatchCustomerList = post<GetMatchCustomerListParams, OpenRecord[]>(
  'erp-manage-opportunity/v1/saleLeads/getMatchCustomerList',
)
export const turnSalesLead = post<TurnSalesLeadParams>('erp-manage-customer/turnLead/turnSalesLead')
export const deletePurchaseClue = del<ById>('erp-manage-opportunity/v1/purchaseLeads/{id}', pathOnly)
export const deleteSaleClue = del<ById>('erp-manage-opportunity/v1/saleLeads/{id}', pathOnly)
export const getPurchaseClueTaskPageList = post<object, TodoData>(
  'erp-manage-opportunity/v2/purchaseLeads/taskPageList',
  form,
)
export const getSaleClueTaskPageList = post<object, TodoData>(
  'erp-manage-opportunity/v2/saleLeads/taskPageList',
  form,
)
export const getTicketTaskPageList = post<object, TodoData>('erp-manage-ticket/v2/tickets/taskPageList', form)

/** The verdict on a lead or work order that was given up: `result` 1 approves, 2 rejects. */
export const updateReview = ({ id, body }: ById & { body: Review }) =>
  requestPut(fillPath('erp-manage-opportunity/v1/purchaseLeads/{id}/review', { id }), body)
export const saleClueReview = ({ id, body }: ById & { body: Review }) =>
  requestPut(fillPath('erp-manage-opportunity/v1/saleLeads/{id}/review', { id }), body)
