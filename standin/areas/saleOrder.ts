/*
 * Shows, saves and cancels sales orders, and keeps the sale status of the car in step with its
 * order. The reading handlers build their answers from the stored `form` of the order, combined
 * with records of the car, staff, approvals and contracts. Saving replaces this form and
 * cancelling only marks the order, and both may change the status of the car that the form refers
 * to. Edits and cancellations also add an entry to the log of the order.
 */
import { ApprovalStatus, ApprovalType } from '@/common/api/types/approvalManage'
import { TransferType } from '@/common/api/types/carManage'
import { ContractOrderType, type IncomeItem, type SaleOrderForm } from '@/common/api/types/orderManage'
import { on, type ApiCall } from '../api'
import { sum } from '../records/amounts'
import { findApprovals, type Approval } from '../records/approvals'
import { CarSaleStatus } from '../records/cars'
import { getCarPerms } from '../records/carViews'
import { saveCustomer } from '../records/customers'
import { getEntryName } from '../records/dictionaries'
import { addMissingFields } from '../records/forms'
import { createLogEntry } from '../records/log'
import { findCar, findReturn, toSaleRow, toOrderCar } from '../records/orderViews'
import { getSaleOrder, getOrderTotal, type SaleOrder } from '../records/orders'
import { getStoreWithRegion, canSeePrices, staff } from '../records/institution'
import { toProfitDetail } from '../records/profit'
import { addSaleOrder } from '../records/trade'
import { getContractFields } from './contracts'
import { getOrderPerms, getTransferStatus } from './orders'

const service = 'erp-manage-order'

/**
 * Returns the permissions that the user has for a sales order. If the buyer wants to return the car, `approval` is the
 * approval of this return.
 */
function getSaleOrderPerms(call: ApiCall, order: SaleOrder, approval?: Approval): string[] {
  // Without a return approval this is false, so a return can be requested. While one is pending,
  // `apply_return` is left out below and the user isn't offered a second request.
  const isReturnPending = approval?.status === ApprovalStatus.pending
  const perms = getOrderPerms(call, order, 'saleorder', {
    beforeApproval: ['edit', 'apply', 'delete'],
    beforePayment: ['collection:apply', 'apply_receive_payment'],
    afterPayment: isReturnPending ? ['apply_transfer'] : ['apply_return', 'apply_transfer'],
  })
  const car = findCar(call.world, order.form.vehicleId)
  // The user can also close the case of the sold car on the screen of the order.
  if (car) perms.push(...getCarPerms(call, car).filter(perm => perm.startsWith('common:closing_case')))
  if (canSeePrices(call)) perms.push('saleorder:query_grossprofit')
  // Depends only on whether an approval exists, not on its status, so the return can still be
  // looked up after it has been decided.
  if (approval) perms.push('saleorder:query_apply_return', 'saleorder:query_apply_return_record')
  perms.push('saleorder:query_apply_transfer')
  return perms
}

on.get(`${service}/v1/saleOrders/{id}`, call => {
  const order = getSaleOrder(call, call.params.id)
  const { form } = order
  const { customerInfo: buyer, incomeCostItemList } = form
  // The permission to see prices is passed on here because `grossProfit` of this row is returned
  // again below as `estimatedGrossProfit`.
  const row = toSaleRow(call.world, order, canSeePrices(call))
  // Undefined if there is no return. The result then has no return reason, and the permissions are
  // those of an order without a return.
  const returned = findReturn(call.world, ApprovalType.saleReturn, order.id)
  const follower = call.world.get(staff).find(it => it.id === Number(form.followerId))
  const transfer = getTransferStatus(call.world, form.vehicleId, TransferType.sale)
  // Later fields win: the row replaces form values, and the fields below replace both.
  // `customerInfo` is cleared because the needed buyer data is returned in flat fields. A missing
  // `transferType` becomes NaN, which matches no array index and gives no name, while a missing
  // `paymentType` becomes 0 and gives "不限". `infoCompleted` is 1 only with a selling price other
  // than 0 and a second sale type, so a price of "0" gives 0.
  return addMissingFields('saleOrder', {
    ...form,
    ...row,
    customerInfo: undefined,
    title: `${row.vehicleName}销售订单`,
    sellerName: follower?.nickname,
    sellerPhone: follower?.mobile,
    transferTypeName: ['我方办理', '商户自办'][Number(form.transferType ?? NaN)],
    saleTypeName: getEntryName('XSFS', form.saleType),
    saleTypeSecondName: getEntryName('XSFS', form.saleTypeSecond),
    paymentType: Number(form.paymentType ?? 0),
    paymentTypeName: ['不限', '按揭', '全款'][Number(form.paymentType ?? 0)],
    sellingPrice: Number(form.sellingPrice || 0),
    incomeCostAmount: sum(incomeCostItemList.map((it: IncomeItem) => it.amount)),
    commission: Number(form.commission || 0),
    totalAmount: getOrderTotal(order),
    estimatedGrossProfit: row.grossProfit,
    customerWechatNumber: buyer.wxNumber,
    idNumber: buyer.idNumber,
    saleReturnReason: returned?.returnForm?.reason,
    saleTransferStatus: transfer.status,
    saleTransferStatusName: transfer.name,
    materialImgList: form.materialImgList.map(it => it.url),
    isShowApprovalRecord: findApprovals(call.world, ApprovalType.saleOrder, order.id).length > 0,
    isShowPurchaseRecord: true,
    infoCompleted: Number(form.sellingPrice) && form.saleTypeSecond ? 1 : 0,
    iconType: order.isReturned ? 1 : 0,
    ...getContractFields(call.world, ContractOrderType.sale, order.id),
    perms: getSaleOrderPerms(call, order, returned),
  })
})

on.get(`${service}/v1/saleOrders/{id}/grossProfit`, call => {
  const order = getSaleOrder(call, call.params.id)
  return toProfitDetail(canSeePrices(call), findCar(call.world, order.form.vehicleId), order)
})

// Form of a sales order

on.get(`${service}/v1/saleOrders/{id}/formDetail`, call => {
  const order = getSaleOrder(call, call.params.id)
  const { form } = order
  // The id and name of the car are taken out because the form expects them as `id` and `name`
  // inside of `vehicle`. The store fields are spread after the car and come from the store of the
  // order.
  const { vehicleId, vehicleName, ...vehicle } = toOrderCar(call.world, {}, form.vehicleId)
  // Once the order has an approval, `replaceableVehicle` is 0; before that it is 1.
  return addMissingFields('saleOrder', {
    ...form,
    vehicle: {
      ...vehicle,
      ...getStoreWithRegion(call.world, form.storeId),
      id: vehicleId,
      name: vehicleName,
    },
    replaceableVehicle: order.approval ? 0 : 1,
    jchSaleOrder: 0,
  })
})
on.post(`${service}/v1/saleOrders/save`, call => {
  const form = call.params as SaleOrderForm
  // A form without an id creates an order and ends here. The steps below handle only existing
  // orders.
  if (!form.id) return addSaleOrder(call, form).id
  const order = getSaleOrder(call, form.id)
  // If the user has selected another car, the previous one is for sale again.
  const previousCar = findCar(call.world, order.form.vehicleId)
  // This must happen before `order.form` is replaced, because the previous car is known only from
  // the old form. It must also come before the new car is reserved: if the car hasn't changed, it
  // becomes unsold and then reserved again, but in the reverse order it would end up unsold. A car
  // that is already sold keeps its status in both steps.
  if (previousCar && previousCar.saleStatus !== CarSaleStatus.sold)
    previousCar.saleStatus = CarSaleStatus.unsold
  const currentCar = findCar(call.world, form.vehicleId)
  if (currentCar && currentCar.saleStatus !== CarSaleStatus.sold)
    currentCar.saleStatus = CarSaleStatus.reserved
  // Replaces the whole form instead of merging it, so a field that the client leaves out is gone
  // afterwards.
  order.form = form
  saveCustomer(call.world, form)
  order.logs.unshift(createLogEntry(call, '编辑订单'))
  return order.id
})
on.delete(`${service}/v1/saleOrders/{id}`, call => {
  const order = getSaleOrder(call, call.params.id)
  // The order stays in the records and is only marked, so its form is still there to find the car
  // below.
  order.isCancelled = true
  order.logs.unshift(createLogEntry(call, '取消订单'))
  const car = findCar(call.world, order.form.vehicleId)
  // If no car is found, only the order changes.
  if (car) car.saleStatus = CarSaleStatus.unsold
})
