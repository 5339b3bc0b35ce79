import { form, get, pathOnly, post, put } from '../endpoint'
import type {
  ApprovalApplyParams,
  ApprovalReviewParams,
  GetListByPurchaseLeadParams,
  GetPurchaseLeadDefeatListParams,
  GetSaleLeadDefeatListBySaleLeadIdParams,
  GetSaleLeadDefeatListParams,
  GetTicketLeadDefeatListByTicketParams,
  GetTicketLeadDefeatListParams,
  PurchaseLeadDefeatReviewParams,
  SaleLeadDefeatReviewParams,
  TicketDefeatReviewParams,
} from '../types/approvalManage'
import type { By, ById, ListData, OpenRecord, TodoData } from '../types/common'

export const getApprovalList = post<object, ListData>('erp-manage-approval/v1/approvalBusinesses/pageList')
export const getPurchaseOrderApprovalDetail = get<ById, OpenRecord>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/purchaseOrderApprovalDetail',
  form,
)
export const getSaleOrderApprovalDetail = get<ById, OpenRecord>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/saleOrderApprovalDetail',
  form,
)
export const getSalePricingApprovalDetail = get<ById, OpenRecord>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/salePricingApprovalDetail',
  form,
)
export const getRecordPurchaseApproval = post<By<'purchaseOrderId'>, OpenRecord>(
  'erp-manage-approval/v1/approvalRecords/approvalPurchaseOrders/{purchaseOrderId}',
  form,
)
export const getRecordSalePricingApproval = post<ById, OpenRecord>(
  'erp-manage-approval/v1/approvalRecords/approvalSalePricing/{id}',
  form,
)
export const getRecordSaleApproval = post<By<'saleOrderId'>, OpenRecord>(
  'erp-manage-approval/v1/approvalRecords/approvalSaleOrders/{saleOrderId}',
  form,
)
export const getManage = post<void, OpenRecord>(
  'erp-manage-approval/v1/approvalBusinesses/typeList',
  pathOnly,
)
export const approvalApply = post<ApprovalApplyParams>('erp-manage-approval/v1/approvalBusinesses/apply')
export const approvalReview = post<ApprovalReviewParams>('erp-manage-approval/v1/approvalBusinesses/review')
export const getApprovalTaskList = post<object, TodoData>(
  'erp-manage-approval/v2/approvalBusinesses/taskPageList',
  form,
)
export const getApprovalProcessDetail = get<ById, OpenRecord>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/processDetail',
  pathOnly,
)
export const getPurchaseReturnApprovalDetail = get<ById, OpenRecord>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/purchaseReturnApprovalDetail',
  form,
)
export const getApprovalSaleReturnRecord = post<By<'saleOrderId'>, OpenRecord>(
  'erp-manage-approval/v1/approvalRecords/approvalSaleReturn/{saleOrderId}',
  pathOnly,
)
export const getSaleReturnApprovalDetail = get<ById, OpenRecord>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/saleReturnApprovalDetail',
  form,
)
export const getPurchaseLeadDefeatList = post<GetPurchaseLeadDefeatListParams, OpenRecord[]>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/appPageList',
)
export const getPurchaseLeadDefeatDetail = get<ById, OpenRecord>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/{id}',
)
export const getListByPurchaseLead = post<GetListByPurchaseLeadParams, OpenRecord[]>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/listByPurchaseLead',
)
export const purchaseLeadDefeatReview = put<PurchaseLeadDefeatReviewParams>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/{id}/review',
)
export const getPurchaseLeadDefeatSimpleDetail = get<ById, OpenRecord>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/simpleDetail/{id}',
)
export const getSaleLeadDefeatList = post<GetSaleLeadDefeatListParams, OpenRecord[]>(
  'erp-manage-opportunity/v1/saleLeadDefeat/appPageList',
)
export const getSaleLeadDefeatDetail = get<ById, OpenRecord>(
  'erp-manage-opportunity/v1/saleLeadDefeat/{id}',
  form,
)
export const getSaleLeadDefeatListBySaleLeadId = post<GetSaleLeadDefeatListBySaleLeadIdParams, OpenRecord[]>(
  'erp-manage-opportunity/v1/saleLeadDefeat/listBySaleLeadId',
)
export const saleLeadDefeatReview = put<SaleLeadDefeatReviewParams>(
  'erp-manage-opportunity/v1/saleLeadDefeat/{id}/review',
)
export const getSaleLeadDefeatSimpleDetail = get<ById, OpenRecord>(
  'erp-manage-opportunity/v1/saleLeadDefeat/simpleDetail/{id}',
)
export const getTicketLeadDefeatList = post<GetTicketLeadDefeatListParams, OpenRecord[]>(
  'erp-manage-ticket/v1/ticketDefeat/appPageList',
)
export const getTicketLeadDefeatDetail = get<ById, OpenRecord>('erp-manage-ticket/v1/ticketDefeat/{id}', form)
export const getTicketLeadDefeatListByTicket = post<GetTicketLeadDefeatListByTicketParams, OpenRecord[]>(
  'erp-manage-ticket/v1/ticketDefeat/listByTicket',
)
export const ticketDefeatReview = put<TicketDefeatReviewParams>(
  'erp-manage-ticket/v1/ticketDefeat/{id}/review',
)
export const getTicketLeadDefeatSimpleDetail = get<ById, OpenRecord>(
  'erp-manage-ticket/v1/ticketDefeat/simpleDetail/{id}',
)
