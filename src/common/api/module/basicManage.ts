import { form, get, silent } from '../endpoint'
import type { TreeNode } from '@/store'
import type { By, OpenRecord } from '../types/common'

export const getHighLightConfigList = get<Partial<By<'modelId'>>, OpenRecord>(
  'erp-manage-basic/basicModelConfig/getHighLightConfigList',
  form,
)
export const getProvinceCityArea = get<object, TreeNode[]>('erp-manage-basic/basicArea/getProvinceCityArea')
export const getBasicVehicleType = get<void, OpenRecord>(
  'erp-manage-basic/basicvehicletype/getBasicVehicleType',
  silent,
  form,
)
export const getBasicMianBrandList = get<void, OpenRecord>(
  'erp-manage-basic/basicMianBrand/getList',
  silent,
  form,
)
