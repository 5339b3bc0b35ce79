import type { Payment } from '@/common/api/types/orderManage'
import { on, type Call } from '../api'
import { sum } from '../records/amounts'
import { logEntry, nicknameOf, now } from '../records/log'
import {
  collectedNames,
  paidNames,
  paymentState,
  purchaseOrderOf,
  purchaseOrders,
  saleOrderOf,
  saleOrders,
  totalOf,
  type PurchaseOrder,
  type SaleOrder,
} from '../records/orders'
import { carFromOrder, sellCar } from '../records/trade'

const service = 'erp-manage-order'

/** 1 and 4 are the whole price. */
const kinds = {
  pay: { 1: '全款', 2: '定金', 3: '尾款' },
  sale: { 4: '全款', 5: '定金', 6: '尾款' },
}
for (const [action, names] of Object.entries(kinds)) {
  on.get(`erp-manage-config/configRecivePayment/getReceivePayment/${action}`, () =>
    Object.entries(names).map(([code, name]) => ({ code, name })),
  )
}

function addPayment(call: Call, order: PurchaseOrder | SaleOrder): void {
  const payment = { ...call.params, id: call.world.nextId() } as unknown as Payment
  order.payments.unshift({ ...payment, createUser: nicknameOf(call), createTime: now() })
  order.logs.unshift(logEntry(call, `${payment.paymentTypeName} ${payment.amount}元`))
}
function removePayment(call: Call, order: PurchaseOrder | SaleOrder | undefined): void {
  const at = order?.payments.findIndex(it => it.id === Number(call.params.id)) ?? -1
  if (order && at >= 0) order.payments.splice(at, 1)
}

// To sellers. A car that is paid for is on its way into stock.

function takeCar(call: Call, order: PurchaseOrder): void {
  if (paymentState(order, paidNames).paymentStatus === 2 && !order.carId) carFromOrder(call, order)
}

on.get(`${service}/purchaseFinance/getPayment/{id}`, call => {
  const order = purchaseOrderOf(call, call.params.id)
  const purchasePrice = Number(order.form.purchasePrice || 0)
  const state = paymentState(order, paidNames)
  return {
    ...state,
    purchasePrice,
    payableAmounts: sum([purchasePrice, -state.paid]),
    payList: order.payments,
  }
})
on.post(`${service}/purchaseFinance/savePayment`, call => {
  const order = purchaseOrderOf(call, call.params.purchaseOrderId)
  addPayment(call, order)
  takeCar(call, order)
})
on.delete(`${service}/purchaseFinance/delete/{id}`, call => {
  const isOne = ({ id }: Payment) => id === Number(call.params.id)
  removePayment(
    call,
    call.world.of(purchaseOrders).find(it => it.payments.some(isOne)),
  )
})
on.post(`${service}/purchaseFinance/updatePaymentStatus`, call => {
  const order = purchaseOrderOf(call, call.params.purchaseOrderId)
  order.isPaid = true
  takeCar(call, order)
})

// From buyers. A car whose price has come is sold.

on.get(`${service}/v1/saleOrders/{id}/receivePayment`, call => {
  const order = saleOrderOf(call, call.params.id)
  const state = paymentState(order, collectedNames)
  return {
    ...state,
    totalAmount: Number(order.form.sellingPrice || 0),
    receivableAmount: sum([totalOf(order), -state.paid]),
    receiptList: order.payments,
    receiptVoucherImgList: order.vouchers ?? [],
  }
})
on.post(`${service}/v1/saleOrders/{id}/receivePayment`, call => {
  const order = saleOrderOf(call, call.params.id)
  addPayment(call, order)
  sellCar(call.world, order)
})
on.delete(`${service}/v1/saleOrders/{saleOrderId}/receivePayment/{id}`, call =>
  removePayment(call, saleOrderOf(call, call.params.saleOrderId)),
)
on.put(`${service}/v1/saleOrders/{saleOrderId}/paymentStatus`, call => {
  const order = saleOrderOf(call, call.params.saleOrderId)
  order.isPaid = true
  sellCar(call.world, order)
})
on.post(`${service}/v1/saleOrders/{id}/receiptVoucher`, call => {
  saleOrderOf(call, call.params.id).vouchers = call.params.receiptVoucherImgList
})

// Applications for both, which are the same under other names

function addApplications<Order extends PurchaseOrder | SaleOrder>(options: {
  /** What the order's id is called, where the application lies and where its items do. */
  key: 'purchaseOrderId' | 'saleOrderId'
  form: string
  items: string
  orderOf(call: Call, id: unknown): Order
  ordersOf(call: Call): Order[]
  names: Record<string, string>
  kind: 'payment' | 'collection'
  summary(order: Order): object
}) {
  const { key, form, items, orderOf, ordersOf, names, kind, summary } = options
  on.get(`${service}/${form}`, call => {
    const order = orderOf(call, call.params[key])
    const list = order.applications.map(it => ({
      ...{ id: it.id, [key]: order.id, amount: it.amount, applyTime: it.createTime },
      ...{ [`${kind}TypeId`]: it.typeId, [`${kind}TypeName`]: names[it.typeId] },
    }))
    return { ...summary(order), [`${kind}List`]: list }
  })
  on.post(`${service}/${form}`, call => {
    const order = orderOf(call, call.params[key])
    order.applied = { applyUserName: nicknameOf(call), applyTime: now() }
    for (const it of order.applications) it.isApplied = true
    order.logs.unshift(logEntry(call, kind === 'payment' ? '申请付款' : '申请收款'))
  })
  on.post(`${service}/${items}`, call => {
    const { amount, applyTime, [`${kind}TypeId`]: typeId } = call.params
    orderOf(call, call.params[key]).applications.push({
      ...{ id: call.world.nextId(), amount: Number(amount), typeId: String(typeId) },
      ...{ createTime: applyTime, isApplied: false },
    })
  })
  on.delete(`${service}/${items}/{ids}`, call => {
    const ids = String(call.params.ids).split(',').map(Number)
    for (const order of ordersOf(call))
      order.applications = order.applications.filter(it => !ids.includes(it.id))
  })
  on.get(`${service}/${items}/detail`, call => {
    const { applied, applications, vouchers = [] } = orderOf(call, call.params[key])
    if (!applied) return null
    return {
      ...applied,
      itemList: applications.map(it => ({ label: names[it.typeId], value: `${it.amount}元` })),
      total: sum(applications.map(it => it.amount)) / 10000,
      receiptVoucherImgList: vouchers.map(({ url }) => url),
    }
  })
}

addApplications<PurchaseOrder>({
  key: 'purchaseOrderId',
  form: 'purchaseOrder/{purchaseOrderId}/paymentApplication',
  items: 'applyPayments',
  orderOf: purchaseOrderOf,
  ordersOf: ({ world }) => world.of(purchaseOrders),
  names: kinds.pay,
  kind: 'payment',
  summary(order) {
    const { paid, paymentStatusName } = paymentState(order, paidNames)
    const purchasePrice = Number(order.form.purchasePrice || 0)
    return { purchasePrice, payableAmount: sum([purchasePrice, -paid]), paymentStatusName }
  },
})
addApplications<SaleOrder>({
  key: 'saleOrderId',
  form: 'v1/saleOrders/{saleOrderId}/collectionApplication',
  items: 'applyCollections',
  orderOf: saleOrderOf,
  ordersOf: ({ world }) => world.of(saleOrders),
  names: kinds.sale,
  kind: 'collection',
  summary(order) {
    const { paid, paymentStatusName } = paymentState(order, collectedNames)
    return {
      sellingPrice: Number(order.form.sellingPrice || 0),
      receivableAmount: sum([totalOf(order), -paid]),
      collectionStatusName: paymentStatusName,
      receiptVoucherImgList: order.vouchers ?? [],
    }
  },
})
on.post(`${service}/applyCollections/receiptVoucher`, call => {
  saleOrderOf(call, call.params.saleOrderId).vouchers = call.params.receiptVoucherImgList
})
