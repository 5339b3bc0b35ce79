import { isRiskFree } from '@/blocks/car/risk'
import type { ReportQuery } from '@/common/helpers/utilUrlJump'
import { ReportSource } from '@/components/inspection/reportQuery'

/**
 * Checks the car of a ticket before the dealer buys it. If the car may have had an accident, `openDialog` warns the user
 * and lets them search for major accidents. Resolves to whether the car may be bought.
 */
export async function confirmAccidentRisk(
  ticketQuery: Partial<Record<string, string>>,
  openDialog: (reportQuery: ReportQuery) => Promise<boolean>,
): Promise<boolean> {
  const { id, vin = '', drivingImg = '', storeId, storeName, regionId, regionName } = ticketQuery
  if (await isRiskFree(vin)) return true
  return openDialog({
    sourceId: id,
    sourceType: ReportSource.ticket,
    vin,
    drivingImg,
    storeId,
    storeName,
    regionId,
    regionName,
  })
}
