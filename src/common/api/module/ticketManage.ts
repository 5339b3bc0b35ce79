import { del, form, get, pathOnly, post, put, type Fields } from '../endpoint'

export const getTicketList = post<Fields<'disableSegment'>>('erp-manage-ticket/v1/tickets/app/pageList')
export const getTicketDetail = get<Fields<'id'>>('erp-manage-ticket/v1/tickets/{id}', pathOnly)
export const getLogList = get<Fields<'ticketId'>>('erp-manage-ticket/v1/ticketLogs/pageList')
export const getFollowList = get<Fields<'ticketId'>>('erp-manage-ticket/v1/followupRecords/pageList')
export const getInquiryList = get<Fields<'ticketId'>>('erp-manage-ticket/v1/inquiryRecords/pageList')
export const getValuationList = get<Fields<'ticketId' | 'type'>>(
  'erp-manage-ticket/v1/valuationRecords/pageList',
)
export const getQuotationList = get<Fields<'ticketId'>>('erp-manage-ticket/v1/quotationRecords/pageList')
export const deleteTicket = del<Fields<'id'>>('erp-manage-ticket/v1/tickets/{id}', pathOnly)
export const saveTicket = post<object>('erp-manage-ticket/v1/tickets/save')
export const getFormDetail = get<Fields<'id'>>('erp-manage-ticket/v1/tickets/{id}/formDetail', pathOnly)
export const saveFollowUpRecord = post<object>('erp-manage-ticket/v1/followupRecords/save')
export const saveQuotationRecord = post<object>('erp-manage-ticket/v1/quotationRecords/save')
export const saveValuationRecord = post<object>('erp-manage-ticket/v1/valuationRecords/save')
export const saveTicketDistribute = put<Fields<'id' | 'userId'>>(
  'erp-manage-ticket/v1/tickets/{id}/distribute',
  form,
)
export const saveTicketConsignment = put<Fields<'id'>>('erp-manage-ticket/v1/tickets/{id}/consignment')
export const getGroupSameCarStatInfo = post<Fields<'brandName' | 'seriesName'>>(
  'erp-manage-vehicle/vehicle/getGroupSameCarStatInfo',
  form,
)
export const shareHelpSellPrice = post<Fields<'id'>>(
  'erp-manage-ticket/v1/tickets/{id}/shareHelpSellPrice',
  pathOnly,
)
export const getCustomerTicket = post<Fields<'customerId' | 'storeId' | 'regionId'>>(
  'erp-manage-ticket/v1/tickets/app/pageList',
)
export const isExistSameVinInOtherStore = get<Fields<'storeId' | 'ticketId' | 'vin'>>(
  'erp-manage-ticket/v1/tickets/isExistSameVinInOtherStore',
)
export const ticketRejectValuation = put<Fields<'ticketId' | 'remark'>>(
  'erp-manage-ticket/v1/tickets/{ticketId}/rejectValuation',
  form,
)
export const checkTicketDone = get<Fields<'ticketId'>>(
  'erp-manage-ticket/v1/followupRecords/{ticketId}/checkTicketDone',
  form,
)
