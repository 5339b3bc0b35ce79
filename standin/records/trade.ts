import { TransferType } from '@/common/api/types/carManage'
import { LeadStatus } from '@/common/api/types/clueManage'
import { paymentByLoan, PaymentStatus } from '@/common/api/types/orderManage'
import { TicketStatus, type TicketForm } from '@/common/api/types/ticketManage'
import type { ApiCall } from '../api'
import type { World } from '../world'
import { cars, CarSaleStatus, createCar, StockStatus, type Car } from './cars'
import { saveCustomer } from './customers'
import { createFollowedUpRecord } from './followedUpRecords'
import type { PurchaseLead, SaleLead } from './leads'
import { getNickname, today } from './log'
import {
  createOrder,
  getPaymentState,
  purchaseOrders,
  saleOrders,
  type PurchaseOrder,
  type SaleOrder,
  type StoredPurchaseOrderForm,
  type StoredSaleOrderForm,
} from './orders'
import { staff } from './institution'
import { tickets, type Ticket } from './tickets'

/**
 * The steps from the first contact with a customer to the sale of a car. Each step closes a record and creates the next
 * one:
 *
 *     purchase lead → ticket → purchase order → car → sales order ← sales lead
 */

export * from './customers'
export * from './followedUpRecords'
export * from './leads'
export * from './orders'
export * from './tickets'

/** Ends a purchase lead with a deal and creates a ticket. Several fields have other names in a ticket. */
export function createTicketFromLead(call: ApiCall, lead: PurchaseLead, appraiserId?: unknown): Ticket {
  const appraiser = call.world.get(staff).find(it => it.id === Number(appraiserId))
  const { customerInfo, plateNumber, licensingDate, mileage, carBodyColor, expectedPrice, source, ...form } =
    lead.form
  const ticket: Ticket = {
    ...createFollowedUpRecord<TicketForm>(call, 'PG', {
      ...form,
      vin: '',
      plate: plateNumber ?? '',
      registrationDate: licensingDate ?? '',
      drivenDistance: mileage ?? '',
      exteriorColorId: carBodyColor,
      mentalPrice: expectedPrice ?? '',
      sourceStoreId: form.storeId ?? undefined,
      sourceStoreName: form.storeName,
      sourceCode: source,
      customerInfo,
      customerPhone: customerInfo.phone,
      followerId: appraiser?.id ?? form.followerId,
      followerName: appraiser?.nickname ?? form.follower,
      carImgList: [],
      licenseImgList: [],
      otherImgList: [],
      imageDeleteIds: [],
    }),
    purchaseLeadId: lead.id,
    inspected: [],
    isConsignment: 0,
  }
  call.world.get(tickets).unshift(ticket)
  lead.status = LeadStatus.deal
  return ticket
}

/** Creates a purchase order, and saves its customer. */
export function addPurchaseOrder(call: ApiCall, form: StoredPurchaseOrderForm): PurchaseOrder {
  const order = createOrder(call, 'CG', form)
  saveCustomer(call.world, form)
  call.world.get(purchaseOrders).unshift(order)
  return order
}

/** Ends a ticket with a deal and creates the purchase order. `deal` contains the price and the type of the purchase. */
export function createOrderFromTicket(call: ApiCall, ticket: Ticket, deal: ApiCall['params']): PurchaseOrder {
  const order = addPurchaseOrder(call, {
    ...ticket.form,
    carImgList: undefined,
    licenseImgList: undefined,
    otherImgList: undefined,
    purchaseDate: deal.purchaseDate,
    purchasePrice: deal.purchasePrice ?? ticket.quotationPrice,
    purchaseType: deal.purchaseType,
    purchaseTypeSecond: deal.purchaseTypeSecond,
    isOffsetPrice: deal.isOffsetPayment,
    replaceBrandId: deal.brandId,
    replaceBrandName: deal.brandName,
    replaceSeriesId: deal.seriesId,
    replaceSeriesName: deal.seriesName,
    replaceYear: deal.year,
    replaceModelId: deal.modelId,
    replaceModelName: deal.modelName,
    replaceSubsidy: deal.replacementSubsidy,
    materialImgList: [],
    imageDeleteIds: [],
  })
  order.ticketId = ticket.id
  ticket.purchaseOrderId = order.id
  ticket.status = TicketStatus.deal
  return order
}

/** Creates the car of a purchase order. It isn't in stock yet. */
export function createCarFromOrder(call: ApiCall, order: PurchaseOrder): Car {
  const ticket = call.world.get(tickets).find(it => it.id === order.ticketId)
  const { purchaseTaxStatus, isEverRented, productionDate, configs, ...form } = order.form
  const car = createCar(
    call.world.nextId(),
    {
      ...form,
      id: undefined,
      vin: String(form.vin ?? ''),
      plate: String(form.plate ?? ''),
      storeId: form.storeId as number,
      carImgList: ticket?.form.carImgList ?? [],
      licenseImgList: ticket?.form.licenseImgList ?? [],
      otherImgList: [],
      imageDeleteIds: [],
      video: { id: 0, vehicleId: 0, videoId: '', coverUrl: '', videoUrl: '' },
      purchaseTax: purchaseTaxStatus,
      isUsedToRent: isEverRented ?? undefined,
      productionDate,
      configs: configs ?? { configItemList: [] },
      moreInfo: { productionDate },
    },
    getNickname(call),
  )
  car.stockStatus = StockStatus.expected
  car.enterStockDate = undefined
  call.world.get(cars).unshift(car)
  order.carId = car.id
  return car
}

/** Creates a sales order and reserves the car for the buyer. */
export function addSaleOrder(call: ApiCall, form: StoredSaleOrderForm, saleLeadId?: number): SaleOrder {
  // If the form has no follower, the user follows up the order.
  const follower = { followerId: call.userId, followerName: getNickname(call) }
  const order: SaleOrder = { ...createOrder(call, 'XS', { ...follower, ...form }), saleLeadId }
  saveCustomer(call.world, form)
  call.world.get(saleOrders).unshift(order)
  const car = call.world.get(cars).find(it => it.id === Number(form.vehicleId))
  if (car) car.saleStatus = CarSaleStatus.reserved
  return order
}

/** Ends a sales lead with a deal and creates the sales order. The order gets the follower of the lead. */
export function createOrderFromLead(call: ApiCall, lead: SaleLead, deal: ApiCall['params']): SaleOrder {
  lead.status = LeadStatus.deal
  const { customerInfo, storeId, storeName, source, followerId, followerName, paymentMethod } = lead.form
  return addSaleOrder(
    call,
    {
      storeId,
      storeName,
      source,
      ...(followerId && { followerId, followerName }),
      vehicleId: deal.dealCarId,
      sellingDate: deal.saleDate || today(),
      sellingPrice: deal.salePrice,
      paymentType: toPaymentType(paymentMethod),
      customerInfo: { ...customerInfo },
      incomeCostItemList: [],
      materialImgList: [],
      imageDeleteIds: [],
    },
    lead.id,
  )
}

/**
 * Converts the payment method of a sales lead to the `paymentType` of an order. Only loans and full payments have the
 * same code in both. For other methods, the order allows any payment method.
 */
function toPaymentType(paymentMethod: unknown): string {
  const fullPayment = '2'
  const anyMethod = '0'
  const commonMethods = [String(paymentByLoan), fullPayment]
  return commonMethods.includes(String(paymentMethod)) ? String(paymentMethod) : anyMethod
}

/** If an order has been completely paid, marks its car as sold and takes it down from the online shop. */
export function sellCar(world: World, order: SaleOrder): void {
  const car = world.get(cars).find(it => it.id === Number(order.form.vehicleId))
  const isPaid = getPaymentState(order).paymentStatus === PaymentStatus.complete
  if (!car || !isPaid) return
  const { sellingDate, sellingPrice } = order.form
  Object.assign(car, {
    saleStatus: CarSaleStatus.sold,
    putOnStatus: 0,
    sellingDate,
    soldFor: Number(sellingPrice || 0),
  })
}

/** Returns a sold car from the buyer to the stock. Removes the data of the sale, so that it can be sold again. */
export function returnSoldCar(world: World, order: SaleOrder): void {
  order.isReturned = true
  const car = world.get(cars).find(it => it.id === Number(order.form.vehicleId))
  if (!car) return
  car.stockStatus = StockStatus.inStock
  car.saleStatus = CarSaleStatus.unsold
  car.isClosed = false
  car.closing = undefined
  car.soldFor = undefined
  car.sellingDate = undefined
  car.transfers = car.transfers.filter(it => it.type === TransferType.purchase)
}

/** Returns a bought car to its seller. */
export function returnBoughtCar(world: World, car: Car): void {
  car.stockStatus = StockStatus.outOfStock
  car.putOnStatus = 0
  const order = world.get(purchaseOrders).find(it => it.carId === car.id)
  if (order) order.isReturned = true
}
