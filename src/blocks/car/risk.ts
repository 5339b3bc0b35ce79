import { checkRiskReport } from '@/common/api/module/carManage'
import { useStore } from '@/store'

/**
 * Whether a car can be saved without a warning: the institution has turned the warning off, or no vehicle-history
 * report contains a risk. Otherwise open `ComponentPopupMajorAccidentSearch`, which can first search for a major
 * accident.
 */
export async function isRiskFree(vin: string): Promise<boolean> {
  if (!useStore().appConfigInfo.isOpenFreeRiskWarning) return true
  const { data } = await checkRiskReport({ VIN: vin })
  return data === true
}
