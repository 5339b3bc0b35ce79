/*
 * Shows and requests the return of a car, once for a purchase and once for a sale. Each POST
 * handler passes the whole request form to `submitApproval`, and the matching GET handler looks
 * for the approval with `findReturn` and merges its form into the response. The approval type and
 * the id must therefore agree between the two handlers of a pair.
 */
import { ApprovalType } from '@/common/api/types/approvalManage'
import type { PurchaseReturnForm } from '@/common/api/types/carManage'
import { on, ApiError, type ApiCall } from '../api'
import { sum } from '../records/amounts'
import { submitApproval, needsApproval, type Approval } from '../records/approvals'
import { getEntryName } from '../records/dictionaries'
import { findCar, getReturnStatusName, findReturn, toOrderCar } from '../records/orderViews'
import { getSaleOrder, getOrderTotal } from '../records/orders'
import { getStoreWithRegion } from '../records/institution'
import { getTotalCost } from '../records/profit'

/** Returns the fields that describe the return of a car. They are from the form with which the return was requested. */
function toReturnDetail(call: ApiCall, approval?: Approval) {
  // `defaulting` is the party that has broken the contract: 1 is the buyer (买方), and 2 is the seller (卖方).
  const { defaulting, ...form } = approval?.returnForm ?? ({} as Partial<PurchaseReturnForm>)
  // `defaulting` itself is left out of the result, and only its name is returned: 2 gives '卖方',
  // while a missing value counts as 0 and gives ''. The computed fields come after the form, so
  // they win over form fields of the same name.
  return {
    ...form,
    defaultingName: ['', '买方', '卖方'][Number(defaulting ?? 0)],
    returnTypeName: approval && '整车退回',
    isNeedApproval: needsApproval(call),
  }
}

// Purchase returns are looked up by the id of the car. The return details are spread last and
// replace earlier fields of the same name.
on.get('erp-manage-vehicle/purchaseReturn/app/getDetails/{id}', call => {
  const car = findCar(call.world, call.params.id)
  if (!car) throw new ApiError('A0400', '车辆不存在')
  const approval = findReturn(call.world, ApprovalType.purchaseReturn, car.id)
  const { purchasePrice, purchaseDate, purchaseTypeSecond, storeId } = car.form
  return {
    ...toOrderCar(call.world, {}, car.id),
    ...getStoreWithRegion(call.world, storeId),
    purchasePrice,
    purchaseDate,
    purchaseTypeName: getEntryName('CGLY', purchaseTypeSecond),
    followUser: car.createUser,
    purchaseReturnStatusName: getReturnStatusName(approval),
    ...toReturnDetail(call, approval),
  }
})
on.post('erp-manage-vehicle/purchaseReturn/app/purchaseReturn', call => {
  const form = call.params as PurchaseReturnForm
  submitApproval(call, ApprovalType.purchaseReturn, form.vehicleId, form.reason, form)
})

// Sale returns are looked up by the id of the order, not of the car. If the car isn't found, both
// cost totals are 0. A `transferType` of null becomes NaN and gives no name, because
// `Number(null)` would be 0 and select '我方办理'.
on.get('erp-manage-vehicle/saleReturn/vehicle/{id}', call => {
  const order = getSaleOrder(call, call.params.id)
  const { form } = order
  const approval = findReturn(call.world, ApprovalType.saleReturn, order.id)
  const car = findCar(call.world, form.vehicleId)
  return {
    ...toOrderCar(call.world, {}, form.vehicleId),
    ...getStoreWithRegion(call.world, form.storeId),
    closingTheDealUser: form.customerInfo.name,
    closingTheDealRemark: form.remark,
    sellingPrice: Number(form.sellingPrice || 0),
    sellingDate: form.sellingDate,
    transferTypeName: ['我方办理', '商户自办'][Number(form.transferType ?? NaN)],
    saleTypeName: getEntryName('XSFS', form.saleTypeSecond),
    saleReturnStatusName: getReturnStatusName(approval),
    totalAmount: getOrderTotal(order),
    totalGeneralCost: sum(car?.costs.flatMap(it => it.item.map(({ amount }) => amount)) ?? []),
    totalDerivedCost: car ? getTotalCost(car) : 0,
    totalDerivedIncome: sum(form.incomeCostItemList.map(it => it.amount)),
    ...toReturnDetail(call, approval),
  }
})
on.post('erp-manage-vehicle/saleReturn/save', call => {
  const form = call.params as PurchaseReturnForm & { saleOrderId: unknown }
  submitApproval(call, ApprovalType.saleReturn, form.saleOrderId, form.reason, form)
})
