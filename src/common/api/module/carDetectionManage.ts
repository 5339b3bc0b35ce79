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
 * Adds the right server to the path of an endpoint. Inspections of stock cars and of tickets have the same endpoints
 * on different servers.
 */
const chooseServer =
  (path: string) =>
  ({ type }: { type: string }) =>
    `${type === 'car' || type === 'vehicle' ? 'erp-manage-vehicle' : 'erp-manage-ticket'}/${path}`

export const getDetectStatus = get<InspectionSubject, InspectionArea[]>(
  chooseServer('evaluateDetect/getDetectStatus/{id}'),
  pathOnly,
)
export const getDetectItem = get<InspectionSubject & IdFields<'areaId'>, InspectionItem[]>(
  chooseServer('evaluateDetect/getDetectItem/{id}/{areaId}'),
  pathOnly,
)
export const saveDetect = post<InspectionForm>(chooseServer('evaluateDetect/saveDetect'))
/** Completes an inspection: marks the remaining areas as inspected. */
export const detectOneKey = put<InspectionSubject>(chooseServer('evaluateDetect/oneKey/{id}'), pathOnly)
export const getDetectionResult = get<InspectionSubject, InspectionResponse | null>(
  chooseServer('evaluateDetect/getResult/{id}'),
  pathOnly,
)

export const getVehicleModelConfig = get<ConfigQuery, ConfigGroup[]>(
  chooseServer('modelConfig/getVehicleModelConfig/'),
  asForm,
)
export const saveModelConfig = post<ConfigQuery & { configItemList: ConfigItem[] }>(
  chooseServer('modelConfig/saveModelConfig'),
)
