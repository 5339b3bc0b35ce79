import type { WithId, Id, ExtensibleRecord } from './common'
import type { StoredFile } from './fileManage'

/** "car" or "vehicle" is a stock car, any other type a valuation work order. */
interface OfKind {
  type: string
}

export type InspectionSubject = OfKind & WithId

/** One of the seven areas of an inspection. */
export interface InspectionArea {
  id: Id
  name: string
  /** 1 once it was inspected. */
  isDetect: number
}

export interface InspectionItem extends ExtensibleRecord {
  /** Three digits. */
  id: string
  name: string
  isHasDefect: number
  /** The reasons to choose from. */
  detectItemLevel?: { id: Id; name: string; isCheck: number }[] | null
  defectRemark?: string
  /** A defect needs a description. */
  hasRemark?: boolean | number
  /** A defect needs a photo. */
  defectPicConfig?: unknown
  defectPic?: StoredFile[] | null
  /** Where a body part lies on the drawing of the car. */
  left?: string
  top?: string
}

export interface InspectionForm extends OfKind {
  areaId: Id
  vehicleId?: Id
  ticketId?: Id
  detectItem: InspectionItem[]
  imageDeleteIds?: Id[]
}

export interface InspectionResponse extends ExtensibleRecord {
  detectDetail?: {
    areaId: Id
    title: string
    /** Area 7 is a description, the others are lists. */
    content?: string
    contentList?: { label: string; value: string }[]
  }[]
}

export interface ConfigQuery extends OfKind {
  id?: Id
  modelId?: Id
}

/** A group of a model's configuration; "optional" and "manual" ones hold what a car may have or not. */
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
