import type { TreeNode } from '@/common/api/types/common'
import type { DictionaryItem } from '@/common/api/types/configManage'
import { asForm, get, scopeOnly, hideLoading } from '../endpoint'
import type { IdFields } from '../types/common'

export const getProvinceCityArea = get<void, TreeNode[]>(
  'erp-manage-basic/basicArea/getProvinceCityArea',
  scopeOnly,
)
/**
 * The equipment of a car model that can be highlighted in a quotation. Items with `checked` 1 are selected by
 * default.
 */
export const getHighLightConfigList = get<IdFields<'modelId'>, { label: string; checked: 0 | 1 }[]>(
  'erp-manage-basic/basicModelConfig/getHighLightConfigList',
  asForm,
)
export const getBasicVehicleType = get<void, DictionaryItem[]>(
  'erp-manage-basic/basicvehicletype/getBasicVehicleType',
  hideLoading,
  asForm,
)
export const getBasicMianBrandList = get<void, DictionaryItem[]>(
  'erp-manage-basic/basicMianBrand/getList',
  hideLoading,
  asForm,
)
