import type { Id } from '@/common/api/types/common'
import type { AppConfigInfo, DictionaryItem } from '@/common/api/types/configManage'
import { del, fillPath, asForm, get, pathOnly, post, put, hideLoading } from '../endpoint'
import { requestPut } from '../request'
import type { IdFields, WithId, ScopeQuery } from '../types/common'
import type {
  DisplayField,
  FieldChoice,
  FilterField,
  IntentionLevel,
  IntentionLevelType,
  ListDefinition,
  ListDefinitionForm,
  ListFields,
  ListTypeCard,
  ManagedView,
  MarketTemplate,
  MarketTemplateDetail,
  MarketTemplateQuery,
  MarketingTool,
  PhotoSlot,
  PosterCategory,
  ReadinessItem,
  SiblingListItem,
} from '../types/configManage'

export const getConfigDetection = get<void, AppConfigInfo>(
  'erp-manage-config/configBusiness/getConfig',
  hideLoading,
)

// Configurable lists

/**
 * Loads the cards of a module home. `typeCode` is "vehicle", "clew", "customer", "ticket", "order", "finance",
 * "auction" or "syncthird".
 */
export const listType = get<ScopeQuery & { typeCode: string }, ListTypeCard[]>(
  'erp-manage-config/v1/list-types',
)
export const getConfigSiblingList = get<WithId, SiblingListItem[]>(
  'erp-manage-config/v1/list/{id}/siblingList',
  pathOnly,
)
export const getFields = get<IdFields<'listId'>, ListFields>(
  'erp-manage-config/v1/list/{listId}/fields',
  pathOnly,
)
/** Saves the filter fields of a view. The body of the request is the list itself, not an object. */
export const saveFilterConfig = ({ listId, list }: IdFields<'listId'> & { list: FilterField[] }) =>
  requestPut(fillPath('erp-manage-config/v1/list/{listId}/filterConfig', { listId }), list)
/** Returns the id of the user's view "在库", which contains the cars in stock. */
export const getUserInStockListId = get<void, Id>('erp-manage-config/v1/list/getUserInStockListId', pathOnly)

// Editor of configurable lists

export const configList = get<{ typeCode: string }, ManagedView[]>('erp-manage-config/v1/list')
export const configSort = put<{ typeCode: string; listIds: Id[] }>('erp-manage-config/v1/list/sort')
export const configCopy = post<IdFields<'listId'>>('erp-manage-config/v1/list/{listId}/copy')
export const configDelete = del<IdFields<'listId'>>('erp-manage-config/v1/list/{listId}')
export const configDetail = get<IdFields<'listId'> & { typeCode: string }, ListDefinition>(
  'erp-manage-config/v1/list/detail',
)
export const configSave = post<ListDefinitionForm>('erp-manage-config/v1/list/save')
export const configFieldsFilter = get<IdFields<'listId'> & { typeCode: string }, FieldChoice<FilterField>>(
  'erp-manage-config/v1/fields/filter',
)
export const getSortField = get<{ typeCode: string }, DisplayField[]>('erp-manage-config/v1/fields/sort')

// Options and photo slots of forms

/** Loads the intention levels of a region, which differ between leads and tickets. */
export const getIntentionLevel = get<{ regionId?: Id; type: IntentionLevelType }, IntentionLevel[]>(
  'erp-manage-config/configCustomerLevel/list',
)
export const getFileConfig = get<{ fromCode: string }, PhotoSlot[]>(
  'erp-manage-config/configFile/getByFormCode/{fromCode}',
  pathOnly,
)
export const getConfigReadinessItem = get<void, ReadinessItem[]>(
  'erp-manage-config/configReadinessItem/getList',
  pathOnly,
)
export const getBrandDivisionList = get<{ tenantId: '' }, DictionaryItem[]>(
  'erp-manage-config/brandDivision/getList',
  asForm,
)

// Templates for topics and posters

export const getMarketingTool = get<void, MarketingTool>(
  'erp-manage-config/configShareTemplate/getMarketingTool',
  asForm,
)
export const getHomeShareTemplateTop = get<void, MarketTemplate[]>(
  'erp-manage-config/configShareTemplate/getHomeList',
  pathOnly,
)
export const getShareTemplateList = post<MarketTemplateQuery, MarketTemplate[]>(
  'erp-manage-config/configShareTemplate/getPage',
)
export const getShareTemplateDetail = get<WithId, MarketTemplateDetail>(
  'erp-manage-config/configShareTemplate/getDetails/{id}',
  pathOnly,
)
/** Loads the categories of posters. */
export const getDictionaryList = get<{ parentCode: 3 }, PosterCategory[]>(
  'erp-manage-config/configShareTemplate/app/getDictionaryList',
  asForm,
)
