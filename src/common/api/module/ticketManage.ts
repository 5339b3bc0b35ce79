import { del, fillPath, form, get, pathOnly, post, put } from '../endpoint'
import { requestPut } from '../request'
import type { By, ById, OpenRecord, Review } from '../types/common'
import type {
  GetFollowListParams,
  GetGroupSameCarStatInfoParams,
  GetInquiryListParams,
  GetLogListParams,
  GetQuotationListParams,
  GetTicketListParams,
  GetValuationListParams,
  IsExistSameVinInOtherStoreParams,
  SaveTicketConsignmentParams,
  TicketRejectValuationParams,
} from '../types/ticketManage'

export const getTicketList = post<GetTicketListParams, OpenRecord[]>(
  'erp-manage-ticket/v1/tickets/app/pageList',
)
export const getTicketDetail = get<ById, OpenRecord>('erp-manage-ticket/v1/tickets/{id}', pathOnly)
export const getLogList = get<GetLogListParams, OpenRecord[]>('erp-manage-ticket/v1/ticketLogs/pageList')
export const getFollowList = get<GetFollowListParams, OpenRecord[]>(
  'erp-manage-ticket/v1/followupRecords/pageList',
)
export const getInquiryList = get<GetInquiryListParams, OpenRecord[]>(
  'erp-manage-ticket/v1/inquiryRecords/pageList',
)
export const getValuationList = get<GetValuationListParams, OpenRecord[]>(
  'erp-manage-ticket/v1/valuationRecords/pageList',
)
export const getQuotationList = get<GetQuotationListParams, OpenRecord[]>(
  'erp-manage-ticket/v1/quotationRecords/pageList',
)
export const deleteTicket = del<ById>('erp-manage-ticket/v1/tickets/{id}', pathOnly)
export const saveTicket = post<object>('erp-manage-ticket/v1/tickets/save')
export const getFormDetail = get<ById, OpenRecord>('erp-manage-ticket/v1/tickets/{id}/formDetail', pathOnly)
export const saveFollowUpRecord = post<object, OpenRecord>('erp-manage-ticket/v1/followupRecords/save')
export const saveQuotationRecord = post<object>('erp-manage-ticket/v1/quotationRecords/save')
export const saveValuationRecord = post<object>('erp-manage-ticket/v1/valuationRecords/save')
export const saveTicketDistribute = put<By<'id' | 'userId'>>(
  'erp-manage-ticket/v1/tickets/{id}/distribute',
  form,
)
export const saveTicketConsignment = put<SaveTicketConsignmentParams>(
  'erp-manage-ticket/v1/tickets/{id}/consignment',
)
export const getGroupSameCarStatInfo = post<GetGroupSameCarStatInfoParams, OpenRecord>(
  'erp-manage-vehicle/vehicle/getGroupSameCarStatInfo',
  form,
)
export const shareHelpSellPrice = post<ById, OpenRecord>(
  'erp-manage-ticket/v1/tickets/{id}/shareHelpSellPrice',
  pathOnly,
)
export const getCustomerTicket = post<Partial<By<'customerId' | 'storeId' | 'regionId'>>, OpenRecord[]>(
  'erp-manage-ticket/v1/tickets/app/pageList',
)
export const isExistSameVinInOtherStore = get<IsExistSameVinInOtherStoreParams, OpenRecord>(
  'erp-manage-ticket/v1/tickets/isExistSameVinInOtherStore',
)
export const ticketRejectValuation = put<TicketRejectValuationParams>(
  'erp-manage-ticket/v1/tickets/{ticketId}/rejectValuation',
  form,
)
export const checkTicketDone = get<By<'ticketId'>, OpenRecord>(
  'erp-manage-ticket/v1/followupRecords/{ticketId}/checkTicketDone',
  form,
)

export const ticketsReview = ({ id, body }: ById & { body: Review }) =>
  requestPut(fillPath('erp-manage-ticket/v1/tickets/{id}/review', { id }), body)
