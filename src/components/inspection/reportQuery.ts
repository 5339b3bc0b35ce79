import type { Id, ExtensibleRecord } from '@/common/api/types/common'
import type { ReportQuery } from '@/common/helpers/utilUrlJump'

/** The fields of a stock car or ticket that the components for reports need. */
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

/** Creates the parameters for the report service. `sourceType` is 1 if the record is a stock car, 0 if it is a ticket. */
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
