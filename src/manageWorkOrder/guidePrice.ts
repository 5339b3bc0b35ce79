import type { Ticket } from '@/common/api/types/ticketManage'
import { dateFormat } from '@/common/helpers/tools'
import { goToCarPriceDetail } from '@/common/helpers/utilUrlJump'

/** The car of a work order as the guide knows it. */
export const guidedCar = (ticket: Ticket) => ({
  brandId: ticket.brandId,
  seriesId: ticket.seriesId,
  modelId: ticket.modelId,
  plateFirstDate: dateFormat('YYYY-mm', ticket.registrationDate),
  provinceId: ticket.plateProvinceId,
  provinceName: ticket.provinceName,
  areaId: ticket.plateCityId,
  areaName: ticket.plateCityName,
  runMiles: ticket.drivenDistance,
})

/** What a work order's car is worth by the guide. */
export const goToGuidePrice = (ticket: Ticket) => goToCarPriceDetail(guidedCar(ticket))

/** The same for a screen that was given the car in its query; without one the guide asks for its model. */
export function goToPriceOf(carprice?: string) {
  let car: ReturnType<typeof guidedCar> | null = null
  try {
    car = JSON.parse(carprice || 'null')
  } catch {
    // Nothing else of the screen depends on it.
  }
  return goToCarPriceDetail(car ?? {})
}
