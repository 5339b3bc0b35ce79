import type { Ticket } from '@/common/api/types/ticketManage'
import { dateFormat } from '@/common/helpers/tools'
import { goToCarPriceDetail } from '@/common/helpers/utilUrlJump'

/** Converts a ticket's car to the parameters of the web page that shows the guide price (指导价). */
export const toGuidePriceCar = (ticket: Partial<Ticket>) => ({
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

/** Opens the web page with the guide price of a ticket's car. */
export const goToGuidePrice = (ticket: Partial<Ticket>) => goToCarPriceDetail(toGuidePriceCar(ticket))

/**
 * Opens the web page with the guide price of a car. `carJson` is the car as JSON, as a screen gets it in its query. If it
 * is missing or invalid, the user sees a message that the car model is unknown.
 */
export function goToGuidePriceFromQuery(carJson?: string) {
  let car: ReturnType<typeof toGuidePriceCar> | null = null
  try {
    car = JSON.parse(carJson || 'null')
  } catch {
    // Invalid JSON is treated like a missing car.
  }
  return goToCarPriceDetail(car ?? {})
}
