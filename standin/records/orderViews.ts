import { ApprovalType } from '@/common/api/types/approvalManage'
import type { Id } from '@/common/api/types/common'
import type { OrderCarForm } from '@/common/api/types/orderManage'
import type { World } from '../world'
import { toWan } from './amounts'
import { findApprovals, type Approval } from './approvals'
import { cars, findApprovedPricing } from './cars'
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

/** Returns the car of an order, as lists show it. If the car isn't a stock car yet, its data is taken from the form. */
export function toOrderCar(
  world: World,
  form: OrderCarForm & { purchaseType?: Id },
  carId: unknown,
  photoUrl?: string,
) {
  const car = findCar(world, carId)
  const description = car?.form ?? form
  const approvedPricing = car && findApprovedPricing(car)
  return {
    vehicleId: car?.id,
    vehicleName: description.brandName
      ? `${description.brandName}${description.seriesName} ${description.year}款 ${description.modelName}`
      : '',
    firstImage: car?.form.carImgList[0]?.url ?? photoUrl,
    vin: description.vin,
    plate: description.plate,
    registrationDate: description.registrationDate,
    drivenDistance: Number(description.drivenDistance) || 0,
    purchaseType: description.purchaseType,
    suggestedSellingType: approvedPricing?.suggestedSellingType,
  }
}

/** Names of the statuses of a return, in the order of `ApprovalStatus`. */
const returnStatusNames = ['退车审批中', '已退车', '退车被驳回']
/** Returns the latest approval for the return of a bought car or of a sales order. */
export const findReturn = (
  world: World,
  type: typeof ApprovalType.purchaseReturn | typeof ApprovalType.saleReturn,
  businessId: unknown,
): Approval | undefined => findApprovals(world, type, businessId)[0]
export const getReturnStatusName = (approval?: Approval) => approval && returnStatusNames[approval.status - 1]

/** The `approvalStatus` of a canceled order. The other codes are those of `ApprovalStatus`. */
const cancelled = 4

/** Returns the fields that purchase orders and sales orders have in common. */
const toOrderRow = (world: World, order: PurchaseOrder | SaleOrder) => ({
  ...getStoreWithRegion(world, order.form.storeId),
  id: order.id,
  code: order.code,
  createTime: order.createTime,
  createUser: order.creator,
  customerId: order.form.customerInfo.id,
  customerName: order.form.customerInfo.name,
  customerPhone: order.form.customerInfo.phone,
  approvalStatus: order.isCancelled ? cancelled : order.approval,
  /** The value of the filter for payments: 1 is unpaid, 2 is partly paid, 3 is paid. */
  payment: 1 + getPaymentState(order).paymentStatus,
})

/** Converts a purchase order to the row of a list. The row also has all fields by which users can filter and sort. */
export function toPurchaseRow(world: World, order: PurchaseOrder) {
  const { form, carId, ticketId } = order
  // Until the dealer has the car, the list shows the first photo of the ticket.
  const [ticketPhoto] = world.get(tickets).find(it => it.id === ticketId)?.form.carImgList ?? []
  return {
    ...toOrderCar(world, form, carId, ticketPhoto?.url),
    ...toOrderRow(world, order),
    ...getPaymentState(order, paymentStatusNames),
    purchaseType: form.purchaseType,
    purchaseTypeSecond: form.purchaseTypeSecond,
    purchaseDate: form.purchaseDate,
    purchasePrice: toWan(form.purchasePrice),
    purchaseReturnStatusName: getReturnStatusName(findReturn(world, ApprovalType.purchaseReturn, carId)),
  }
}

/** Converts a sales order to the row of a list. The gross profit is null if the user may not see it. */
export function toSaleRow(world: World, order: SaleOrder, canSeeProfit = true) {
  const { form } = order
  const car = findCar(world, form.vehicleId)
  return {
    ...toOrderCar(world, form.vehicle ?? {}, form.vehicleId),
    ...toOrderRow(world, order),
    ...getPaymentState(order, collectionStatusNames),
    saleTypeSecond: form.saleTypeSecond,
    sellingDate: form.sellingDate,
    sellingPrice: toWan(form.sellingPrice),
    grossProfit: canSeeProfit && car ? getProfit(car, order).totalGrossProfit : null,
    saleReturnStatusName: getReturnStatusName(findReturn(world, ApprovalType.saleReturn, order.id)),
  }
}

export const getPurchaseRows = (world: World) =>
  world.get(purchaseOrders).map(order => toPurchaseRow(world, order))
export const getSaleRows = (world: World, canSeeProfit = true) =>
  world.get(saleOrders).map(order => toSaleRow(world, order, canSeeProfit))
