import dayjs from 'dayjs'
import { ApprovalStatus } from '@/common/api/types/approvalManage'
import type { SaleLeadForm } from '@/common/api/types/clueManage'
import type { LogRow } from '@/common/api/types/common'
import type { StoredFile } from '@/common/api/types/fileManage'
import {
  PaymentStatus,
  type Payment,
  type PurchaseOrderForm,
  type SaleOrderForm,
} from '@/common/api/types/orderManage'
import type { TicketForm } from '@/common/api/types/ticketManage'
import { ApiError, type ApiCall } from '../api'
import { defineRecords, type World } from '../world'
import { sum } from './amounts'
import { cars, CarSaleStatus, findApprovedPricing, StockStatus, type Car } from './cars'
import { sampleCustomers } from './customers'
import { getStoreAndFollower } from './followedUpRecords'
import { createLogEntry, getNickname, now } from './log'
import { createOfferedCar } from './tickets'

/** The `approval` of an order for which no approval has been requested yet. */
export const notRequested = 0

interface Order<Form> {
  id: number
  code: string
  form: Form
  createTime: string
  creator: string
  /** Payments to the seller or from the buyer. */
  payments: Payment[]
  /** Payment applications: amounts that a staff member has asked the finance department to pay or collect. */
  applications: { id: number; amount: number; typeId: string; createTime: string; isSubmitted: boolean }[]
  approval: typeof notRequested | ApprovalStatus
  /** A staff member has marked the order as completely paid, even if the payments don't add up to its price. */
  isPaid?: boolean
  vouchers?: StoredFile[]
  /** The staff member who has submitted the payment applications, and the time. */
  submission?: { applyUserName: string; applyTime: string }
  isCancelled?: boolean
  isReturned?: boolean
  logs: LogRow[]
}

/** The form of a purchase order. If the order was created from a ticket, it also has the fields of the ticket. */
export type StoredPurchaseOrderForm = PurchaseOrderForm & Partial<TicketForm>

export interface PurchaseOrder extends Order<StoredPurchaseOrderForm> {
  ticketId?: number
  /** Id of the stock car. Not set until the car has been created from the order. */
  carId?: number
}

/** The form of a sales order, with its follower and with the source of the lead from which it was created. */
export type StoredSaleOrderForm = SaleOrderForm & Pick<SaleLeadForm, 'followerId' | 'followerName' | 'source'>

export interface SaleOrder extends Order<StoredSaleOrderForm> {
  saleLeadId?: number
}

/**
 * Creates an order from a form. The creator is the user who sent the request. `codePrefix` is "CG" for purchase orders
 * and "XS" for sales orders.
 */
export function createOrder<Form extends { id?: unknown }>(
  call: ApiCall,
  codePrefix: string,
  form: Form,
): Order<Form> {
  const id = call.world.nextId()
  return {
    id,
    code: `${codePrefix}${dayjs().format('YYMM')}${id}`,
    form: { ...form, id },
    payments: [],
    applications: [],
    approval: notRequested,
    createTime: now(),
    creator: getNickname(call),
    logs: [createLogEntry(call, '新增订单')],
  }
}

/** The `paymentTypeId` for the full price of a car. */
const FullPaymentType = { purchase: '1', sale: '4' } as const

/**
 * Creates the single payment of a sample order whose full price has been paid. Each sample order is for another car, so
 * the id of the car is also a unique id for the payment.
 */
const createFullPayment = (paymentTypeId: string, amount: unknown, car: Car): Payment => ({
  id: car.id,
  paymentTypeId,
  paymentTypeName: '全款',
  amount: Number(amount),
  paymentWayId: '3',
  paymentWayName: '银行转账',
  bankCardNumber: '',
  bankName: '',
  paymentTime: car.createTime.slice(0, 10),
  isComplete: 1,
  createUser: car.createUser,
  createTime: car.createTime,
})

/** The approval status of sample purchase orders without a stock car, by their index. */
const sampleApprovals: Record<number, ApprovalStatus> = {
  0: ApprovalStatus.pending,
  12: ApprovalStatus.pending,
  15: ApprovalStatus.rejected,
  18: ApprovalStatus.pending,
}

/** All purchase orders, the latest first. */
export const purchaseOrders = defineRecords((world): PurchaseOrder[] =>
  world
    .get(cars)
    .filter(car => car.id <= 20)
    .map((car, index) => createSamplePurchaseOrder(world, car, index)),
)

/**
 * Creates a sample purchase order. Of three such orders, the first has no stock car yet, and only the third is paid.
 */
function createSamplePurchaseOrder(world: World, car: Car, index: number): PurchaseOrder {
  const hasStockCar = index % 3 > 0
  const isPaid = index % 3 === 2
  return {
    applications: [],
    id: index + 1,
    code: `CG${dayjs().format('YYMM')}${101 + index}`,
    carId: hasStockCar ? car.id : undefined,
    approval: hasStockCar ? ApprovalStatus.approved : (sampleApprovals[index] ?? notRequested),
    payments: isPaid ? [createFullPayment(FullPaymentType.purchase, car.form.purchasePrice, car)] : [],
    createTime: car.createTime,
    creator: car.createUser,
    form: {
      ...(hasStockCar ? car.form : createOfferedCar(world, index)),
      ...getStoreAndFollower(world, Number(car.form.storeId)),
      id: index + 1,
      purchaseDate: car.form.purchaseDate,
      purchasePrice: car.form.purchasePrice,
      purchaseType: car.form.purchaseType,
      purchaseTypeSecond: car.form.purchaseTypeSecond,
      customerInfo: { ...car.form.customerInfo },
      materialImgList: [],
      imageDeleteIds: [],
    },
    logs: [{ content: '新增采购订单', operatorUser: car.createUser, operatorTime: car.createTime }],
  }
}

/** All sales orders, the latest first. */
export const saleOrders = defineRecords((world): SaleOrder[] =>
  world
    .get(cars)
    .filter(car => car.saleStatus !== CarSaleStatus.unsold)
    .map((car, index) => createSampleSaleOrder(world, car, index)),
)

/** Creates the sample sales order of a sold or reserved car. It is paid if the buyer already has the car. */
function createSampleSaleOrder(world: World, car: Car, index: number): SaleOrder {
  const isPaid = car.stockStatus === StockStatus.outOfStock
  return {
    applications: [],
    id: index + 1,
    code: `XS${dayjs().format('YYMM')}${101 + index}`,
    approval: getSampleSaleApproval(car, index),
    payments: isPaid ? [createFullPayment(FullPaymentType.sale, car.soldFor, car)] : [],
    createTime: car.createTime,
    creator: car.createUser,
    form: {
      ...getStoreAndFollower(world, Number(car.form.storeId)),
      id: index + 1,
      vehicleId: car.id,
      source: String(1001 + (index % 6)),
      saleType: '16',
      saleTypeSecond: '1601',
      transferType: '0',
      paymentType: '2',
      sellingDate: (car.sellingDate ?? car.createTime).slice(0, 10),
      sellingPrice: car.soldFor ?? findApprovedPricing(car)?.suggestedSellingPrice ?? 0,
      customerInfo: { ...world.get(sampleCustomers)[(index * 5 + 3) % 18]! },
      incomeCostItemList: [],
      materialImgList: [],
      imageDeleteIds: [],
    },
    logs: [{ content: '新增销售订单', operatorUser: car.createUser, operatorTime: car.createTime }],
  }
}

/**
 * Returns the approval status of a sample sales order. Orders of sold cars are approved. Of the orders for reserved
 * cars, only the last one is in approval.
 */
function getSampleSaleApproval(car: Car, index: number): SaleOrder['approval'] {
  if (car.saleStatus === CarSaleStatus.sold) return ApprovalStatus.approved
  const isLastReservation = index > 9
  return isLastReservation ? ApprovalStatus.pending : notRequested
}

export function getPurchaseOrder({ world }: Pick<ApiCall, 'world'>, id: unknown): PurchaseOrder {
  const order = world.get(purchaseOrders).find(it => it.id === Number(id))
  if (!order) throw new ApiError('A0400', '采购订单不存在')
  return order
}
export function getSaleOrder({ world }: Pick<ApiCall, 'world'>, id: unknown): SaleOrder {
  const order = world.get(saleOrders).find(it => it.id === Number(id))
  if (!order) throw new ApiError('A0400', '销售订单不存在')
  return order
}

/** Whether an order is valid: it has neither been canceled nor ended by the return of the car. */
export const isActive = ({ isCancelled, isReturned }: PurchaseOrder | SaleOrder) =>
  !isCancelled && !isReturned

/** Finds the sales order of a sold or reserved car. Canceled and returned orders are ignored. */
export const findActiveSale = (world: World, carId: unknown) =>
  world.get(saleOrders).find(it => isActive(it) && Number(it.form.vehicleId) === Number(carId))

/** Returns the amount that the buyer pays: the price of the car, the commission and the extra income. */
export const getOrderTotal = ({ form }: SaleOrder) =>
  sum([form.sellingPrice, form.commission, ...form.incomeCostItemList.map(it => it.amount)])

/** Payment statuses of orders that aren't completely paid. */
const unpaid = 0
const partlyPaid = 1

/**
 * Returns how much of an order has been paid, and the payment status. `statusNames` are the texts for the three
 * statuses. They are only needed if the caller uses `paymentStatusName`.
 */
export function getPaymentState(
  { payments, isPaid, isCancelled }: PurchaseOrder | SaleOrder,
  statusNames: string[] = [],
) {
  const isComplete = isPaid || payments.some(it => Number(it.isComplete))
  const incompleteStatus = payments.length ? partlyPaid : unpaid
  const paymentStatus = isComplete ? PaymentStatus.complete : incompleteStatus
  return {
    paid: sum(payments.map(it => it.amount)),
    paymentStatus,
    paymentStatusName: isCancelled ? '已取消' : statusNames[paymentStatus],
  }
}
export const paymentStatusNames = ['未付款', '部分付款', '已付款']
export const collectionStatusNames = ['未收款', '部分收款', '已收款']
