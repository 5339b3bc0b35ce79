import type { Car, Pricing } from '../records/cars'

/** The `stockStatus` of a car. A car is expected from its purchase until it is put into stock. */
export const StockStatus = { expected: 0, inStock: 1, gone: 2 } as const

/** The `saleStatus` of a car. A car is booked when there is a sales order which isn't completely paid. */
export const SaleStatus = { unsold: 1, sold: 2, booked: 3 } as const

/** The `status` of an application for the price of a car. */
export const PricingStatus = { inApproval: 0, approved: 1, rejected: -1 } as const

/** Whether a car is in stock and not sold yet. It may be booked. */
export const isForSale = (car: Car) =>
  car.stockStatus === StockStatus.inStock && car.saleStatus !== SaleStatus.sold

/** Returns the prices of a car that were approved last. */
export const findApprovedPricing = (car: Car): Pricing | undefined =>
  car.pricings.find(it => it.status === PricingStatus.approved)
