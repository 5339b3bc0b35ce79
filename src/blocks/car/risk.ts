import { checkRiskReport } from '@/common/api/module/carManage'
import { useStore } from '@/store'

/**
 * Whether a car can be saved without a warning. This is so if the institution has turned the warning off, or if no
 * vehicle-history report contains a risk. Otherwise the caller opens `ComponentPopupMajorAccidentSearch`, in which the
 * user can have the car checked for major accidents.
 */
export async function isRiskFree(vin: string): Promise<boolean> {
  if (!useStore().appConfigInfo.isOpenFreeRiskWarning) return true
  const { data } = await checkRiskReport({ VIN: vin })
  return data === true
}
