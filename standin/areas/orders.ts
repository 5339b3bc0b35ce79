import { on, getPage, ApiError, type ApiCall } from '../api'
import { applyQuery } from '../listQuery'
import { findTransfer } from '../records/cars'
import { addListType, createChoices, createFilterField, getDictionaryOptions } from '../records/listViews'
import { findCar, getPurchaseRows, getSaleRows } from '../records/orderViews'
import {
  collectionStatusNames,
  paymentStatusNames,
  getPaymentState,
  getPurchaseOrder,
  getSaleOrder,
  isActive,
  type PurchaseOrder,
  type SaleOrder,
} from '../records/orders'
import { filterPerms, canSeePrices } from '../records/institution'
import type { World } from '../world'
import { getContractFields } from './contractPages'

// What purchase orders and sales orders have in common: lists, permissions, transfers and logs

const service = 'erp-manage-order'

const approvalOptions = createChoices('未申请 审批中 已通过 已驳回 已取消')
const commonFilters = [
  createFilterField('regionStore', '大区门店', 'region_store_select'),
  createFilterField('vin', 'VIN码', 'input'),
  createFilterField('createTime', '创建时间', 'date_time_range'),
]

addListType('purchase_order', {
  module: 'order',
  typeName: '采购订单',
  rows: getPurchaseRows,
  filters: [
    createFilterField('approvalStatus', '审批状态', 'select', approvalOptions),
    createFilterField('payment', '付款状态', 'checkbox', createChoices(paymentStatusNames.join(' '), 1)),
    createFilterField('purchaseTypeSecond', '收购类型', 'any_option_cascader', getDictionaryOptions('CGLY')),
    createFilterField('purchaseDate', '采购日期', 'date_range'),
    ...commonFilters,
  ],
  columns: { purchaseDate: '采购日期', paymentStatusName: '付款状态' },
  sorts: { createTime: '创建时间', purchaseDate: '采购日期', purchasePrice: '采购价格' },
  views: {
    全部: {},
    待申请: { approvalStatus: '0' },
    审批中: { approvalStatus: '1' },
    待付款: { approvalStatus: '2', payment: ['1', '2'] },
    已付款: { payment: ['3'] },
  },
  firstId: 300,
})
addListType('sale_order', {
  module: 'order',
  typeName: '销售订单',
  rows: world => getSaleRows(world, true),
  filters: [
    createFilterField('approvalStatus', '审批状态', 'select', approvalOptions),
    createFilterField('payment', '收款状态', 'checkbox', createChoices(collectionStatusNames.join(' '), 1)),
    createFilterField('saleTypeSecond', '销售方式', 'any_option_cascader', getDictionaryOptions('XSFS')),
    createFilterField('sellingDate', '销售日期', 'date_range'),
    ...commonFilters,
  ],
  columns: { sellingDate: '销售日期', paymentStatusName: '收款状态' },
  sorts: { createTime: '创建时间', sellingDate: '销售日期', sellingPrice: '销售价格' },
  views: {
    全部: {},
    待申请: { approvalStatus: '0' },
    审批中: { approvalStatus: '1' },
    待收款: { approvalStatus: '2', payment: ['1', '2'] },
    已收款: { payment: ['3'] },
  },
  firstId: 320,
})

on.post(`${service}/purchaseOrder/app/getPage`, call => applyQuery(getPurchaseRows(call.world), call))
on.post(`${service}/v1/saleOrders/app/pageList`, call =>
  applyQuery(getSaleRows(call.world, canSeePrices(call)), call),
)

// One order

/**
 * What the user can do with an order. `steps` contains the permissions before the approval, after it, and after the
 * complete payment.
 */
export function getOrderPerms(
  call: ApiCall,
  order: PurchaseOrder | SaleOrder,
  kind: string,
  steps: [string, string, string],
) {
  if (order.approval === 1 || !isActive(order)) return []
  const isPaid = getPaymentState(order, []).paymentStatus === 2
  const step = steps[order.approval !== 2 ? 0 : isPaid ? 2 : 1]
  const hasContract = getContractFields(call.world, kind === 'saleorder' ? 2 : 1, order.id).contractStatus > 0
  const contract = 'contract:create contract:create:dealer contract:create:agent'
  const codes = `${step} ${contract}${hasContract ? ' contract:cancel' : ''}`.split(' ')
  return filterPerms(
    call.world,
    call.userId,
    codes.map(code => `${kind}:${code}`),
  )
}

/** Whether the registration of a car has been transferred from the seller (type 1) or to the buyer (type 2). */
export function getTransferStatus(world: World, carId: unknown, type: 1 | 2) {
  const car = findCar(world, carId)
  const status = car && findTransfer(car, type) ? 1 : 0
  return { status, name: ['未过户', '已过户'][status] }
}

on.get(`${service}/purchaseOrderLog/pageList`, call =>
  getPage(getPurchaseOrder(call, call.params.purchaseOrderId).logs, call.params),
)
on.get(`${service}/v1/saleOrderLogs/pageList`, call =>
  getPage(getSaleOrder(call, call.params.saleOrderId).logs, call.params),
)

// Contracts

/** Registers the person who signs contracts for the dealer. */
on.post(`${service}/contractAccount/saveUserAccount`, ({ params }) => {
  if (!params.account || !params.name) throw new ApiError('A0400', '请完善签署人信息')
})
