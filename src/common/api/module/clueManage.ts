import type { Id } from '@/common/api/types/common'
import { del, fillPath, asForm, get, pathOnly, post, put } from '../endpoint'
import { requestPut } from '../request'
import type { CarOfInterest } from '../types/carManage'
import type {
  PurchaseLead,
  PurchaseLeadFollowUpForm,
  PurchaseLeadForm,
  LeadRow,
  SaleLead,
  SaleLeadFollowUpForm,
  SaleLeadForm,
  StockCarQuery,
} from '../types/clueManage'
import type {
  IdFields,
  WithId,
  FollowUpRow,
  ConfigurableListQuery,
  LogRow,
  PageQuery,
  RecordTabQuery,
  Review,
  TodoData,
  TodoQuery,
} from '../types/common'
import type { MatchedCustomer } from '../types/customerManage'
import type { TicketRow } from '../types/ticketManage'

export const statistics = get<object>('erp-manage-opportunity/v1/leads/statistics')

// Purchase leads: customers who want to sell a car

export const getClueList = post<ConfigurableListQuery, LeadRow[]>(
  'erp-manage-opportunity/v1/purchaseLeads/app/pageList',
)
export const getClueDetail = get<WithId, PurchaseLead>(
  'erp-manage-opportunity/v1/purchaseLeads/{id}',
  pathOnly,
)
export const getClueFormDetail = get<WithId, PurchaseLeadForm>(
  'erp-manage-opportunity/v1/purchaseLeads/{id}/formDetail',
  pathOnly,
)
export const saveClueDetail = post<PurchaseLeadForm>('erp-manage-opportunity/v1/purchaseLeads/save')
export const deletePurchaseClue = del<WithId>('erp-manage-opportunity/v1/purchaseLeads/{id}', pathOnly)
/** Assigns a lead to another staff member. The server expects their id in both `userId` and `followerId`. */
export const updateDistribute = put<IdFields<'id' | 'userId' | 'followerId'>>(
  'erp-manage-opportunity/v1/purchaseLeads/{id}/distribute',
  asForm,
)
export const getFollowUpList = get<RecordTabQuery<'purchaseLeadId'>, FollowUpRow[]>(
  'erp-manage-opportunity/v1/purchaseLeadFollowups/pageList',
)
export const followUpSave = post<PurchaseLeadFollowUpForm, Id | null>(
  'erp-manage-opportunity/v1/purchaseLeadFollowups/save',
)
export const getLogsList = get<RecordTabQuery<'purchaseLeadId'>, LogRow[]>(
  'erp-manage-opportunity/v1/purchaseLeadLogs/pageList',
)
export const updateReview = ({ id, body }: WithId & { body: Review }) =>
  requestPut(fillPath('erp-manage-opportunity/v1/purchaseLeads/{id}/review', { id }), body)

// Sales leads: customers who want to buy a car

export const getSaleList = post<ConfigurableListQuery, LeadRow[]>(
  'erp-manage-opportunity/v1/saleLeads/app/pageList',
)
export const getSaleClueDetail = get<WithId, SaleLead>('erp-manage-opportunity/v1/saleLeads/{id}', pathOnly)
export const getSaleFormDetail = get<WithId, SaleLeadForm>(
  'erp-manage-opportunity/v1/saleLeads/{id}/formDetail',
  pathOnly,
)
export const saveSaleForm = post<SaleLeadForm>('erp-manage-opportunity/v1/saleLeads/save')
export const deleteSaleClue = del<WithId>('erp-manage-opportunity/v1/saleLeads/{id}', pathOnly)
export const saleClueDistribute = put<IdFields<'id' | 'userId'>>(
  'erp-manage-opportunity/v1/saleLeads/{id}/distribute',
  asForm,
)
export const getSaleFollowList = get<RecordTabQuery<'saleLeadId'>, FollowUpRow[]>(
  'erp-manage-opportunity/v1/saleLeadFollowups/pageList',
)
export const saveSaleFollowUp = post<SaleLeadFollowUpForm, Id | null>(
  'erp-manage-opportunity/v1/saleLeadFollowups/save',
)
export const getSaleLogList = get<RecordTabQuery<'saleLeadId'>, LogRow[]>(
  'erp-manage-opportunity/v1/saleLeadLogs/pageList',
)
export const getSaleCarList = get<RecordTabQuery<'saleLeadId'> & { type: number }, CarOfInterest[]>(
  'erp-manage-opportunity/v1/attentionCars/pageList',
)
export const saleClueReview = ({ id, body }: WithId & { body: Review }) =>
  requestPut(fillPath('erp-manage-opportunity/v1/saleLeads/{id}/review', { id }), body)

// Cars that match a customer, and customers who match a car

export const getSelectPageCar = post<StockCarQuery, CarOfInterest[]>(
  'erp-manage-vehicle/vehicle/getSelectPage',
)
/** Returns customers who want to buy a car of this brand. */
export const getMatchCustomerList = post<PageQuery & { brandId?: Id; storeId?: Id }, MatchedCustomer[]>(
  'erp-manage-opportunity/v1/saleLeads/getMatchCustomerList',
)
export const turnSalesLead = post<IdFields<'customerId' | 'vehicleId'> & { type: 1 }>(
  'erp-manage-customer/turnLead/turnSalesLead',
)

// The to-do screen

export const getPurchaseClueTaskPageList = post<TodoQuery, TodoData<LeadRow>>(
  'erp-manage-opportunity/v2/purchaseLeads/taskPageList',
  asForm,
)
export const getSaleClueTaskPageList = post<TodoQuery, TodoData<LeadRow>>(
  'erp-manage-opportunity/v2/saleLeads/taskPageList',
  asForm,
)
export const getTicketTaskPageList = post<TodoQuery, TodoData<TicketRow>>(
  'erp-manage-ticket/v2/tickets/taskPageList',
  asForm,
)
