import type { Id, ExtensibleRecord } from '@/common/api/types/common'
import type { ReportQuery } from '@/common/helpers/utilUrlJump'

/** What the report widgets read of a record: a stock car or a work order. */
export interface ReportedCar extends ExtensibleRecord {
  id?: Id
  vin?: string
  drivingLicenseFrontUrl?: string
  regionId?: Id
  regionName?: string
  storeId?: Id
  storeName?: string
  perms?: string[]
}

/** What the report service is told about the car of a record: a stock car (1) or a work order (0). */
export const toReportQuery = (record: ReportedCar, sourceType: 0 | 1): ReportQuery => ({
  vin: record.vin,
  drivingImg: record.drivingLicenseFrontUrl ?? '',
  remark: '',
  regionId: record.regionId,
  regionName: record.regionName,
  storeId: record.storeId,
  storeName: record.storeName,
  sourceId: record.id,
  sourceType,
})
