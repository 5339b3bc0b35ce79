import { del, get, pathOnly, post, put } from '../endpoint'
import type { RecommendedCar } from '../types/carManage'
import type {
  IdFields,
  WithId,
  CustomerQuery,
  ConfigurableListQuery,
  LogRow,
  PageQuery,
  PeriodQuery,
  ScopeQuery,
} from '../types/common'
import type {
  CarsByDay,
  Customer,
  CustomerChoiceRow,
  CustomerRow,
  CustomerSummary,
  CustomerTag,
  FoundCustomer,
  LinkedCustomer,
  NewBusinessDay,
  NewBusinessQuery,
  SavedCustomer,
} from '../types/customerManage'

// Records of customers

export const customerList = post<ConfigurableListQuery, CustomerRow[]>(
  'erp-manage-customer/customerInfo/getPage',
)
export const getSimplePageList = post<PageQuery & { keywords?: string }, CustomerChoiceRow[]>(
  'erp-manage-customer/customerInfo/getSimplePage',
)
export const customerDetail = get<WithId, Customer>('erp-manage-customer/customerInfo/getDetails/{id}')
export const customerAdd = post<Customer, SavedCustomer>('erp-manage-customer/customerInfo/insert')
export const customerUpdate = put<Customer, SavedCustomer>('erp-manage-customer/customerInfo/update')
export const customerDelete = del<WithId>('erp-manage-customer/customerInfo/delete/{id}')
/** Searches a customer by phone number. If there is none, the response has no `phone`. */
export const getCustomerByPhone = get<{ phone: string }, FoundCustomer | null>(
  'erp-manage-customer/customerInfo/getByPhone/{phone}',
  pathOnly,
)
export const getPCOperateLog = post<CustomerQuery, LogRow[]>(
  'erp-manage-customer/customerInfo/getPCOperateLog',
)

const customerPaths = {
  purchaseClue: 'erp-manage-opportunity/v1/purchaseLeads/{id}/customerDetails',
  saleClue: 'erp-manage-opportunity/v1/saleLeads/{id}/customerDetails',
  assess: 'erp-manage-ticket/v1/tickets/{id}/customerDetails',
  purchaseOrder: 'erp-manage-order/purchaseOrder/{id}/customerDetails',
  saleOrder: 'erp-manage-order/v1/saleOrders/{id}/customerDetails',
  car: 'erp-manage-vehicle/vehicle/{id}/customerDetails',
  customer: 'erp-manage-customer/customerInfo/getCustomerInfoById/{id}',
}
export type CustomerDetailType = keyof typeof customerPaths
/** Loads the customer of a record. `type` names the kind of the record, `id` is its id. */
export const getCustomerDetail = get<WithId & { type: CustomerDetailType }, LinkedCustomer>(
  ({ type }) => customerPaths[type],
  pathOnly,
)

// Tags of a customer

export const customerTagDetail = get<WithId, CustomerTag[]>(
  'erp-manage-customer/customerTag/getByCustomerId/{id}',
)
export const customerTagAdd = post<IdFields<'customerId'> & { name: string }>(
  'erp-manage-customer/customerTag/insert',
)
export const customerTagDelete = del<WithId>('erp-manage-customer/customerTag/delete/{id}')

// Cars that a customer is interested in

export const getAttentionAndBrowseCont = post<
  IdFields<'customerId'> & ScopeQuery,
  { attentionCount: number; browseContCount: number }
>('erp-manage-customer/customerInfo/getAttentionAndBrowseCont')
export const getPCAttentionPage = post<CustomerQuery, CarsByDay[]>(
  'erp-manage-customer/customerInfo/getPCAttentionPage',
)
export const getPCBrowsePage = post<CustomerQuery, CarsByDay[]>(
  'erp-manage-customer/customerInfo/getPCBrowsePage',
)
/**
 * Recommends cars. `queryType` is a `RecommendationScope`. `extraInfo` contains the number of cars for both scopes.
 */
export const getPCRecommend = post<CustomerQuery & { queryType: number }, RecommendedCar[]>(
  'erp-manage-customer/customerInfo/getPCRecommend',
)
export const oneKeyTurnSalesLead = post<IdFields<'customerId'> & ScopeQuery & { type: 1 }>(
  'erp-manage-customer/turnLead/oneKeyTurnSalesLead',
)
export const getNewBusinessPage = post<NewBusinessQuery, NewBusinessDay[]>(
  'erp-manage-customer/customerInfo/getNewBusinessPage',
)

// The first screen of the customer module

export const getAllCustomer = get<ScopeQuery, CustomerSummary>('erp-manage-config/v1/list-types/all_customer')
export const getNewCustomerCount = get<ScopeQuery & PeriodQuery, number>(
  'erp-manage-config/v1/list/newCustomerCount',
)
