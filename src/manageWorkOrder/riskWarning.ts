import { checkRiskReport } from '@/common/api/module/carManage'
import type { ReportQuery } from '@/common/helpers/utilUrlJump'
import { useStore } from '@/store'

/**
 * Whether a car may be bought: institutions can have it checked for a major accident first. `query` is that of the
 * screen, which the work order has opened.
 */
export async function isRiskTaken(
  query: Partial<Record<string, string>>,
  ask: (about: ReportQuery) => Promise<boolean>,
): Promise<boolean> {
  if (!useStore().appConfigInfo.isOpenFreeRiskWarning) return true
  const { id, vin = '', drivingImg = '', storeId, storeName, regionId, regionName } = query
  const { data: isClean } = await checkRiskReport({ VIN: vin })
  if (isClean === true) return true
  return ask({ sourceId: id, sourceType: 0, vin, drivingImg, storeId, storeName, regionId, regionName })
}
