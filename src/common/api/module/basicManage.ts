import type { TreeNode } from '@/common/api/types/common'
import type { DictionaryItem } from '@/common/api/types/configManage'
import { form, get, scopeOnly, silent } from '../endpoint'
import type { By } from '../types/common'

export const getProvinceCityArea = get<void, TreeNode[]>(
  'erp-manage-basic/basicArea/getProvinceCityArea',
  scopeOnly,
)
/** What is worth mentioning of a model; 1 is chosen from the start. */
export const getHighLightConfigList = get<By<'modelId'>, { label: string; checked: 0 | 1 }[]>(
  'erp-manage-basic/basicModelConfig/getHighLightConfigList',
  form,
)
export const getBasicVehicleType = get<void, DictionaryItem[]>(
  'erp-manage-basic/basicvehicletype/getBasicVehicleType',
  silent,
  form,
)
export const getBasicMianBrandList = get<void, DictionaryItem[]>(
  'erp-manage-basic/basicMianBrand/getList',
  silent,
  form,
)
