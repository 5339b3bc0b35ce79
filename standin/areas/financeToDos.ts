import dayjs from 'dayjs'
import { inWan } from '../records/amounts'
import { purchaseRow, saleRow } from '../records/orderViews'
import {
  paymentState,
  purchaseOrders,
  saleOrders,
  stands,
  totalOf,
  type PurchaseOrder,
  type SaleOrder,
} from '../records/orders'
import { heldPerms } from '../records/organisation'
import { addToDos } from './toDos'

/** Agreed to, and not yet paid in full. */
const isDue = (order: PurchaseOrder | SaleOrder) =>
  order.approval === 2 && stands(order) && paymentState(order, []).paymentStatus < 2

const dayAfter = (createTime: string) => dayjs(createTime).add(7, 'day').format('YYYY-MM-DD')

addToDos(
  7,
  'erp-manage-finance/v1/purchaseFinances',
  ({ world, userId }) =>
    world
      .of(purchaseOrders)
      .filter(isDue)
      .map(order => {
        const { paid, paymentStatusName: statusName, ...row } = purchaseRow(world, order)
        const perms = heldPerms(world, userId, ['finance:payment:process'])
        const amounts = { totalAmount: row.purchasePrice, paidAmount: inWan(paid) }
        return {
          title: `付款：${order.code}`,
          date: dayAfter(order.createTime),
          row: { ...row, ...amounts, statusName, perms },
        }
      }),
  { totalInside: true },
)
addToDos(
  8,
  'erp-manage-finance/v1/saleFinances',
  ({ world, userId }) =>
    world
      .of(saleOrders)
      .filter(isDue)
      .map(order => {
        const { paid, paymentStatusName: statusName, ...row } = saleRow(world, order)
        const perms = heldPerms(world, userId, ['finance:collection:process'])
        const amounts = { totalAmount: inWan(totalOf(order)), receivedAmount: inWan(paid) }
        return {
          title: `收款：${order.code}`,
          date: dayAfter(order.createTime),
          row: { ...row, ...amounts, statusName, perms },
        }
      }),
  { totalInside: true },
)
