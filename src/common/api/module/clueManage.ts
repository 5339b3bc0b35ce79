import { del, form, get, pathOnly, post, put, type Fields } from '../endpoint'

export const statistics = get<object>('erp-manage-opportunity/v1/leads/statistics')
export const getClueList = post<object>('erp-manage-opportunity/v1/purchaseLeads/app/pageList')
export const getClueDetail = get<Fields<'id'>>('erp-manage-opportunity/v1/purchaseLeads/{id}', pathOnly)
export const getClueFormDetail = get<Fields<'id'>>(
  'erp-manage-opportunity/v1/purchaseLeads/{id}/formDetail',
  pathOnly,
)
export const saveClueDetail = post<object>('erp-manage-opportunity/v1/purchaseLeads/save')
export const getFollowUpList = get<Fields<'purchaseLeadId'>>(
  'erp-manage-opportunity/v1/purchaseLeadFollowups/pageList',
)
export const getLogsList = get<Fields<'purchaseLeadId'>>(
  'erp-manage-opportunity/v1/purchaseLeadLogs/pageList',
)
export const updateDistribute = put<Fields<'id' | 'userId' | 'followerId'>>(
  'erp-manage-opportunity/v1/purchaseLeads/{id}/distribute',
  form,
)
export const followUpSave = post<object>('erp-manage-opportunity/v1/purchaseLeadFollowups/save')
export const getSaleList = post<object>('erp-manage-opportunity/v1/saleLeads/app/pageList')
export const getSaleClueDetail = get<Fields<'id'>>('erp-manage-opportunity/v1/saleLeads/{id}', pathOnly)
export const getSaleFollowList = get<Fields<'saleLeadId'>>(
  'erp-manage-opportunity/v1/saleLeadFollowups/pageList',
)
export const getSaleLogList = get<Fields<'saleLeadId'>>('erp-manage-opportunity/v1/saleLeadLogs/pageList')
export const getSaleCarList = get<Fields<'saleLeadId' | 'type'>>(
  'erp-manage-opportunity/v1/attentionCars/pageList',
)
export const getSaleFormDetail = get<Fields<'id'>>(
  'erp-manage-opportunity/v1/saleLeads/{id}/formDetail',
  pathOnly,
)
export const saveSaleForm = post<object>('erp-manage-opportunity/v1/saleLeads/save')
export const saleClueDistribute = put<Fields<'id' | 'userId'>>(
  'erp-manage-opportunity/v1/saleLeads/{id}/distribute',
  form,
)
export const getSelectPageCar = post<
  Fields<
    | 'keywords'
    | 'brandId'
    | 'seriesId'
    | 'modelId'
    | 'year'
    | 'carTypeId'
    | 'carAgeStart'
    | 'carAgeEnd'
    | 'drivenDistanceStart'
    | 'drivenDistanceEnd'
    | 'suggestedSellingPriceStart'
    | 'suggestedSellingPriceEnd'
    | 'emissionStd'
    | 'exteriorColorId'
    | 'regionId'
    | 'storeId'
    | 'queryType'
    | 'type'
    | 'orderBy'
    | 'orderName'
    | 'pageNum'
    | 'pageSize'
  >
>('erp-manage-vehicle/vehicle/getSelectPage')
export const saveSaleFollowUp = post<object>('erp-manage-opportunity/v1/saleLeadFollowups/save')
export const getMatchCustomerList = post<Fields<'brandId' | 'storeId' | 'pageNum' | 'pageSize'>>(
  'erp-manage-opportunity/v1/saleLeads/getMatchCustomerList',
)
export const turnSalesLead = post<Fields<'customerId' | 'vehicleId' | 'type'>>(
  'erp-manage-customer/turnLead/turnSalesLead',
)
export const deletePurchaseClue = del<Fields<'id'>>('erp-manage-opportunity/v1/purchaseLeads/{id}', pathOnly)
export const deleteSaleClue = del<Fields<'id'>>('erp-manage-opportunity/v1/saleLeads/{id}', pathOnly)
export const getPurchaseClueTaskPageList = post<object>(
  'erp-manage-opportunity/v2/purchaseLeads/taskPageList',
  form,
)
export const getSaleClueTaskPageList = post<object>('erp-manage-opportunity/v2/saleLeads/taskPageList', form)
export const getTicketTaskPageList = post<object>('erp-manage-ticket/v2/tickets/taskPageList', form)
