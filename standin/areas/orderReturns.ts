import type { PurchaseReturnForm } from '@/common/api/types/carManage'
import { on, Refusal, type Call } from '../api'
import { sum } from '../records/amounts'
import { askFor, needsApproval, type Approval } from '../records/approvals'
import { nameOf } from '../records/dictionaries'
import { carBy, returnName, returnOf, vehicleOf } from '../records/orderViews'
import { saleOrderOf, totalOf } from '../records/orders'
import { placeOf } from '../records/organisation'
import { derivedCost } from '../records/profit'

function returnDetail(call: Call, returned?: Approval) {
  const { defaulting, ...form } = returned?.returned ?? ({} as Partial<PurchaseReturnForm>)
  return {
    ...form,
    defaultingName: ['', '买方', '卖方'][Number(defaulting ?? 0)],
    returnTypeName: returned && '整车退回',
    isNeedApproval: needsApproval(call),
  }
}

on.get('erp-manage-vehicle/purchaseReturn/app/getDetails/{id}', call => {
  const car = carBy(call.world, call.params.id)
  if (!car) throw new Refusal('A0400', '车辆不存在')
  const returned = returnOf(call.world, '04', car.id)
  const { purchasePrice, purchaseDate, purchaseTypeSecond, storeId } = car.form
  return {
    ...vehicleOf(call.world, {}, car.id),
    ...placeOf(call.world, storeId),
    ...{ purchasePrice, purchaseDate, purchaseTypeName: nameOf('CGLY', purchaseTypeSecond) },
    followUser: car.createUser,
    purchaseReturnStatusName: returnName(returned),
    ...returnDetail(call, returned),
  }
})
on.post('erp-manage-vehicle/purchaseReturn/app/purchaseReturn', call => {
  const form = call.params as PurchaseReturnForm
  askFor(call, '04', form.vehicleId, form.reason, form)
})

on.get('erp-manage-vehicle/saleReturn/vehicle/{id}', call => {
  const order = saleOrderOf(call, call.params.id)
  const { form } = order
  const returned = returnOf(call.world, '05', order.id)
  const car = carBy(call.world, form.vehicleId)
  return {
    ...vehicleOf(call.world, {}, form.vehicleId),
    ...placeOf(call.world, form.storeId),
    closingTheDealUser: form.customerInfo.name,
    closingTheDealRemark: form.remark,
    sellingPrice: Number(form.sellingPrice || 0),
    sellingDate: form.sellingDate,
    transferTypeName: ['我方办理', '商户自办'][Number(form.transferType ?? NaN)],
    saleTypeName: nameOf('XSFS', form.saleTypeSecond),
    saleReturnStatusName: returnName(returned),
    totalAmount: totalOf(order),
    totalGeneralCost: sum(car?.costs.flatMap(it => it.item.map(({ amount }) => amount)) ?? []),
    totalDerivedCost: car ? derivedCost(car) : 0,
    totalDerivedIncome: sum(form.incomeCostItemList.map(it => it.amount)),
    ...returnDetail(call, returned),
  }
})
on.post('erp-manage-vehicle/saleReturn/save', call => {
  const form = call.params as PurchaseReturnForm & { saleOrderId: unknown }
  askFor(call, '05', form.saleOrderId, form.reason, form)
})
