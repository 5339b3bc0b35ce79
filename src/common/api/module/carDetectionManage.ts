import { asForm, get, pathOnly, post, put } from '../endpoint'
import type { IdFields } from '../types/common'
import type {
  ConfigGroup,
  ConfigItem,
  ConfigQuery,
  InspectionArea,
  InspectionForm,
  InspectionItem,
  InspectionResponse,
  InspectionSubject,
} from '../types/carDetectionManage'

/**
 * Returns a function that puts the name of the service before the path of an endpoint. Two services have the same
 * endpoints: one for the inspections of stock cars (`type` "car" or "vehicle"), one for those of tickets.
 */
const createPathBuilder =
  (path: string) =>
  ({ type }: { type: string }) =>
    `${type === 'car' || type === 'vehicle' ? 'erp-manage-vehicle' : 'erp-manage-ticket'}/${path}`

export const getDetectStatus = get<InspectionSubject, InspectionArea[]>(
  createPathBuilder('evaluateDetect/getDetectStatus/{id}'),
  pathOnly,
)
export const getDetectItem = get<InspectionSubject & IdFields<'areaId'>, InspectionItem[]>(
  createPathBuilder('evaluateDetect/getDetectItem/{id}/{areaId}'),
  pathOnly,
)
export const saveDetect = post<InspectionForm>(createPathBuilder('evaluateDetect/saveDetect'))
/** Completes an inspection: marks the remaining areas as inspected. */
export const detectOneKey = put<InspectionSubject>(createPathBuilder('evaluateDetect/oneKey/{id}'), pathOnly)
export const getDetectionResult = get<InspectionSubject, InspectionResponse | null>(
  createPathBuilder('evaluateDetect/getResult/{id}'),
  pathOnly,
)

export const getVehicleModelConfig = get<ConfigQuery, ConfigGroup[]>(
  createPathBuilder('modelConfig/getVehicleModelConfig/'),
  asForm,
)
export const saveModelConfig = post<ConfigQuery & { configItemList: ConfigItem[] }>(
  createPathBuilder('modelConfig/saveModelConfig'),
)
