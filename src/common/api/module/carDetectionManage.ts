import { form, get, pathOnly, post, put, type Fields } from '../endpoint'

export const getDetectStatus = get<Fields<'service' | 'id'>>(
  '{service}/evaluateDetect/getDetectStatus/{id}',
  pathOnly,
)
export const detectOneKey = put<Fields<'service' | 'id'>>('{service}/evaluateDetect/oneKey/{id}', pathOnly)
export const getDetectItem = get<Fields<'service' | 'id' | 'areaId'>>(
  '{service}/evaluateDetect/getDetectItem/{id}/{areaId}',
  pathOnly,
)
export const saveDetect = post<
  Fields<'service' | 'areaId' | 'vehicleId' | 'ticketId' | 'detectItem' | 'type' | 'imageDeleteIds'>
>('{service}/evaluateDetect/saveDetect')
export const getVehicleModelConfig = get<Fields<'service' | 'id' | 'modelId' | 'type'>>(
  '{service}/modelConfig/getVehicleModelConfig/',
  form,
)
export const saveModelConfig = post<Fields<'service' | 'configItemList' | 'id' | 'type' | 'modelId'>>(
  '{service}/modelConfig/saveModelConfig',
)
export const getDetectionResult = get<Fields<'service' | 'id'>>(
  '{service}/evaluateDetect/getResult/{id}',
  pathOnly,
)
