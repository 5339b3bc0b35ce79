import { isRiskFree } from '@/blocks/car/risk'
import type { ReportQuery } from '@/common/helpers/utilUrlJump'

/**
 * Resolves to whether the car of a ticket may be bought. If the institution has turned the risk warning on,
 * `openDialog` lets the user check the car for major accidents first. `query` is the query with which the ticket has
 * opened the screen.
 */
export async function confirmRisk(
  query: Partial<Record<string, string>>,
  openDialog: (reportQuery: ReportQuery) => Promise<boolean>,
): Promise<boolean> {
  const { id, vin = '', drivingImg = '', storeId, storeName, regionId, regionName } = query
  const reportQuery = {
    sourceId: id,
    sourceType: 0,
    vin,
    drivingImg,
    storeId,
    storeName,
    regionId,
    regionName,
  }
  return (await isRiskFree(vin)) || openDialog(reportQuery)
}
