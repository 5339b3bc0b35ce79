import { asForm, get, pathOnly, post, put } from '../endpoint'
import type {
  ApprovalApplication,
  ApprovalCard,
  ApprovalDecision,
  ApprovalProcess,
  ApprovalQuery,
  ApprovalRecord,
  ApprovalRow,
  ApprovalTask,
  DefeatDecision,
  DefeatDetail,
  DefeatRecord,
  LeadDefeatDetail,
  LeadDefeatRow,
  PurchaseOrderApproval,
  PurchaseReturnApproval,
  SaleOrderApproval,
  SalePriceApproval,
  SaleReturnApproval,
  TicketDefeatDetail,
  TicketDefeatRow,
} from '../types/approvalManage'
import type { IdFields, WithId, ListData, RecordTabQuery, TodoData, TodoQuery } from '../types/common'

// Approvals of orders, sale prices and returned cars

export const getManage = post<void, ApprovalCard[]>(
  'erp-manage-approval/v1/approvalBusinesses/typeList',
  pathOnly,
)
export const getApprovalList = post<ApprovalQuery, ListData<ApprovalRow>>(
  'erp-manage-approval/v1/approvalBusinesses/pageList',
)
export const getApprovalTaskList = post<TodoQuery, TodoData<ApprovalTask>>(
  'erp-manage-approval/v2/approvalBusinesses/taskPageList',
  asForm,
)
export const approvalApply = post<ApprovalApplication>('erp-manage-approval/v1/approvalBusinesses/apply')
export const approvalReview = post<ApprovalDecision>('erp-manage-approval/v1/approvalBusinesses/review')
export const getApprovalProcessDetail = get<WithId, ApprovalProcess>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/processDetail',
  pathOnly,
)
export const getPurchaseOrderApprovalDetail = get<WithId, PurchaseOrderApproval>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/purchaseOrderApprovalDetail',
  asForm,
)
export const getPurchaseReturnApprovalDetail = get<WithId, PurchaseReturnApproval>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/purchaseReturnApprovalDetail',
  asForm,
)
export const getSalePricingApprovalDetail = get<WithId, SalePriceApproval>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/salePricingApprovalDetail',
  asForm,
)
export const getSaleOrderApprovalDetail = get<WithId, SaleOrderApproval>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/saleOrderApprovalDetail',
  asForm,
)
export const getSaleReturnApprovalDetail = get<WithId, SaleReturnApproval>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/saleReturnApprovalDetail',
  asForm,
)

// Approvals of a single record, such as an order

export const getRecordPurchaseApproval = post<IdFields<'purchaseOrderId'>, ApprovalRecord[]>(
  'erp-manage-approval/v1/approvalRecords/approvalPurchaseOrders/{purchaseOrderId}',
  asForm,
)
export const getRecordSalePricingApproval = post<WithId, ApprovalRecord[]>(
  'erp-manage-approval/v1/approvalRecords/approvalSalePricing/{id}',
  asForm,
)
export const getRecordSaleApproval = post<IdFields<'saleOrderId'>, ApprovalRecord[]>(
  'erp-manage-approval/v1/approvalRecords/approvalSaleOrders/{saleOrderId}',
  asForm,
)
/**
 * The address of this endpoint is an assumption, derived from the endpoint for sales returns. The developers of the
 * server have to confirm it.
 */
export const getApprovalPurchaseReturnRecord = post<IdFields<'vehicleId'>, ApprovalRecord[]>(
  'erp-manage-approval/v1/approvalRecords/approvalPurchaseReturn/{vehicleId}',
  pathOnly,
)
export const getApprovalSaleReturnRecord = post<IdFields<'saleOrderId'>, ApprovalRecord[]>(
  'erp-manage-approval/v1/approvalRecords/approvalSaleReturn/{saleOrderId}',
  pathOnly,
)

// Requests to end a purchase lead without a deal

export const getPurchaseLeadDefeatList = post<ApprovalQuery, LeadDefeatRow[]>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/appPageList',
)
export const getListByPurchaseLead = post<RecordTabQuery<'purchaseLeadId'>, DefeatRecord[]>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/listByPurchaseLead',
)
export const getPurchaseLeadDefeatDetail = get<WithId, LeadDefeatDetail>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/{id}',
)
export const getPurchaseLeadDefeatSimpleDetail = get<WithId, DefeatDetail>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/simpleDetail/{id}',
)
export const purchaseLeadDefeatReview = put<DefeatDecision>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/{id}/review',
)

// Requests to end a sales lead without a deal

export const getSaleLeadDefeatList = post<ApprovalQuery, LeadDefeatRow[]>(
  'erp-manage-opportunity/v1/saleLeadDefeat/appPageList',
)
export const getSaleLeadDefeatListBySaleLeadId = post<RecordTabQuery<'saleLeadId'>, DefeatRecord[]>(
  'erp-manage-opportunity/v1/saleLeadDefeat/listBySaleLeadId',
)
export const getSaleLeadDefeatDetail = get<WithId, LeadDefeatDetail>(
  'erp-manage-opportunity/v1/saleLeadDefeat/{id}',
  asForm,
)
export const getSaleLeadDefeatSimpleDetail = get<WithId, DefeatDetail>(
  'erp-manage-opportunity/v1/saleLeadDefeat/simpleDetail/{id}',
)
export const saleLeadDefeatReview = put<DefeatDecision>(
  'erp-manage-opportunity/v1/saleLeadDefeat/{id}/review',
)

// Requests to end a ticket without a deal

export const getTicketLeadDefeatList = post<ApprovalQuery, TicketDefeatRow[]>(
  'erp-manage-ticket/v1/ticketDefeat/appPageList',
)
export const getTicketLeadDefeatListByTicket = post<RecordTabQuery<'ticketId'>, DefeatRecord[]>(
  'erp-manage-ticket/v1/ticketDefeat/listByTicket',
)
export const getTicketLeadDefeatDetail = get<WithId, TicketDefeatDetail>(
  'erp-manage-ticket/v1/ticketDefeat/{id}',
  asForm,
)
export const getTicketLeadDefeatSimpleDetail = get<WithId, DefeatDetail>(
  'erp-manage-ticket/v1/ticketDefeat/simpleDetail/{id}',
)
export const ticketDefeatReview = put<DefeatDecision>('erp-manage-ticket/v1/ticketDefeat/{id}/review')
