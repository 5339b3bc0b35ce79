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
