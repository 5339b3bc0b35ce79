import dayjs from 'dayjs'
import type { LogRow } from '@/common/api/types/common'
import type { StoredFile } from '@/common/api/types/fileManage'
import type { Payment, PurchaseOrderForm, SaleOrderForm } from '@/common/api/types/orderManage'
import { ApiError, type ApiCall } from '../api'
import { defineRecords, type World } from '../world'
import { sum } from './amounts'
import { cars } from './cars'
import { initialCustomers } from './customers'
import { getStoreAndFollower } from './followedUpRecords'
import { createLogEntry, getNickname, now } from './log'
import { getOfferedCar } from './tickets'

interface Order<Form> {
  id: number
  code: string
  form: Form
  createTime: string
  creator: string
  /** Money that has changed hands, and what was applied for. */
  payments: Payment[]
  applications: { id: number; amount: number; typeId: string; createTime: string; isApplied: boolean }[]
  /** 0 not applied for, 1 in approval, 2 granted, 3 refused. */
  approval: 0 | 1 | 2 | 3
  /** All of the money has come, whatever the payments say. */
  isPaid?: boolean
  vouchers?: StoredFile[]
  /** Who handed the applications in. */
  applied?: { applyUserName: string; applyTime: string }
  isCancelled?: boolean
  isReturned?: boolean
  logs: LogRow[]
}

export interface PurchaseOrder extends Order<PurchaseOrderForm> {
  ticketId?: number
  /** The car, once it is in stock. */
  carId?: number
}

export interface SaleOrder extends Order<SaleOrderForm> {
  saleLeadId?: number
}

/** A new order of this kind, opened by the user who calls. */
export function createOrder<Form extends { id?: unknown }>(
  call: ApiCall,
  code: string,
  form: Form,
): Order<Form> {
  const id = call.world.nextId()
  return {
    id,
    code: `${code}${dayjs().format('YYMM')}${id}`,
    form: { ...form, id },
    payments: [],
    applications: [],
    approval: 0,
    createTime: now(),
    creator: getNickname(call),
    logs: [createLogEntry(call, '新增订单')],
  }
}

/** The whole price, paid at once. */
const paidOff = (type: '1' | '4', amount: unknown, createUser: string, createTime: string): Payment[] => [
  {
    ...{ id: Number(type), paymentTypeId: type, paymentTypeName: '全款', amount: Number(amount) },
    ...{ paymentWayId: '3', paymentWayName: '银行转账', bankCardNumber: '', bankName: '' },
    ...{ paymentTime: createTime.slice(0, 10), isComplete: 1, createUser, createTime },
  },
]

/** Of the orders whose car is still to come three wait for their approval, the first on its second step; one was refused. */
const firstApprovals: Record<number, 1 | 3> = { 0: 1, 12: 1, 15: 3, 18: 1 }

export const purchaseOrders = defineRecords((world): PurchaseOrder[] =>
  world
    .get(cars)
    .filter(car => car.id <= 20)
    .map((car, at) => ({
      applications: [],
      id: at + 1,
      code: `CG${dayjs().format('YYMM')}${101 + at}`,
      carId: at % 3 ? car.id : undefined,
      approval: at % 3 ? 2 : (firstApprovals[at] ?? 0),
      payments: at % 3 > 1 ? paidOff('1', car.form.purchasePrice, car.createUser, car.createTime) : [],
      createTime: car.createTime,
      creator: car.createUser,
      form: {
        ...(at % 3 ? car.form : getOfferedCar(world, at)),
        ...getStoreAndFollower(world, Number(car.form.storeId)),
        id: at + 1,
        purchaseDate: car.form.purchaseDate,
        purchasePrice: car.form.purchasePrice,
        purchaseType: car.form.purchaseType,
        purchaseTypeSecond: car.form.purchaseTypeSecond,
        customerInfo: { ...car.form.customerInfo },
        materialImgList: [],
        imageDeleteIds: [],
      },
      logs: [{ content: '新增采购订单', operatorUser: car.createUser, operatorTime: car.createTime }],
    })),
)

export const saleOrders = defineRecords((world): SaleOrder[] =>
  world
    .get(cars)
    .filter(car => car.saleStatus > 1)
    .map((car, at) => ({
      applications: [],
      id: at + 1,
      code: `XS${dayjs().format('YYMM')}${101 + at}`,
      // Of those whose car is only promised one waits for its approval.
      approval: car.saleStatus === 2 ? 2 : at > 9 ? 1 : 0,
      payments: car.stockStatus === 2 ? paidOff('4', car.soldFor, car.createUser, car.createTime) : [],
      createTime: car.createTime,
      creator: car.createUser,
      form: {
        ...getStoreAndFollower(world, Number(car.form.storeId)),
        id: at + 1,
        vehicleId: car.id,
        source: String(1001 + (at % 6)),
        saleType: '16',
        saleTypeSecond: '1601',
        transferType: '0',
        paymentType: '2',
        sellingDate: (car.sellingDate ?? car.createTime).slice(0, 10),
        sellingPrice: car.soldFor ?? car.pricings.find(it => it.status === 1)?.suggestedSellingPrice ?? 0,
        customerInfo: { ...world.get(initialCustomers)[(at * 5 + 3) % 18]! },
        incomeCostItemList: [],
        materialImgList: [],
        imageDeleteIds: [],
      },
      logs: [{ content: '新增销售订单', operatorUser: car.createUser, operatorTime: car.createTime }],
    })),
)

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

/** Neither cancelled nor undone by a return. */
export const isActive = ({ isCancelled, isReturned }: PurchaseOrder | SaleOrder) =>
  !isCancelled && !isReturned

/** The order by which a car is sold or promised now. */
export const findActiveSale = (world: World, carId: unknown) =>
  world.get(saleOrders).find(it => isActive(it) && Number(it.form.vehicleId) === Number(carId))

/** What a buyer pays: the price, the incomes beside it and the commission. */
export const getOrderTotal = ({ form }: SaleOrder) =>
  sum([form.sellingPrice, form.commission, ...form.incomeCostItemList.map(it => it.amount)])

/** How far the money of an order has come. */
export function getPaymentState(
  { payments, isPaid, isCancelled }: PurchaseOrder | SaleOrder,
  names: string[],
) {
  const isComplete = isPaid || payments.some(it => Number(it.isComplete))
  const paymentStatus = isComplete ? 2 : payments.length ? 1 : 0
  return {
    paid: sum(payments.map(it => it.amount)),
    paymentStatus,
    paymentStatusName: isCancelled ? '已取消' : names[paymentStatus],
  }
}
export const paymentStatusNames = ['未付款', '部分付款', '已付款']
export const collectionStatusNames = ['未收款', '部分收款', '已收款']
