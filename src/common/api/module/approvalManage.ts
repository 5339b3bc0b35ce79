import { form, get, pathOnly, post, put, type Fields } from '../endpoint'

export const getApprovalList = post<object>('erp-manage-approval/v1/approvalBusinesses/pageList')
export const getPurchaseOrderApprovalDetail = get<Fields<'id'>>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/purchaseOrderApprovalDetail',
  form,
)
export const getSaleOrderApprovalDetail = get<Fields<'id'>>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/saleOrderApprovalDetail',
  form,
)
export const getSalePricingApprovalDetail = get<Fields<'id'>>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/salePricingApprovalDetail',
  form,
)
export const getRecordPurchaseApproval = post<Fields<'purchaseOrderId'>>(
  'erp-manage-approval/v1/approvalRecords/approvalPurchaseOrders/{purchaseOrderId}',
  form,
)
export const getRecordSalePricingApproval = post<Fields<'id'>>(
  'erp-manage-approval/v1/approvalRecords/approvalSalePricing/{id}',
  form,
)
export const getRecordSaleApproval = post<Fields<'saleOrderId'>>(
  'erp-manage-approval/v1/approvalRecords/approvalSaleOrders/{saleOrderId}',
  form,
)
export const getManage = post<void>('erp-manage-approval/v1/approvalBusinesses/typeList', pathOnly)
export const approvalApply = post<Fields<'businessId' | 'businessType' | 'remark' | 'storeId'>>(
  'erp-manage-approval/v1/approvalBusinesses/apply',
)
export const approvalReview = post<Fields<'id' | 'optype' | 'remark'>>(
  'erp-manage-approval/v1/approvalBusinesses/review',
)
export const getApprovalTaskList = post<object>(
  'erp-manage-approval/v2/approvalBusinesses/taskPageList',
  form,
)
export const getApprovalProcessDetail = get<Fields<'id'>>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/processDetail',
  pathOnly,
)
export const getPurchaseReturnApprovalDetail = get<Fields<'id'>>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/purchaseReturnApprovalDetail',
  form,
)
export const getApprovalSaleReturnRecord = post<Fields<'saleOrderId'>>(
  'erp-manage-approval/v1/approvalRecords/approvalSaleReturn/{saleOrderId}',
  pathOnly,
)
export const getSaleReturnApprovalDetail = get<Fields<'id'>>(
  'erp-manage-approval/v1/approvalBusinesses/{id}/saleReturnApprovalDetail',
  form,
)
export const getPurchaseLeadDefeatList = post<Fields<'type'>>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/appPageList',
)
export const getPurchaseLeadDefeatDetail = get<Fields<'id'>>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/{id}',
)
export const getListByPurchaseLead = post<Fields<'purchaseLeadId'>>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/listByPurchaseLead',
)
export const purchaseLeadDefeatReview = put<Fields<'id' | 'status' | 'comments'>>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/{id}/review',
)
export const getPurchaseLeadDefeatSimpleDetail = get<Fields<'id'>>(
  'erp-manage-opportunity/v1/purchaseLeadDefeat/simpleDetail/{id}',
)
export const getSaleLeadDefeatList = post<Fields<'type'>>(
  'erp-manage-opportunity/v1/saleLeadDefeat/appPageList',
)
export const getSaleLeadDefeatDetail = get<Fields<'id'>>(
  'erp-manage-opportunity/v1/saleLeadDefeat/{id}',
  form,
)
export const getSaleLeadDefeatListBySaleLeadId = post<Fields<'saleLeadId'>>(
  'erp-manage-opportunity/v1/saleLeadDefeat/listBySaleLeadId',
)
export const saleLeadDefeatReview = put<Fields<'id' | 'status' | 'comments'>>(
  'erp-manage-opportunity/v1/saleLeadDefeat/{id}/review',
)
export const getSaleLeadDefeatSimpleDetail = get<Fields<'id'>>(
  'erp-manage-opportunity/v1/saleLeadDefeat/simpleDetail/{id}',
)
export const getTicketLeadDefeatList = post<Fields<'type'>>('erp-manage-ticket/v1/ticketDefeat/appPageList')
export const getTicketLeadDefeatDetail = get<Fields<'id'>>('erp-manage-ticket/v1/ticketDefeat/{id}', form)
export const getTicketLeadDefeatListByTicket = post<Fields<'ticketId'>>(
  'erp-manage-ticket/v1/ticketDefeat/listByTicket',
)
export const ticketDefeatReview = put<Fields<'id' | 'status' | 'comments'>>(
  'erp-manage-ticket/v1/ticketDefeat/{id}/review',
)
export const getTicketLeadDefeatSimpleDetail = get<Fields<'id'>>(
  'erp-manage-ticket/v1/ticketDefeat/simpleDetail/{id}',
)
