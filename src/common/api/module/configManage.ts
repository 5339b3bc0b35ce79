import { del, form, get, pathOnly, post, put, silent, type Fields } from '../endpoint'

export const listType = get<Fields<'typeCode' | 'storeId' | 'regionId'>>('erp-manage-config/v1/list-types')
export const configList = get<Fields<'typeCode'>>('erp-manage-config/v1/list')
export const configCopy = post<Fields<'listId'>>('erp-manage-config/v1/list/{listId}/copy')
export const configDetail = get<Fields<'listId' | 'typeCode'>>('erp-manage-config/v1/list/detail')
export const configDelete = del<Fields<'listId'>>('erp-manage-config/v1/list/{listId}')
export const configSave = post<Fields<'listDefinition'>>('erp-manage-config/v1/list/save')
export const configSort = put<Fields<'listIds' | 'typeCode'>>('erp-manage-config/v1/list/sort')
export const configFieldsFilter = get<Fields<'listId' | 'typeCode'>>('erp-manage-config/v1/fields/filter')
export const saveFilterConfig = put<Fields<'listId' | 'list'>>(
  'erp-manage-config/v1/list/{listId}/filterConfig',
)
export const getSortField = get<Fields<'typeCode'>>('erp-manage-config/v1/fields/sort')
export const getFields = get<Fields<'listId'>>('erp-manage-config/v1/list/{listId}/fields', pathOnly)
export const getIntentionLevel = get<Fields<'regionId' | 'type'>>(
  'erp-manage-config/configCustomerLevel/list',
)
export const getFileConfig = get<Fields<'fromCode'>>(
  'erp-manage-config/configFile/getByFormCode/{fromCode}',
  pathOnly,
)
export const getConfigSiblingList = get<Fields<'id'>>('erp-manage-config/v1/list/{id}/siblingList', pathOnly)
export const getConfigDetection = get<void>('erp-manage-config/configBusiness/getConfig', silent)
export const getConfigReadinessItem = get<void>('erp-manage-config/configReadinessItem/getList', pathOnly)
export const getUserInStockListId = get<void>('erp-manage-config/v1/list/getUserInStockListId', pathOnly)
export const getHomeShareTemplateTop = get<object>('erp-manage-config/configShareTemplate/getHomeList')
export const getShareTemplateList = post<
  Fields<'type' | 'secondType' | 'orderType' | 'pageNum' | 'pageSize'>
>('erp-manage-config/configShareTemplate/getPage')
export const getShareTemplateDetail = get<Fields<'id'>>(
  'erp-manage-config/configShareTemplate/getDetails/{id}',
  pathOnly,
)
export const getMarketingTool = get<object>('erp-manage-config/configShareTemplate/getMarketingTool', form)
export const getDictionaryList = get<Fields<'parentCode'>>(
  'erp-manage-config/configShareTemplate/app/getDictionaryList',
  form,
)
export const getBrandDivisionList = get<Fields<'tenantId'>>('erp-manage-config/brandDivision/getList', form)
