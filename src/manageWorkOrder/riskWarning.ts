import { isRiskFree } from '@/blocks/car/risk'
import type { ReportQuery } from '@/common/helpers/utilUrlJump'

/**
 * Whether a car may be bought: institutions can have it checked for a major accident first. `query` is that of the
 * screen, which the work order has opened.
 */
export async function isRiskTaken(
  query: Partial<Record<string, string>>,
  ask: (about: ReportQuery) => Promise<boolean>,
): Promise<boolean> {
  const { id, vin = '', drivingImg = '', storeId, storeName, regionId, regionName } = query
  const about = { sourceId: id, sourceType: 0, vin, drivingImg, storeId, storeName, regionId, regionName }
  return (await isRiskFree(vin)) || ask(about)
}
