import type { World } from '../world'
import { toWan } from './amounts'
import { findApprovals, type Approval } from './approvals'
import { cars } from './cars'
import {
  collectionStatusNames,
  paymentStatusNames,
  getPaymentState,
  purchaseOrders,
  saleOrders,
  type PurchaseOrder,
  type SaleOrder,
} from './orders'
import { getStoreWithRegion } from './institution'
import { getProfit } from './profit'
import { tickets } from './tickets'

export const findCar = (world: World, id: unknown) => world.get(cars).find(it => it.id === Number(id))

/** The car as all records of orders show it: as it is in stock, or as the order describes it. */
export function toOrderCar(world: World, form: Record<string, unknown>, carId: unknown, picture?: string) {
  const car = findCar(world, carId)
  const it = car?.form ?? form
  const price = car?.pricings.find(pricing => pricing.status === 1)
  return {
    vehicleId: car?.id,
    vehicleName: it.brandName ? `${it.brandName}${it.seriesName} ${it.year}款 ${it.modelName}` : '',
    firstImage: car?.form.carImgList[0]?.url ?? picture,
    vin: it.vin,
    plate: it.plate,
    registrationDate: it.registrationDate,
    drivenDistance: Number(it.drivenDistance) || 0,
    purchaseType: it.purchaseType,
    suggestedSellingType: price?.suggestedSellingType,
  }
}

const returnNames = ['退车审批中', '已退车', '退车被驳回']
/** The latest return of a bought car (04) or of a sales order (05). */
export const findReturn = (world: World, type: '04' | '05', businessId: unknown): Approval | undefined =>
  findApprovals(world, type, businessId)[0]
export const getReturnName = (it?: Approval) => it && returnNames[it.status - 1]

/** What both kinds of orders have in common. */
const common = (world: World, order: PurchaseOrder | SaleOrder) => ({
  ...getStoreWithRegion(world, order.form.storeId),
  id: order.id,
  code: order.code,
  createTime: order.createTime,
  createUser: order.creator,
  customerId: order.form.customerInfo.id,
  customerName: order.form.customerInfo.name,
  customerPhone: order.form.customerInfo.phone,
  approvalStatus: order.isCancelled ? 4 : order.approval,
  /** What lists filter by: 1 nothing, 2 a part, 3 all of the money has come. */
  payment: 1 + getPaymentState(order, []).paymentStatus,
})

/** An order as lists show it, filter and sort by it. */
export function toPurchaseRow(world: World, order: PurchaseOrder) {
  const { form, carId, ticketId } = order
  const [photo] = world.get(tickets).find(it => it.id === ticketId)?.form.carImgList ?? []
  return {
    ...toOrderCar(world, form, carId, photo?.url),
    ...common(world, order),
    ...getPaymentState(order, paymentStatusNames),
    purchaseType: form.purchaseType,
    purchaseTypeSecond: form.purchaseTypeSecond,
    purchaseDate: form.purchaseDate,
    purchasePrice: toWan(form.purchasePrice),
    purchaseReturnStatusName: getReturnName(findReturn(world, '04', carId)),
  }
}

export function toSaleRow(world: World, order: SaleOrder, seesProfit = true) {
  const { form } = order
  const car = findCar(world, form.vehicleId)
  return {
    ...toOrderCar(world, form.vehicle ?? {}, form.vehicleId),
    ...common(world, order),
    ...getPaymentState(order, collectionStatusNames),
    saleTypeSecond: form.saleTypeSecond,
    sellingDate: form.sellingDate,
    sellingPrice: toWan(form.sellingPrice),
    grossProfit: seesProfit && car ? getProfit(car, order).totalGrossProfit : null,
    saleReturnStatusName: getReturnName(findReturn(world, '05', order.id)),
  }
}

export const getPurchaseRows = (world: World) =>
  world.get(purchaseOrders).map(order => toPurchaseRow(world, order))
export const getSaleRows = (world: World, seesProfit = true) =>
  world.get(saleOrders).map(order => toSaleRow(world, order, seesProfit))
