import { del, fillPath, get, pathOnly, post, put } from '../endpoint'
import { requestGet } from '../request'
import type { By, ById, OpenRecord } from '../types/common'
import type {
  CustomerInfo,
  CustomerTagAddParams,
  GetCustomerByPhoneParams,
  GetNewBusinessPageParams,
  GetNewCustomerCountParams,
  GetPCRecommendParams,
  GetSimplePageListParams,
  OneKeyTurnSalesLeadParams,
} from '../types/customerManage'

export const customerList = post<object, OpenRecord[]>('erp-manage-customer/customerInfo/getPage')
export const customerDetail = get<ById, OpenRecord>('erp-manage-customer/customerInfo/getDetails/{id}')
export const customerAdd = post<object, OpenRecord>('erp-manage-customer/customerInfo/insert')
export const customerUpdate = put<object, OpenRecord>('erp-manage-customer/customerInfo/update')
export const customerDelete = del<ById>('erp-manage-customer/customerInfo/delete/{id}')
export const customerTagDetail = get<ById, OpenRecord>('erp-manage-customer/customerTag/getByCustomerId/{id}')
export const customerTagAdd = post<CustomerTagAddParams>('erp-manage-customer/customerTag/insert')
export const customerTagDelete = del<ById>('erp-manage-customer/customerTag/delete/{id}')
export const getPCBrowsePage = post<object, OpenRecord[]>('erp-manage-customer/customerInfo/getPCBrowsePage')
export const getPCAttentionPage = post<object, OpenRecord[]>(
  'erp-manage-customer/customerInfo/getPCAttentionPage',
)
export const oneKeyTurnSalesLead = post<OneKeyTurnSalesLeadParams>(
  'erp-manage-customer/turnLead/oneKeyTurnSalesLead',
)
export const getPCOperateLog = post<object, OpenRecord[]>('erp-manage-customer/customerInfo/getPCOperateLog')
export const getPCRecommend = post<GetPCRecommendParams, OpenRecord[]>(
  'erp-manage-customer/customerInfo/getPCRecommend',
)
export const getCustomerByPhone = get<GetCustomerByPhoneParams, CustomerInfo | null>(
  'erp-manage-customer/customerInfo/getByPhone/{phone}',
  pathOnly,
)
const customerPlaces = {
  purchaseClue: 'erp-manage-opportunity/v1/purchaseLeads/{id}/customerDetails',
  saleClue: 'erp-manage-opportunity/v1/saleLeads/{id}/customerDetails',
  assess: 'erp-manage-ticket/v1/tickets/{id}/customerDetails',
  purchaseOrder: 'erp-manage-order/purchaseOrder/{id}/customerDetails',
  saleOrder: 'erp-manage-order/v1/saleOrders/{id}/customerDetails',
  car: 'erp-manage-vehicle/vehicle/{id}/customerDetails',
  customer: 'erp-manage-customer/customerInfo/getCustomerInfoById/{id}',
}
export type CustomerDetailType = keyof typeof customerPlaces

/** The customer of a record of any kind. */
export const getCustomerDetail = ({ id, type }: ById & { type: CustomerDetailType }) =>
  requestGet<CustomerInfo>(fillPath(customerPlaces[type], { id }))
export const getNewBusinessPage = post<GetNewBusinessPageParams, OpenRecord[]>(
  'erp-manage-customer/customerInfo/getNewBusinessPage',
)
export const getAttentionAndBrowseCont = post<Partial<By<'customerId' | 'storeId' | 'regionId'>>, OpenRecord>(
  'erp-manage-customer/customerInfo/getAttentionAndBrowseCont',
)
export const getAllCustomer = get<Partial<By<'storeId' | 'regionId'>>, OpenRecord>(
  'erp-manage-config/v1/list-types/all_customer',
)
export const getNewCustomerCount = get<GetNewCustomerCountParams, OpenRecord>(
  'erp-manage-config/v1/list/newCustomerCount',
)
export const getSimplePageList = post<GetSimplePageListParams, OpenRecord[]>(
  'erp-manage-customer/customerInfo/getSimplePage',
)
