import type { World } from '../world'
import { inWan } from './amounts'
import { approvalsOf, type Approval } from './approvals'
import { cars } from './cars'
import {
  collectedNames,
  paidNames,
  paymentState,
  purchaseOrders,
  saleOrders,
  type PurchaseOrder,
  type SaleOrder,
} from './orders'
import { placeOf } from './organisation'
import { profitOf } from './profit'
import { tickets } from './tickets'

export const carBy = (world: World, id: unknown) => world.of(cars).find(it => it.id === Number(id))

/** The car as all records of orders show it: as it is in stock, or as the order describes it. */
export function vehicleOf(world: World, form: Record<string, unknown>, carId: unknown, picture?: string) {
  const car = carBy(world, carId)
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
export const returnOf = (world: World, type: '04' | '05', businessId: unknown): Approval | undefined =>
  approvalsOf(world, type, businessId)[0]
export const returnName = (it?: Approval) => it && returnNames[it.status - 1]

/** What both kinds of orders have in common. */
const common = (world: World, order: PurchaseOrder | SaleOrder) => ({
  ...placeOf(world, order.form.storeId),
  id: order.id,
  code: order.code,
  createTime: order.createTime,
  createUser: order.creator,
  customerId: order.form.customerInfo.id,
  customerName: order.form.customerInfo.name,
  customerPhone: order.form.customerInfo.phone,
  approvalStatus: order.isCancelled ? 4 : order.approval,
  /** What lists filter by: 1 nothing, 2 a part, 3 all of the money has come. */
  payment: 1 + paymentState(order, []).paymentStatus,
})

/** An order as lists show it, filter and sort by it. */
export function purchaseRow(world: World, order: PurchaseOrder) {
  const { form, carId, ticketId } = order
  const [photo] = world.of(tickets).find(it => it.id === ticketId)?.form.carImgList ?? []
  return {
    ...vehicleOf(world, form, carId, photo?.url),
    ...common(world, order),
    ...paymentState(order, paidNames),
    purchaseType: form.purchaseType,
    purchaseTypeSecond: form.purchaseTypeSecond,
    purchaseDate: form.purchaseDate,
    purchasePrice: inWan(form.purchasePrice),
    purchaseReturnStatusName: returnName(returnOf(world, '04', carId)),
  }
}

export function saleRow(world: World, order: SaleOrder, seesProfit = true) {
  const { form } = order
  const car = carBy(world, form.vehicleId)
  return {
    ...vehicleOf(world, form.vehicle ?? {}, form.vehicleId),
    ...common(world, order),
    ...paymentState(order, collectedNames),
    saleTypeSecond: form.saleTypeSecond,
    sellingDate: form.sellingDate,
    sellingPrice: inWan(form.sellingPrice),
    grossProfit: seesProfit && car ? profitOf(car, order).totalGrossProfit : null,
    saleReturnStatusName: returnName(returnOf(world, '05', order.id)),
  }
}

export const purchaseRows = (world: World) => world.of(purchaseOrders).map(order => purchaseRow(world, order))
export const saleRows = (world: World, seesProfit = true) =>
  world.of(saleOrders).map(order => saleRow(world, order, seesProfit))
