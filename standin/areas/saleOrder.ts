import type { IncomeItem, SaleOrderForm } from '@/common/api/types/orderManage'
import { on } from '../api'
import { sum } from '../records/amounts'
import { findApprovals } from '../records/approvals'
import { getCarPerms } from '../records/carViews'
import { saveCustomer } from '../records/customers'
import { getEntryName } from '../records/dictionaries'
import { addMissingFields } from '../records/forms'
import { createLogEntry } from '../records/log'
import { findCar, findReturn, toSaleRow, toOrderCar } from '../records/orderViews'
import { getSaleOrder, getOrderTotal } from '../records/orders'
import { getStoreWithRegion, canSeePrices, staff } from '../records/institution'
import { toProfitDetail } from '../records/profit'
import { addSaleOrder } from '../records/trade'
import { getContractFields } from './contractPages'
import { getOrderPerms, getTransferStatus } from './orders'

const service = 'erp-manage-order'

on.get(`${service}/v1/saleOrders/{id}`, call => {
  const order = getSaleOrder(call, call.params.id)
  const { form } = order
  const { customerInfo: buyer, incomeCostItemList } = form
  const row = toSaleRow(call.world, order, canSeePrices(call))
  const returned = findReturn(call.world, '05', order.id)
  const car = findCar(call.world, form.vehicleId)
  const follower = call.world.get(staff).find(it => it.id === Number(form.followerId))
  const transfer = getTransferStatus(call.world, form.vehicleId, 2)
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
    saleReturnReason: returned?.returned?.reason,
    saleTransferStatus: transfer.status,
    saleTransferStatusName: transfer.name,
    materialImgList: form.materialImgList.map(it => it.url),
    isShowApprovalRecord: findApprovals(call.world, '03', order.id).length > 0,
    isShowPurchaseRecord: true,
    infoCompleted: Number(form.sellingPrice) && form.saleTypeSecond ? 1 : 0,
    iconType: order.isReturned ? 1 : 0,
    ...getContractFields(call.world, 2, order.id),
    perms: [
      ...getOrderPerms(call, order, 'saleorder', [
        'edit apply delete',
        'collection:apply apply_receive_payment',
        returned?.status === 1 ? 'apply_transfer' : 'apply_return apply_transfer',
      ]),
      ...(car ? getCarPerms(call, car).filter(it => it.startsWith('common:closing_case')) : []),
      ...(canSeePrices(call) ? ['saleorder:query_grossprofit'] : []),
      ...(returned ? ['saleorder:query_apply_return', 'saleorder:query_apply_return_record'] : []),
      'saleorder:query_apply_transfer',
    ],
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
  const { vehicleId, vehicleName, ...vehicle } = toOrderCar(call.world, {}, form.vehicleId)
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
  if (!form.id) return addSaleOrder(call, form).id
  const order = getSaleOrder(call, form.id)
  const setSaleStatus = (id: unknown, saleStatus: 1 | 3) => {
    const car = findCar(call.world, id)
    if (car && car.saleStatus !== 2) car.saleStatus = saleStatus
  }
  setSaleStatus(order.form.vehicleId, 1)
  setSaleStatus(form.vehicleId, 3)
  order.form = form
  saveCustomer(call.world, form)
  order.logs.unshift(createLogEntry(call, '编辑订单'))
  return order.id
})
on.delete(`${service}/v1/saleOrders/{id}`, call => {
  const order = getSaleOrder(call, call.params.id)
  order.isCancelled = true
  order.logs.unshift(createLogEntry(call, '取消订单'))
  const car = findCar(call.world, order.form.vehicleId)
  if (car) car.saleStatus = 1
})
