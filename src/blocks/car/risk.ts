import { checkRiskReport } from '@/common/api/module/carManage'
import { useStore } from '@/store'

/** Whether a car may be taken in as it is. If not, `ComponentPopupMajorAccidentSearch` decides about it. */
export const isRiskFree = async (vin: string): Promise<boolean> =>
  !useStore().appConfigInfo.isOpenFreeRiskWarning || (await checkRiskReport({ VIN: vin })).data === true
