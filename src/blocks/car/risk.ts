import { checkRiskReport } from '@/common/api/module/carManage'
import { useStore } from '@/store'

/**
 * Whether a car can be saved without a warning: the institution has turned the warning off, or no vehicle-history
 * report contains a risk. Otherwise open `ComponentPopupMajorAccidentSearch`, which can first search for a major
 * accident.
 */
export const isRiskFree = async (vin: string): Promise<boolean> =>
  !useStore().appConfigInfo.isOpenFreeRiskWarning || (await checkRiskReport({ VIN: vin })).data === true
