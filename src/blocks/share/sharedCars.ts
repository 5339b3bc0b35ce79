import { getShareVehicleInfo } from '@/common/api/module/carManage'
import type { SharedCar } from '@/common/api/types/carManage'
import type { Id } from '@/common/api/types/common'
import { filterCarInfo } from '@/common/helpers/filterShareData'
import { joinTexts } from '@/components/cards/format'
import { toast, type Page } from '@/runtime'

declare module '@/runtime' {
  interface ChannelMessages {
    acceptShareMultiDetail: SharedCar[]
    acceptShareSpecialList: SharedCar[]
  }
}

/**
 * Returns the text below the name of a shared car: plate, registration date and mileage. If the car isn't
 * registered, both plate and date are "未上牌". This text is shown only once.
 */
export function getSharedCarSummary({ plate, registrationDate, drivenDistance }: SharedCar): string {
  if (plate === registrationDate) return joinTexts(registrationDate, drivenDistance)
  return joinTexts(plate, registrationDate, drivenDistance)
}

/**
 * Loads the data of the selected cars for sharing. If no car can be shared, shows the reason and returns an empty list.
 * Also returns an empty list if the user has changed the selection or opened another screen in the meantime.
 */
export async function getSharedCars(page: Page, getSelectedIds: () => Id[]): Promise<SharedCar[]> {
  const vehicleIds = getSelectedIds()
  if (!vehicleIds.length) {
    toast('请选择要分享的车辆')
    return []
  }
  const { data } = await getShareVehicleInfo({ vehicleIds })
  const hasChangedSelection = String(getSelectedIds()) !== String(vehicleIds)
  if (hasChangedSelection || !page.isTop()) return []
  if (!data?.length) toast('暂无可分享的车辆')
  return (data ?? []).map(filterCarInfo)
}

/** Opens the screen that shares the selected cars. A single car has another screen than several cars. */
export async function shareCars(page: Page, getSelectedIds: () => Id[]): Promise<void> {
  const cars = await getSharedCars(page, getSelectedIds)
  if (!cars.length) return
  if (getSelectedIds().length > 1) {
    const screen = await page.open('/manageCar/carShare/carShareMulti')
    screen.emit('acceptShareMultiDetail', cars)
  } else {
    const screen = await page.open('/manageCar/carShare/carShareSingle')
    screen.emit('acceptShareDetail', cars[0]!)
  }
}
