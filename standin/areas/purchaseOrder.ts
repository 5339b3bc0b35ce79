import { carModelFields, type BrandModelChoice } from '@/blocks/form/brandModel'
import { ApprovalStatus, ApprovalType } from '@/common/api/types/approvalManage'
import { PurchaseReturnStatus, TransferType } from '@/common/api/types/carManage'
import type { CustomerInfo } from '@/common/api/types/customerManage'
import { ContractOrderType, type PurchaseOrderForm } from '@/common/api/types/orderManage'
import { on, ApiError } from '../api'
import { toWan } from '../records/amounts'
import { findApprovals } from '../records/approvals'
import { saveCustomer } from '../records/customers'
import { getEntryName } from '../records/dictionaries'
import { addMissingFields } from '../records/forms'
import { createLogEntry } from '../records/log'
import { getPurchaseOrder, purchaseOrders } from '../records/orders'
import { findCar, toPurchaseRow, findReturn, toOrderCar } from '../records/orderViews'
import { staff } from '../records/institution'
import { tickets } from '../records/tickets'
import { addPurchaseOrder } from '../records/trade'
import { getContractFields } from './contracts'
import { getOrderPerms, getTransferStatus } from './orders'

const service = 'erp-manage-order'

on.get(`${service}/purchaseOrder/app/getDetails/{id}`, call => {
  const order = getPurchaseOrder(call, call.params.id)
  const { form } = order
  const { customerInfo: seller } = form
  const returned = findReturn(call.world, ApprovalType.purchaseReturn, order.carId)
  const isReturnPending = returned?.status === ApprovalStatus.pending
  const follower = call.world.get(staff).find(it => it.id === Number(form.followerId))
  const transfer = getTransferStatus(call.world, order.carId, TransferType.purchase)
  return {
    ...toPurchaseRow(call.world, order),
    title: `${form.brandName ?? ''}${form.seriesName ?? ''}采购订单`,
    purchasePrice: Number(form.purchasePrice || 0),
    purchaseTypeName: getEntryName('CGLY', form.purchaseTypeSecond),
    followUser: follower?.nickname,
    followUserPhone: follower?.mobile,
    customerWechatNumber: seller.wxNumber,
    customerAddress: formatAddress(seller),
    idNumber: seller.idNumber,
    ...toTradeInFields(form),
    replaceSubsidy: form.replaceSubsidy,
    purchaseTransferStatus: transfer.status,
    purchaseTransferStatusName: transfer.name,
    isViewPurchaseRecord: returned ? PurchaseReturnStatus.returnedWithRecords : 0,
    purchaseReturnReason: returned?.returnForm?.reason,
    materialImgList: form.materialImgList.map(({ url }, index) => ({ url, name: `资料${index + 1}` })),
    payList: order.payments,
    isShowApprovalRecord: findApprovals(call.world, ApprovalType.purchaseOrder, order.id).length > 0,
    iconType: order.isReturned ? 1 : 0,
    ...getContractFields(call.world, ContractOrderType.purchase, order.id),
    perms: getOrderPerms(call, order, 'purchaseorder', {
      beforeApproval: ['edit', 'apply', 'cancel'],
      beforePayment: ['payment:apply', 'apply_payment'],
      afterPayment: isReturnPending ? ['apply_transfer'] : ['apply_transfer', 'apply_return'],
    }),
  }
})

/** Returns the fields for a trade-in: the seller takes another car in exchange for their own one. */
const toTradeInFields = (form: PurchaseOrderForm) => ({
  replaceVehicleName: [form.replaceBrandName, form.replaceSeriesName, form.replaceModelName].join(''),
  // The name is missing until the user has chosen 是 or 否.
  isOffsetPriceName: ['否', '是'][Number(form.isOffsetPrice ?? NaN)],
})

/** Returns how the dealer has bought a car. The screen of the sales order shows this. */
on.get(`${service}/purchaseOrder/getSaleOrderPurchaseDetail/{id}`, ({ world, params }) => {
  const car = findCar(world, params.id)
  if (!car) throw new ApiError('A0400', '车辆不存在')
  const order = world.get(purchaseOrders).find(it => it.carId === car.id)
  const ticket = world.get(tickets).find(it => it.id === order?.ticketId)
  const { purchaseDate, purchaseTypeSecond, purchasePrice } = car.form
  return {
    ...toOrderCar(world, {}, car.id),
    ...(order && { ...toTradeInFields(order.form), code: order.code }),
    createTime: order?.createTime ?? car.createTime,
    purchaseDate,
    purchaseTypeName: getEntryName('CGLY', purchaseTypeSecond),
    valuationPrice: ticket?.valuationPrice && toWan(ticket.valuationPrice),
    purchasePrice: toWan(purchasePrice),
  }
})

const formatAddress = ({ provinceName, cityName, areaName, detailAddress }: CustomerInfo) =>
  [provinceName, cityName, areaName, detailAddress].join('')

// Form of a purchase order

/** The photo slots for the documents of a purchase. */
on.get('erp-manage-config/configFile/getByFormCode/purchase_order', () => {
  /** Creates the place for the photo of one document. Documents with `required` 1 must be uploaded. */
  const createSlot = (code: string, name: string, required = 0) => {
    const background = code === 'attach' ? '' : `/standin/picture/paper/${name}.jpg`
    return { id: code, code, name, typeCode: 'material', formCode: 'purchase_order', required, background }
  }
  return [
    createSlot('id_card_front', '身份证正面', 1),
    createSlot('id_card_back', '身份证反面'),
    createSlot('bank_card', '银行卡'),
    createSlot('attach', '更多照片'),
  ]
})

/** Returns the brand, the series and the model of the car in a form. */
const pickCarModel = (form: Partial<BrandModelChoice>) =>
  Object.fromEntries(carModelFields.map(field => [field, form[field]]))

on.get(`${service}/purchaseOrder/getEditById/{id}`, call => {
  const { form, carId } = getPurchaseOrder(call, call.params.id)
  const { vehicleId, ...orderCar } = toOrderCar(call.world, form, carId)
  // If the car is in stock, its record is newer than the order.
  const latestForm = findCar(call.world, carId)?.form ?? form
  const car = { ...pickCarModel(latestForm), ...orderCar }
  return addMissingFields('purchaseOrder', { ...form, ...car, vehicle: { ...car, id: vehicleId } })
})
on.post(`${service}/purchaseOrder/add`, call => addPurchaseOrder(call, call.params as PurchaseOrderForm).id)
/** Saves the changed form of a purchase order. */
on.post(`${service}/purchaseOrder/update`, call => {
  const order = getPurchaseOrder(call, call.params.id)
  order.form = call.params as PurchaseOrderForm
  saveCustomer(call.world, order.form)
  order.logs.unshift(createLogEntry(call, '编辑订单'))
  // If the car is already in stock, its own record must contain the same data about the purchase.
  const car = findCar(call.world, order.carId)
  if (car) {
    const { vin, purchasePrice, purchaseDate, purchaseType, purchaseTypeSecond, customerInfo } = order.form
    Object.assign(car.form, pickCarModel(order.form), {
      vin,
      purchasePrice,
      purchaseDate,
      purchaseType,
      purchaseTypeSecond,
      customerInfo,
    })
  }
})
on.put(`${service}/purchaseOrder/{id}/cancelOrder`, call => {
  const order = getPurchaseOrder(call, call.params.id)
  order.isCancelled = true
  order.logs.unshift(createLogEntry(call, '取消订单'))
})
