import type { CodeOf, Id } from '@/common/api/types/common'
import type { ReportQuery } from '@/common/helpers/utilUrlJump'

/** The fields of a stock car or ticket that are needed for loading or buying vehicle-history reports. */
export interface ReportedCar {
  id?: Id
  vin?: string
  /** URLs of the reports that the dealer has bought. */
  maintenanceReportUrl?: string
  accidentReportUrl?: string
  rivIzoReportUrl?: string
  /** URL of the photo of the vehicle license. */
  drivingLicenseFrontUrl?: string
  /** One of the codes in `ReportSource`. Missing in tickets. */
  sourceType?: number | string | null
  regionId?: Id
  regionName?: string
  storeId?: Id
  storeName?: string
  perms?: string[]
}

/** The numbers of the reports in the report service. */
export const ReportKind = { maintenance: 1, insurance: 2, accident: 3, majorAccident: 10 } as const

/** Whether the user queries a report for a ticket or for a stock car. */
export const ReportSource = { ticket: 0, stockCar: 1 } as const
type ReportSource = CodeOf<typeof ReportSource>

/** Converts a stock car or ticket to the parameters that the report service needs. */
export const toReportQuery = (record: ReportedCar, sourceType: ReportSource): ReportQuery => ({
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
