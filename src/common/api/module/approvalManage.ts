import { form, get, pathOnly, post, put } from '../endpoint'
import type {
  ApprovalApplication,
  ApprovalCard,
  ApprovalDecision,
  ApprovalDetail,
  ApprovalProcess,
  ApprovalQuery,
  ApprovalRecord,
  ApprovalRow,
  ApprovalTask,
  DefeatDecision,
  DefeatDetail,
  DefeatRecord,
  DefeatRow,
} from '../types/approvalManage'
import type { By, ById, ListData, RecordTabQuery, TodoData, TodoQuery } from '../types/common'

// Approvals of documents

export const getManage = post<void, ApprovalCard[]>(
  'erp-manage-approval/v1/approvalBusinesses/typeList',
  pathOnly,
)
export const getApprovalList = post<ApprovalQuery, ListData<ApprovalRow>>(
  'erp-manage-approval/v1/approvalBusinesses/pageList',
)
export const getApprovalTaskList = post<TodoQuery, TodoData<ApprovalTask>>(
  'erp-manage-approval/v2/approvalBusinesses/taskPageList',
  form,
)
export const approvalApply = post<ApprovalApplication>('erp-manage-approval/v1/approvalBusinesses/apply')
export const approvalReview = post<ApprovalDecision>('erp-manage-approval/v1/approvalBusinesses/review')
export const getApprovalProcessDetail = get<ById, ApprovalProcess>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/processDetail',
  pathOnly,
)
export const getPurchaseOrderApprovalDetail = get<ById, ApprovalDetail>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/purchaseOrderApprovalDetail',
  form,
)
export const getPurchaseReturnApprovalDetail = get<ById, ApprovalDetail>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/purchaseReturnApprovalDetail',
  form,
)
export const getSalePricingApprovalDetail = get<ById, ApprovalDetail>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/salePricingApprovalDetail',
  form,
)
export const getSaleOrderApprovalDetail = get<ById, ApprovalDetail>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/saleOrderApprovalDetail',
  form,
)
export const getSaleReturnApprovalDetail = get<ById, ApprovalDetail>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/saleReturnApprovalDetail',
  form,
)

// The approvals of one record

export const getRecordPurchaseApproval = post<By<'purchaseOrderId'>, ApprovalRecord[]>(
  'erp-manage-approval/v1/approvalRecords/approvalPurchaseOrders/{purchaseOrderId}',
  form,
)
export const getRecordSalePricingApproval = post<ById, ApprovalRecord[]>(
  'erp-manage-approval/v1/approvalRecords/approvalSalePricing/{id}',
  form,
)
export const getRecordSaleApproval = post<By<'saleOrderId'>, ApprovalRecord[]>(
  'erp-manage-approval/v1/approvalRecords/approvalSaleOrders/{saleOrderId}',
  form,
)
export const getApprovalPurchaseReturnRecord = post<By<'vehicleId'>, ApprovalRecord[]>(
  'erp-manage-approval/v1/approvalRecords/approvalPurchaseReturn/{vehicleId}',
  pathOnly,
)
export const getApprovalSaleReturnRecord = post<By<'saleOrderId'>, ApprovalRecord[]>(
  'erp-manage-approval/v1/approvalRecords/approvalSaleReturn/{saleOrderId}',
  pathOnly,
)

// Requests to give up a purchase lead

export const getPurchaseLeadDefeatList = post<ApprovalQuery, DefeatRow[]>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/appPageList',
)
export const getListByPurchaseLead = post<RecordTabQuery<'purchaseLeadId'>, DefeatRecord[]>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/listByPurchaseLead',
)
export const getPurchaseLeadDefeatDetail = get<ById, DefeatDetail>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/{id}',
)
export const getPurchaseLeadDefeatSimpleDetail = get<ById, DefeatDetail>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/simpleDetail/{id}',
)
export const purchaseLeadDefeatReview = put<DefeatDecision>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/{id}/review',
)

// Requests to give up a sales lead

export const getSaleLeadDefeatList = post<ApprovalQuery, DefeatRow[]>(
  'erp-manage-opportunity/v1/saleLeadDefeat/appPageList',
)
export const getSaleLeadDefeatListBySaleLeadId = post<RecordTabQuery<'saleLeadId'>, DefeatRecord[]>(
  'erp-manage-opportunity/v1/saleLeadDefeat/listBySaleLeadId',
)
export const getSaleLeadDefeatDetail = get<ById, DefeatDetail>(
  'erp-manage-opportunity/v1/saleLeadDefeat/{id}',
  form,
)
export const getSaleLeadDefeatSimpleDetail = get<ById, DefeatDetail>(
  'erp-manage-opportunity/v1/saleLeadDefeat/simpleDetail/{id}',
)
export const saleLeadDefeatReview = put<DefeatDecision>(
  'erp-manage-opportunity/v1/saleLeadDefeat/{id}/review',
)

// Requests to give up a valuation work order

export const getTicketLeadDefeatList = post<ApprovalQuery, DefeatRow[]>(
  'erp-manage-ticket/v1/ticketDefeat/appPageList',
)
export const getTicketLeadDefeatListByTicket = post<RecordTabQuery<'ticketId'>, DefeatRecord[]>(
  'erp-manage-ticket/v1/ticketDefeat/listByTicket',
)
export const getTicketLeadDefeatDetail = get<ById, DefeatDetail>(
  'erp-manage-ticket/v1/ticketDefeat/{id}',
  form,
)
export const getTicketLeadDefeatSimpleDetail = get<ById, DefeatDetail>(
  'erp-manage-ticket/v1/ticketDefeat/simpleDetail/{id}',
)
export const ticketDefeatReview = put<DefeatDecision>('erp-manage-ticket/v1/ticketDefeat/{id}/review')
