import { form, get, silent, type Fields } from '../endpoint'

export const getHighLightConfigList = get<Fields<'modelId'>>(
  'erp-manage-basic/basicModelConfig/getHighLightConfigList',
  form,
)
export const getProvinceCityArea = get<object>('erp-manage-basic/basicArea/getProvinceCityArea')
export const getBasicVehicleType = get<void>(
  'erp-manage-basic/basicvehicletype/getBasicVehicleType',
  silent,
  form,
)
export const getBasicMianBrandList = get<void>('erp-manage-basic/basicMianBrand/getList', silent, form)
