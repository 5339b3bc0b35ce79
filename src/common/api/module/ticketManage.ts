/*
 * Declares the calls for tickets, which stand for cars that the dealer may buy, and for what is
 * recorded on them: follow-ups, inquiries, valuations, quotations and consignments. A ticket is
 * loaded, saved, assigned and reviewed by its own id. The records that belong to it are listed by
 * `ticketId`, so the same value travels under two names. One call at the end goes to the vehicle
 * service for statistics.
 */
import type { Id } from '@/common/api/types/common'
import { del, fillPath, asForm, get, pathOnly, post, put } from '../endpoint'
import { requestPut } from '../request'
import type { SameModelStatistics } from '../types/carManage'
import type {
  IdFields,
  WithId,
  FollowUpRow,
  ConfigurableListQuery,
  LogRow,
  PageQuery,
  RecordTabQuery,
  Review,
  ScopeQuery,
} from '../types/common'
import type {
  ConsignmentForm,
  Inquiry,
  Ticket,
  TicketFollowUpForm,
  TicketForm,
  TicketQuotation,
  TicketQuotationForm,
  TicketRow,
  Valuation,
  ValuationForm,
  ValuationType,
} from '../types/ticketManage'

// Tickets: cars that the dealer may buy

export const getTicketList = post<ConfigurableListQuery, TicketRow[]>(
  'erp-manage-ticket/v1/tickets/app/pageList',
)
/**
 * Uses the same path as getTicketList, but narrows the list to one customer and makes the paging
 * fields optional. A change of the path must be made in both.
 */
export const getCustomerTicket = post<IdFields<'customerId'> & ScopeQuery & Partial<PageQuery>, TicketRow[]>(
  'erp-manage-ticket/v1/tickets/app/pageList',
)
export const getTicketDetail = get<WithId, Ticket>('erp-manage-ticket/v1/tickets/{id}', pathOnly)
/**
 * Loads the editable form, the type that saveTicket accepts. getTicketDetail returns a different
 * type, which isn't meant for saving.
 */
export const getFormDetail = get<WithId, TicketForm>('erp-manage-ticket/v1/tickets/{id}/formDetail', pathOnly)
export const saveTicket = post<TicketForm>('erp-manage-ticket/v1/tickets/save')
export const deleteTicket = del<WithId>('erp-manage-ticket/v1/tickets/{id}', pathOnly)
/**
 * `id` is the ticket and fills the path; `userId` is the staff member who gets it.
 */
export const saveTicketDistribute = put<IdFields<'id' | 'userId'>>(
  'erp-manage-ticket/v1/tickets/{id}/distribute',
  asForm,
)
export const getLogList = get<RecordTabQuery<'ticketId'>, LogRow[]>(
  'erp-manage-ticket/v1/ticketLogs/pageList',
)
/** Whether another store has a ticket for the same car. */
export const isExistSameVinInOtherStore = get<{ vin: string; storeId?: Id; ticketId?: Id }, boolean>(
  'erp-manage-ticket/v1/tickets/isExistSameVinInOtherStore',
)
/**
 * The id belongs in the path and the review alone is the body, so the two are passed separately.
 * With the id '12' the review goes to `erp-manage-ticket/v1/tickets/12/review`.
 */
export const ticketsReview = ({ id, body }: WithId & { body: Review }) =>
  requestPut(fillPath('erp-manage-ticket/v1/tickets/{id}/review', { id }), body)

// Follow-ups of a ticket

export const getFollowList = get<RecordTabQuery<'ticketId'>, FollowUpRow[]>(
  'erp-manage-ticket/v1/followupRecords/pageList',
)
/**
 * Returns an id or null, so callers must not rely on getting an id after a successful save.
 */
export const saveFollowUpRecord = post<TicketFollowUpForm, Id | null>(
  'erp-manage-ticket/v1/followupRecords/save',
)
/** Whether the ticket is still open. Otherwise the app does not search for major accidents of the car. */
export const checkTicketDone = get<IdFields<'ticketId'>, boolean>(
  'erp-manage-ticket/v1/followupRecords/{ticketId}/checkTicketDone',
  asForm,
)

// Inquiries, valuations and quotations

export const getInquiryList = get<RecordTabQuery<'ticketId'>, Inquiry[]>(
  'erp-manage-ticket/v1/inquiryRecords/pageList',
)
/**
 * Although this is a POST, the ticket id in the path is the only input.
 */
export const shareHelpSellPrice = post<WithId, { id: string; path: string; type: number }>(
  'erp-manage-ticket/v1/tickets/{id}/shareHelpSellPrice',
  pathOnly,
)
/** Loads the valuations of a ticket. Without a `type`, the list also contains purchase prices. */
export const getValuationList = get<
  RecordTabQuery<'ticketId'> & { type?: typeof ValuationType.request },
  Valuation[]
>('erp-manage-ticket/v1/valuationRecords/pageList')
export const saveValuationRecord = post<ValuationForm>('erp-manage-ticket/v1/valuationRecords/save')
/**
 * Takes the ticket's id, not that of a valuation: the rejection, with its remark, applies to the
 * ticket.
 */
export const ticketRejectValuation = put<IdFields<'ticketId'> & { remark: string }>(
  'erp-manage-ticket/v1/tickets/{ticketId}/rejectValuation',
  asForm,
)
export const getQuotationList = get<RecordTabQuery<'ticketId'>, TicketQuotation[]>(
  'erp-manage-ticket/v1/quotationRecords/pageList',
)
export const saveQuotationRecord = post<TicketQuotationForm>('erp-manage-ticket/v1/quotationRecords/save')
/**
 * The consignment form must include the ticket's id, since it is the only source for {id}.
 */
export const saveTicketConsignment = put<ConsignmentForm>('erp-manage-ticket/v1/tickets/{id}/consignment')
/**
 * Goes to `erp-manage-vehicle`, not the ticket service. Brand and series are passed by name, not
 * by id, and both are optional.
 */
export const getGroupSameCarStatInfo = post<{ brandName?: string; seriesName?: string }, SameModelStatistics>(
  'erp-manage-vehicle/vehicle/getGroupSameCarStatInfo',
  asForm,
)
