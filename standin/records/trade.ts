import type { PurchaseOrderForm, SaleOrderForm } from '@/common/api/types/orderManage'
import type { TicketForm } from '@/common/api/types/ticketManage'
import type { ApiCall } from '../api'
import type { World } from '../world'
import { cars, createCar, type Car } from './cars'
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
} from './orders'
import { staff } from './institution'
import { tickets, type Ticket } from './tickets'

/**
 * What people buy and sell, from the first call to the sold car. A step that closes one record makes the next:
 *
 *     purchase lead → work order → purchase order → car → sales order ← sales lead
 */

export * from './customers'
export * from './followedUpRecords'
export * from './leads'
export * from './orders'
export * from './tickets'

/** The offer is genuine: its car is to be valued. Names change on the way, here and below. */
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
  lead.status = 3
  return ticket
}

export function addPurchaseOrder(call: ApiCall, form: PurchaseOrderForm): PurchaseOrder {
  const order = createOrder(call, 'CG', form)
  saveCustomer(call.world, form)
  call.world.get(purchaseOrders).unshift(order)
  return order
}

/** The seller agrees: the work order ends in a purchase order. */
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
  ticket.status = 3
  return order
}

/** The car is bought: it is on its way into stock. */
export function createCarFromOrder(call: ApiCall, order: PurchaseOrder): Car {
  const ticket = call.world.get(tickets).find(it => it.id === order.ticketId)
  const { purchaseTaxStatus, isEverRented, productionDate, configs, ...form } =
    order.form as Partial<TicketForm> & PurchaseOrderForm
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
  car.stockStatus = 0
  car.enterStockDate = undefined
  call.world.get(cars).unshift(car)
  order.carId = car.id
  return car
}

/** A car is promised: nobody else can have it. */
export function addSaleOrder(call: ApiCall, form: SaleOrderForm, saleLeadId?: number): SaleOrder {
  const seller = { followerId: call.userId, followerName: getNickname(call) }
  const order: SaleOrder = { ...createOrder(call, 'XS', { ...seller, ...form }), saleLeadId }
  saveCustomer(call.world, form)
  call.world.get(saleOrders).unshift(order)
  const car = call.world.get(cars).find(it => it.id === Number(form.vehicleId))
  if (car) car.saleStatus = 3
  return order
}

/** The customer buys: the sales lead ends in an order, which its follower has sold. */
export function createOrderFromLead(call: ApiCall, lead: SaleLead, deal: ApiCall['params']): SaleOrder {
  lead.status = 3
  const { customerInfo, storeId, storeName, source, followerId, followerName, paymentMethod } = lead.form
  return addSaleOrder(
    call,
    {
      ...{ storeId, storeName, source },
      ...(followerId && { followerId, followerName }),
      vehicleId: deal.dealCarId,
      sellingDate: deal.saleDate || today(),
      sellingPrice: deal.salePrice,
      // A loan or the whole price; the other ways to pay leave it open.
      paymentType: ['1', '2'].includes(String(paymentMethod)) ? String(paymentMethod) : '0',
      customerInfo: { ...customerInfo },
      incomeCostItemList: [],
      materialImgList: [],
      imageDeleteIds: [],
    },
    lead.id,
  )
}

/** The price of a car has come: it is sold, and leaves the online shop. */
export function sellCar(world: World, order: SaleOrder): void {
  const car = world.get(cars).find(it => it.id === Number(order.form.vehicleId))
  if (!car || getPaymentState(order, []).paymentStatus !== 2) return
  const { sellingDate, sellingPrice } = order.form
  Object.assign(car, { saleStatus: 2, putOnStatus: 0, sellingDate, soldFor: Number(sellingPrice || 0) })
}

/** The buyer gives the car back: it is in stock and on sale again, and its sale has left no trace on it. */
export function returnSoldCar(world: World, order: SaleOrder): void {
  order.isReturned = true
  const car = world.get(cars).find(it => it.id === Number(order.form.vehicleId))
  if (!car) return
  Object.assign(car, { stockStatus: 1, saleStatus: 1, isClosed: false })
  car.sellingDate = car.soldFor = car.closing = undefined
  car.transfers = car.transfers.filter(it => it.type === 1)
}

/** The seller gets the car back. */
export function returnBoughtCar(world: World, car: Car): void {
  Object.assign(car, { stockStatus: 2, putOnStatus: 0 })
  const order = world.get(purchaseOrders).find(it => it.carId === car.id)
  if (order) order.isReturned = true
}
