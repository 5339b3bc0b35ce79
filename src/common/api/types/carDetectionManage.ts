import type { WithId, Id } from './common'
import type { StoredFile } from './fileManage'

/** "car" and "vehicle" mean a stock car, any other type means a ticket. */
interface WithSubjectType {
  type: string
}

export type InspectionSubject = WithSubjectType & WithId

/** One of the seven areas of a car that are inspected. */
export interface InspectionArea {
  id: Id
  name: string
  /** 1 if this area has been inspected. */
  isDetect: number
}

export interface InspectionItem {
  /** The id has three digits. */
  id: string
  name: string
  isHasDefect: number
  /** The defects that the user can select. */
  detectItemLevel?: { id: Id; name: string; isCheck: number }[] | null
  defectRemark?: string
  /** Whether the user must describe a defect. */
  hasRemark?: boolean | number
  /** Set if the user must add a photo of a defect. */
  defectPicConfig?: unknown
  defectPic?: StoredFile[] | null
  /** Position of this body part on the drawing of the car. */
  left?: string
  top?: string
}

export interface InspectionForm extends WithSubjectType {
  areaId: Id
  vehicleId?: Id
  ticketId?: Id
  detectItem: InspectionItem[]
  imageDeleteIds?: Id[]
}

/** The result of an inspection. */
export interface InspectionResponse {
  vehicleName?: string
  /** Level of the inspection report, and the result as a text. */
  evaluateDetectLRevel?: string
  evaluateDetectResult?: string
  exteriorInteriorScore?: string | number
  /** Grade of the car, such as "B+". */
  vehicleEvaluateRevel?: string
  detectDetail?: {
    areaId: Id
    title: string
    /** Description of area 7. The other areas have a `contentList`. */
    content?: string
    contentList?: { label: string; value: string | number }[]
  }[]
}

export interface ConfigQuery extends WithSubjectType {
  id?: Id
  modelId?: Id
}

/**
 * A group of equipment of a car model. The groups "optional" and "manual" contain what not every car of the model
 * has.
 */
export interface ConfigGroup {
  key: string
  name: string
  configTypeList: { modelConfigItemTypeName: string; configItemList: ConfigItem[] }[]
}

export interface ConfigItem {
  modelConfigItemId: Id
  modelConfigItemName: string
  modelConfigItemValue?: string
  isCheck?: number
}
