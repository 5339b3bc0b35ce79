import type { Ticket } from '@/common/api/types/ticketManage'
import { dateFormat } from '@/common/helpers/tools'
import { goToCarPriceDetail } from '@/common/helpers/utilUrlJump'

/** Converts a ticket's car to the parameters of the web page that shows the guide price (指导价). */
export const toGuidePriceCar = (ticket: Ticket) => ({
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

/** Opens the guide price of a ticket's car. */
export const goToGuidePrice = (ticket: Ticket) => goToCarPriceDetail(toGuidePriceCar(ticket))

/**
 * Opens the guide price of the car that a screen got as JSON in its query. Without a car, the user sees the message
 * that the car model is missing.
 */
export function goToGuidePriceFromQuery(carprice?: string) {
  let car: ReturnType<typeof toGuidePriceCar> | null = null
  try {
    car = JSON.parse(carprice || 'null')
  } catch {
    // Continue without a car: the rest of the screen works without it.
  }
  return goToCarPriceDetail(car ?? {})
}
