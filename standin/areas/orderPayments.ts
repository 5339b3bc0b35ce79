import { PaymentStatus, type Payment } from '@/common/api/types/orderManage'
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

/** The names of the types of payments and collections, by their codes. */
const paymentTypeNames = {
  pay: { 1: '全款', 2: '定金', 3: '尾款' },
  sale: { 4: '全款', 5: '定金', 6: '尾款' },
}
for (const [action, names] of Object.entries(paymentTypeNames)) {
  on.get(`erp-manage-config/configRecivePayment/getReceivePayment/${action}`, () =>
    Object.entries(names).map(([code, name]) => ({ code, name })),
  )
}

/** Adds the payment from the request to an order, and an entry to the log of the order. */
function addPayment(call: ApiCall, order: PurchaseOrder | SaleOrder): void {
  const payment = { ...call.params, id: call.world.nextId() } as unknown as Payment
  order.payments.unshift({ ...payment, createUser: getNickname(call), createTime: now() })
  order.logs.unshift(createLogEntry(call, `${payment.paymentTypeName} ${payment.amount}元`))
}
/** Removes the payment with the requested id, if the order has it. */
function removePayment(call: ApiCall, order: PurchaseOrder | SaleOrder): void {
  const position = order.payments.findIndex(it => it.id === Number(call.params.id))
  if (position >= 0) order.payments.splice(position, 1)
}

// Payments to sellers. A car that is completely paid is on its way into stock.

/** Creates the stock car of a purchase order, once the seller has received the whole price. */
function createCarIfPaid(call: ApiCall, order: PurchaseOrder): void {
  const { paymentStatus } = getPaymentState(order, paymentStatusNames)
  if (paymentStatus === PaymentStatus.complete && !order.carId) createCarFromOrder(call, order)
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
  const id = Number(call.params.id)
  const order = call.world.get(purchaseOrders).find(it => it.payments.some(payment => payment.id === id))
  if (order) removePayment(call, order)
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

// Payment applications and collection applications. Both work in the same way, but their fields have different names

function addApplicationEndpoints<Order extends PurchaseOrder | SaleOrder>(options: {
  /** Name of the field with the id of the order. */
  idField: 'purchaseOrderId' | 'saleOrderId'
  /**
   * The path of the whole application. It contains several payments or collections, and `itemPath` is the path of a
   * single one.
   */
  applicationPath: string
  itemPath: string
  getOrder(call: ApiCall, id: unknown): Order
  getAllOrders(call: ApiCall): Order[]
  typeNames: Record<string, string>
  /** The word with which the names of some fields begin, for example "payment" in `paymentTypeId`. */
  kind: 'payment' | 'collection'
  logText: string
  /** Returns the price, the remaining amount and the status of the payment. */
  toSummary(order: Order): object
}) {
  const { idField, applicationPath, itemPath, getOrder, getAllOrders, typeNames, kind, logText, toSummary } =
    options
  const getRequestedOrder = (call: ApiCall) => getOrder(call, call.params[idField])

  on.get(`${service}/${applicationPath}`, call => {
    const order = getRequestedOrder(call)
    const list = order.applications.map(application => ({
      id: application.id,
      [idField]: order.id,
      amount: application.amount,
      applyTime: application.createTime,
      [`${kind}TypeId`]: application.typeId,
      [`${kind}TypeName`]: typeNames[application.typeId],
    }))
    return { ...toSummary(order), [`${kind}List`]: list }
  })
  on.post(`${service}/${applicationPath}`, call => {
    const order = getRequestedOrder(call)
    order.submission = { applyUserName: getNickname(call), applyTime: now() }
    for (const application of order.applications) application.isSubmitted = true
    order.logs.unshift(createLogEntry(call, logText))
  })
  on.post(`${service}/${itemPath}`, call => {
    const { amount, applyTime, [`${kind}TypeId`]: typeId } = call.params
    getRequestedOrder(call).applications.push({
      id: call.world.nextId(),
      amount: Number(amount),
      typeId: String(typeId),
      createTime: applyTime,
      isSubmitted: false,
    })
  })
  on.delete(`${service}/${itemPath}/{ids}`, call => {
    const ids = String(call.params.ids).split(',').map(Number)
    for (const order of getAllOrders(call)) {
      order.applications = order.applications.filter(it => !ids.includes(it.id))
    }
  })
  /** Returns the payment application for the finance staff. It is null until the application has been submitted. */
  on.get(`${service}/${itemPath}/detail`, call => {
    const { submission, applications, vouchers = [] } = getRequestedOrder(call)
    if (!submission) return null
    return {
      ...submission,
      itemList: applications.map(it => ({ label: typeNames[it.typeId], value: `${it.amount}元` })),
      total: sum(applications.map(it => it.amount)) / 10000,
      receiptVoucherImgList: vouchers.map(({ url }) => url),
    }
  })
}

addApplicationEndpoints<PurchaseOrder>({
  idField: 'purchaseOrderId',
  applicationPath: 'purchaseOrder/{purchaseOrderId}/paymentApplication',
  itemPath: 'applyPayments',
  getOrder: getPurchaseOrder,
  getAllOrders: ({ world }) => world.get(purchaseOrders),
  typeNames: paymentTypeNames.pay,
  kind: 'payment',
  logText: '申请付款',
  /** Returns the purchase price, and how much of it the dealer still has to pay to the seller. */
  toSummary(order) {
    const { paid, paymentStatusName } = getPaymentState(order, paymentStatusNames)
    const purchasePrice = Number(order.form.purchasePrice || 0)
    return { purchasePrice, payableAmount: sum([purchasePrice, -paid]), paymentStatusName }
  },
})
addApplicationEndpoints<SaleOrder>({
  idField: 'saleOrderId',
  applicationPath: 'v1/saleOrders/{saleOrderId}/collectionApplication',
  itemPath: 'applyCollections',
  getOrder: getSaleOrder,
  getAllOrders: ({ world }) => world.get(saleOrders),
  typeNames: paymentTypeNames.sale,
  kind: 'collection',
  logText: '申请收款',
  /** Returns the selling price, and how much the buyer still has to pay to the dealer. */
  toSummary(order) {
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
