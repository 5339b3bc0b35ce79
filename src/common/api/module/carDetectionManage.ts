import { fillPath } from '../endpoint'
import { requestGet, requestPost, requestPut } from '../request'
import type { ById, OpenRecord } from '../types/common'
import type { ConfigGroup, ConfigParams, DetectItem, SaveDetectParams } from '../types/carDetectionManage'

/** "car" or "vehicle" for a stock car; any other kind is a valuation work order. */
interface ByKind {
  type: string
}

const service = ({ type }: ByKind) =>
  type === 'car' || type === 'vehicle' ? 'erp-manage-vehicle' : 'erp-manage-ticket'

/** The path alone goes out; `type` only picks the service. */
const place = (path: string, params: ByKind & ById) => fillPath(`${service(params)}/${path}`, params)

export const getDetectStatus = (params: ByKind & ById) =>
  requestGet<OpenRecord[]>(place('evaluateDetect/getDetectStatus/{id}', params))
export const detectOneKey = (params: ByKind & ById) => requestPut(place('evaluateDetect/oneKey/{id}', params))
export const getDetectItem = (params: ByKind & ById & { areaId: string | number }) =>
  requestGet<DetectItem[]>(place('evaluateDetect/getDetectItem/{id}/{areaId}', params))
export const saveDetect = (params: ByKind & SaveDetectParams) =>
  requestPost(`${service(params)}/evaluateDetect/saveDetect`, params)
export const getVehicleModelConfig = (params: ByKind & ConfigParams) =>
  requestGet<ConfigGroup[]>(`${service(params)}/modelConfig/getVehicleModelConfig/`, {
    ...params,
    header: { 'content-type': 'application/x-www-form-urlencoded' },
  })
export const saveModelConfig = (params: ByKind & ConfigParams & { configItemList: unknown[] }) =>
  requestPost(`${service(params)}/modelConfig/saveModelConfig`, params)
export const getDetectionResult = (params: ByKind & ById) =>
  requestGet<OpenRecord | null>(place('evaluateDetect/getResult/{id}', params))
