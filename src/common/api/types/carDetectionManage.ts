import type { Id } from '@/store'
import type { OpenRecord } from './common'

export type DetectItem = OpenRecord

export interface SaveDetectParams {
  areaId: Id
  vehicleId?: Id
  ticketId?: Id
  detectItem: DetectItem[]
  imageDeleteIds?: Id[]
}

export interface ConfigParams {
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
