import { del, fillPath, form, get, pathOnly, post, put, silent } from '../endpoint'
import { requestPut } from '../request'
import type { AppConfigInfo } from '@/store'
import type { By, ById, OpenRecord } from '../types/common'
import type {
  ConfigDetailParams,
  ConfigFieldsFilterParams,
  ConfigListParams,
  ConfigSaveParams,
  ConfigSortParams,
  FilterField,
  GetDictionaryListParams,
  GetFileConfigParams,
  GetIntentionLevelParams,
  GetShareTemplateListParams,
  GetSortFieldParams,
  ListDefinition,
  ListFields,
  ListTypeCard,
  ListTypeParams,
  MarketTemplate,
  PhotoSlot,
  SiblingListItem,
} from '../types/configManage'

export const listType = get<ListTypeParams, ListTypeCard[]>('erp-manage-config/v1/list-types')
export const configList = get<ConfigListParams, OpenRecord>('erp-manage-config/v1/list')
export const configCopy = post<By<'listId'>>('erp-manage-config/v1/list/{listId}/copy')
export const configDetail = get<ConfigDetailParams, ListDefinition>('erp-manage-config/v1/list/detail')
export const configDelete = del<By<'listId'>>('erp-manage-config/v1/list/{listId}')
export const configSave = post<ConfigSaveParams>('erp-manage-config/v1/list/save')
export const configSort = put<ConfigSortParams>('erp-manage-config/v1/list/sort')
export const configFieldsFilter = get<ConfigFieldsFilterParams, OpenRecord>(
  'erp-manage-config/v1/fields/filter',
)
/** Keeps the filter fields of a view; the list itself is what is sent. */
export const saveFilterConfig = ({ listId, list }: By<'listId'> & { list: FilterField[] }) =>
  requestPut(fillPath('erp-manage-config/v1/list/{listId}/filterConfig', { listId }), list)
export const getSortField = get<GetSortFieldParams, OpenRecord>('erp-manage-config/v1/fields/sort')
export const getFields = get<By<'listId'>, ListFields>('erp-manage-config/v1/list/{listId}/fields', pathOnly)
export const getIntentionLevel = get<GetIntentionLevelParams, OpenRecord>(
  'erp-manage-config/configCustomerLevel/list',
)
export const getFileConfig = get<GetFileConfigParams, PhotoSlot[]>(
  'erp-manage-config/configFile/getByFormCode/{fromCode}',
  pathOnly,
)
export const getConfigSiblingList = get<ById, SiblingListItem[]>(
  'erp-manage-config/v1/list/{id}/siblingList',
  pathOnly,
)
export const getConfigDetection = get<void, AppConfigInfo>(
  'erp-manage-config/configBusiness/getConfig',
  silent,
)
export const getConfigReadinessItem = get<void, OpenRecord>(
  'erp-manage-config/configReadinessItem/getList',
  pathOnly,
)
export const getUserInStockListId = get<void, OpenRecord>(
  'erp-manage-config/v1/list/getUserInStockListId',
  pathOnly,
)
export const getHomeShareTemplateTop = get<object, MarketTemplate[]>(
  'erp-manage-config/configShareTemplate/getHomeList',
)
export const getShareTemplateList = post<GetShareTemplateListParams, OpenRecord[]>(
  'erp-manage-config/configShareTemplate/getPage',
)
export const getShareTemplateDetail = get<ById, OpenRecord>(
  'erp-manage-config/configShareTemplate/getDetails/{id}',
  pathOnly,
)
export const getMarketingTool = get<object, OpenRecord>(
  'erp-manage-config/configShareTemplate/getMarketingTool',
  form,
)
export const getDictionaryList = get<GetDictionaryListParams, OpenRecord>(
  'erp-manage-config/configShareTemplate/app/getDictionaryList',
  form,
)
export const getBrandDivisionList = get<Partial<By<'tenantId'>>, OpenRecord>(
  'erp-manage-config/brandDivision/getList',
  form,
)
