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

/** A path on the service of the subject's kind. */
const at =
  (path: string) =>
  ({ type }: { type: string }) =>
    `${type === 'car' || type === 'vehicle' ? 'erp-manage-vehicle' : 'erp-manage-ticket'}/${path}`

export const getDetectStatus = get<InspectionSubject, InspectionArea[]>(
  at('evaluateDetect/getDetectStatus/{id}'),
  pathOnly,
)
export const getDetectItem = get<InspectionSubject & IdFields<'areaId'>, InspectionItem[]>(
  at('evaluateDetect/getDetectItem/{id}/{areaId}'),
  pathOnly,
)
export const saveDetect = post<InspectionForm>(at('evaluateDetect/saveDetect'))
/** Completes the whole inspection at once. */
export const detectOneKey = put<InspectionSubject>(at('evaluateDetect/oneKey/{id}'), pathOnly)
export const getDetectionResult = get<InspectionSubject, InspectionResponse | null>(
  at('evaluateDetect/getResult/{id}'),
  pathOnly,
)

export const getVehicleModelConfig = get<ConfigQuery, ConfigGroup[]>(
  at('modelConfig/getVehicleModelConfig/'),
  asForm,
)
export const saveModelConfig = post<ConfigQuery & { configItemList: ConfigItem[] }>(
  at('modelConfig/saveModelConfig'),
)
