import type { Payment } from '@/common/api/types/orderManage'
import { on, type ApiCall } from '../api'
import { sum } from '../records/amounts'
import { createLogEntry, getNickname, now } from '../records/log'
import {
  collectionStatusNames,
  paymentStatusNames,
  getPaymentState,
  getPurchaseOrder,
  purchaseOrders,
  getSaleOrder,
  saleOrders,
  getOrderTotal,
  type PurchaseOrder,
  type SaleOrder,
} from '../records/orders'
import { createCarFromOrder, sellCar } from '../records/trade'

const service = 'erp-manage-order'

/** Names of the types of payments and collections, by code. 1 and 4 are the whole price. */
const typeNames = {
  pay: { 1: '全款', 2: '定金', 3: '尾款' },
  sale: { 4: '全款', 5: '定金', 6: '尾款' },
}
for (const [action, names] of Object.entries(typeNames)) {
  on.get(`erp-manage-config/configRecivePayment/getReceivePayment/${action}`, () =>
    Object.entries(names).map(([code, name]) => ({ code, name })),
  )
}

function addPayment(call: ApiCall, order: PurchaseOrder | SaleOrder): void {
  const payment = { ...call.params, id: call.world.nextId() } as unknown as Payment
  order.payments.unshift({ ...payment, createUser: getNickname(call), createTime: now() })
  order.logs.unshift(createLogEntry(call, `${payment.paymentTypeName} ${payment.amount}元`))
}
function removePayment(call: ApiCall, order: PurchaseOrder | SaleOrder | undefined): void {
  const position = order?.payments.findIndex(it => it.id === Number(call.params.id)) ?? -1
  if (order && position >= 0) order.payments.splice(position, 1)
}

// Payments to sellers. A car that is completely paid is on its way into stock.

function createCarIfPaid(call: ApiCall, order: PurchaseOrder): void {
  if (getPaymentState(order, paymentStatusNames).paymentStatus === 2 && !order.carId)
    createCarFromOrder(call, order)
}

on.get(`${service}/purchaseFinance/getPayment/{id}`, call => {
  const order = getPurchaseOrder(call, call.params.id)
  const purchasePrice = Number(order.form.purchasePrice || 0)
  const state = getPaymentState(order, paymentStatusNames)
  return {
    ...state,
    purchasePrice,
    payableAmounts: sum([purchasePrice, -state.paid]),
    payList: order.payments,
  }
})
on.post(`${service}/purchaseFinance/savePayment`, call => {
  const order = getPurchaseOrder(call, call.params.purchaseOrderId)
  addPayment(call, order)
  createCarIfPaid(call, order)
})
on.delete(`${service}/purchaseFinance/delete/{id}`, call => {
  const isRequestedPayment = ({ id }: Payment) => id === Number(call.params.id)
  removePayment(
    call,
    call.world.get(purchaseOrders).find(it => it.payments.some(isRequestedPayment)),
  )
})
on.post(`${service}/purchaseFinance/updatePaymentStatus`, call => {
  const order = getPurchaseOrder(call, call.params.purchaseOrderId)
  order.isPaid = true
  createCarIfPaid(call, order)
})

// Collections from buyers. A car that is completely paid counts as sold.

on.get(`${service}/v1/saleOrders/{id}/receivePayment`, call => {
  const order = getSaleOrder(call, call.params.id)
  const state = getPaymentState(order, collectionStatusNames)
  return {
    ...state,
    totalAmount: Number(order.form.sellingPrice || 0),
    receivableAmount: sum([getOrderTotal(order), -state.paid]),
    receiptList: order.payments,
    receiptVoucherImgList: order.vouchers ?? [],
  }
})
on.post(`${service}/v1/saleOrders/{id}/receivePayment`, call => {
  const order = getSaleOrder(call, call.params.id)
  addPayment(call, order)
  sellCar(call.world, order)
})
on.delete(`${service}/v1/saleOrders/{saleOrderId}/receivePayment/{id}`, call =>
  removePayment(call, getSaleOrder(call, call.params.saleOrderId)),
)
on.put(`${service}/v1/saleOrders/{saleOrderId}/paymentStatus`, call => {
  const order = getSaleOrder(call, call.params.saleOrderId)
  order.isPaid = true
  sellCar(call.world, order)
})
on.post(`${service}/v1/saleOrders/{id}/receiptVoucher`, call => {
  getSaleOrder(call, call.params.id).vouchers = call.params.receiptVoucherImgList
})

// Applications for payments and collections. Both work in the same way, but have different names

function addApplicationEndpoints<Order extends PurchaseOrder | SaleOrder>(options: {
  /** What the order's id is called, where the application lies and where its items do. */
  key: 'purchaseOrderId' | 'saleOrderId'
  form: string
  items: string
  orderOf(call: ApiCall, id: unknown): Order
  ordersOf(call: ApiCall): Order[]
  names: Record<string, string>
  kind: 'payment' | 'collection'
  summary(order: Order): object
}) {
  const { key, form, items, orderOf, ordersOf, names, kind, summary } = options
  on.get(`${service}/${form}`, call => {
    const order = orderOf(call, call.params[key])
    const list = order.applications.map(application => ({
      ...{
        id: application.id,
        [key]: order.id,
        amount: application.amount,
        applyTime: application.createTime,
      },
      ...{ [`${kind}TypeId`]: application.typeId, [`${kind}TypeName`]: names[application.typeId] },
    }))
    return { ...summary(order), [`${kind}List`]: list }
  })
  on.post(`${service}/${form}`, call => {
    const order = orderOf(call, call.params[key])
    order.applied = { applyUserName: getNickname(call), applyTime: now() }
    for (const application of order.applications) application.isApplied = true
    order.logs.unshift(createLogEntry(call, kind === 'payment' ? '申请付款' : '申请收款'))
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

addApplicationEndpoints<PurchaseOrder>({
  key: 'purchaseOrderId',
  form: 'purchaseOrder/{purchaseOrderId}/paymentApplication',
  items: 'applyPayments',
  orderOf: getPurchaseOrder,
  ordersOf: ({ world }) => world.get(purchaseOrders),
  names: typeNames.pay,
  kind: 'payment',
  summary(order) {
    const { paid, paymentStatusName } = getPaymentState(order, paymentStatusNames)
    const purchasePrice = Number(order.form.purchasePrice || 0)
    return { purchasePrice, payableAmount: sum([purchasePrice, -paid]), paymentStatusName }
  },
})
addApplicationEndpoints<SaleOrder>({
  key: 'saleOrderId',
  form: 'v1/saleOrders/{saleOrderId}/collectionApplication',
  items: 'applyCollections',
  orderOf: getSaleOrder,
  ordersOf: ({ world }) => world.get(saleOrders),
  names: typeNames.sale,
  kind: 'collection',
  summary(order) {
    const { paid, paymentStatusName } = getPaymentState(order, collectionStatusNames)
    return {
      sellingPrice: Number(order.form.sellingPrice || 0),
      receivableAmount: sum([getOrderTotal(order), -paid]),
      collectionStatusName: paymentStatusName,
      receiptVoucherImgList: order.vouchers ?? [],
    }
  },
})
on.post(`${service}/applyCollections/receiptVoucher`, call => {
  getSaleOrder(call, call.params.saleOrderId).vouchers = call.params.receiptVoucherImgList
})
