/*
 * Registers two lists of to-dos through `addToDos`: purchase orders that still have to be paid,
 * and sale orders whose money is still outstanding. Both callbacks take the orders from the world,
 * keep those that pass `isUnpaid`, and map each one to a title, a due date and a row with amounts
 * and permissions. Nothing is stored here, so an order leaves its list once it counts as
 * completely paid.
 */
import dayjs from 'dayjs'
import { ApprovalStatus } from '@/common/api/types/approvalManage'
import { PaymentStatus } from '@/common/api/types/orderManage'
import { toWan } from '../records/amounts'
import { toPurchaseRow, toSaleRow } from '../records/orderViews'
import {
  getPaymentState,
  purchaseOrders,
  saleOrders,
  isActive,
  getOrderTotal,
  type PurchaseOrder,
  type SaleOrder,
} from '../records/orders'
import { filterPerms } from '../records/institution'
import { addToDos, ToDoType } from './toDos'

/** Returns whether an order is approved, but not yet completely paid. */
const isUnpaid = (order: PurchaseOrder | SaleOrder) =>
  order.approval === ApprovalStatus.approved &&
  isActive(order) &&
  getPaymentState(order, []).paymentStatus !== PaymentStatus.complete

/** Returns the day on which an order must be paid: seven days after its creation. */
const getDueDate = (createTime: string) => dayjs(createTime).add(7, 'day').format('YYYY-MM-DD')

// The date follows from the creation of the order, not from its approval: an order created on
// 2024-03-28 is due on 2024-04-04, even if it was approved later.
addToDos(
  ToDoType.payments,
  'erp-manage-finance/v1/purchaseFinances',
  ({ world, userId }) =>
    world
      .get(purchaseOrders)
      .filter(isUnpaid)
      .map(order => {
        // Takes `paid` and the status name out of the row, because they are returned under other
        // names, as `paidAmount` and `statusName`.
        const { paid, paymentStatusName: statusName, ...row } = toPurchaseRow(world, order)
        const perms = filterPerms(world, userId, ['finance:payment:process'])
        const amounts = { totalAmount: row.purchasePrice, paidAmount: toWan(paid) }
        return {
          title: `付款：${order.code}`,
          date: getDueDate(order.createTime),
          row: { ...row, ...amounts, statusName, perms },
        }
      }),
  { totalInside: true },
)
addToDos(
  ToDoType.collections,
  'erp-manage-finance/v1/saleFinances',
  ({ world, userId }) =>
    world
      .get(saleOrders)
      .filter(isUnpaid)
      .map(order => {
        const { paid, paymentStatusName: statusName, ...row } = toSaleRow(world, order)
        const perms = filterPerms(world, userId, ['finance:collection:process'])
        // The total is calculated from the order itself, whereas the purchases above take theirs
        // from the row. Both amounts must pass through `toWan` to have the same unit.
        const amounts = { totalAmount: toWan(getOrderTotal(order)), receivedAmount: toWan(paid) }
        return {
          title: `收款：${order.code}`,
          date: getDueDate(order.createTime),
          row: { ...row, ...amounts, statusName, perms },
        }
      }),
  { totalInside: true },
)
