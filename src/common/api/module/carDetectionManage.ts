import { asForm, get, pathOnly, post, put } from '../endpoint'
import type { IdFields } from '../types/common'
import type {
  ConfigGroup,
  ConfigItem,
  ConfigQuery,
  DetectArea,
  DetectForm,
  DetectItem,
  DetectResult,
  DetectSubject,
} from '../types/carDetectionManage'

/** A path on the service of the subject's kind. */
const at =
  (path: string) =>
  ({ type }: { type: string }) =>
    `${type === 'car' || type === 'vehicle' ? 'erp-manage-vehicle' : 'erp-manage-ticket'}/${path}`

export const getDetectStatus = get<DetectSubject, DetectArea[]>(
  at('evaluateDetect/getDetectStatus/{id}'),
  pathOnly,
)
export const getDetectItem = get<DetectSubject & IdFields<'areaId'>, DetectItem[]>(
  at('evaluateDetect/getDetectItem/{id}/{areaId}'),
  pathOnly,
)
export const saveDetect = post<DetectForm>(at('evaluateDetect/saveDetect'))
/** Completes the whole inspection at once. */
export const detectOneKey = put<DetectSubject>(at('evaluateDetect/oneKey/{id}'), pathOnly)
export const getDetectionResult = get<DetectSubject, DetectResult | null>(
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
