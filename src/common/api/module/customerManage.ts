import { del, get, pathOnly, post, put, type Fields } from '../endpoint'

export const customerList = post<object>('erp-manage-customer/customerInfo/getPage')
export const customerDetail = get<Fields<'id'>>('erp-manage-customer/customerInfo/getDetails/{id}')
export const customerAdd = post<object>('erp-manage-customer/customerInfo/insert')
export const customerUpdate = put<object>('erp-manage-customer/customerInfo/update')
export const customerDelete = del<Fields<'id'>>('erp-manage-customer/customerInfo/delete/{id}')
export const customerTagDetail = get<Fields<'id'>>('erp-manage-customer/customerTag/getByCustomerId/{id}')
export const customerTagAdd = post<Fields<'customerId' | 'name'>>('erp-manage-customer/customerTag/insert')
export const customerTagDelete = del<Fields<'id'>>('erp-manage-customer/customerTag/delete/{id}')
export const getPCBrowsePage = post<object>('erp-manage-customer/customerInfo/getPCBrowsePage')
export const getPCAttentionPage = post<object>('erp-manage-customer/customerInfo/getPCAttentionPage')
export const oneKeyTurnSalesLead = post<Fields<'customerId' | 'type' | 'storeId' | 'regionId'>>(
  'erp-manage-customer/turnLead/oneKeyTurnSalesLead',
)
export const getPCOperateLog = post<object>('erp-manage-customer/customerInfo/getPCOperateLog')
export const getPCRecommend = post<Fields<'queryType'>>('erp-manage-customer/customerInfo/getPCRecommend')
export const getCustomerByPhone = get<Fields<'phone'>>(
  'erp-manage-customer/customerInfo/getByPhone/{phone}',
  pathOnly,
)
export const getCustomerDetail = get<void>('chosen by `type`, see below', pathOnly)
export const getNewBusinessPage = post<
  Fields<'beginDate' | 'endDate' | 'order' | 'sourceCode' | 'storeId' | 'regionId' | 'pageNum' | 'pageSize'>
>('erp-manage-customer/customerInfo/getNewBusinessPage')
export const getAttentionAndBrowseCont = post<Fields<'customerId' | 'storeId' | 'regionId'>>(
  'erp-manage-customer/customerInfo/getAttentionAndBrowseCont',
)
export const getAllCustomer = get<Fields<'storeId' | 'regionId'>>(
  'erp-manage-config/v1/list-types/all_customer',
)
export const getNewCustomerCount = get<Fields<'storeId' | 'regionId' | 'beginDate' | 'endDate'>>(
  'erp-manage-config/v1/list/newCustomerCount',
)
export const getSimplePageList = post<Fields<'keywords' | 'pageNum' | 'pageSize'>>(
  'erp-manage-customer/customerInfo/getSimplePage',
)
