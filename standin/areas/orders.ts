import { ApprovalStatus } from '@/common/api/types/approvalManage'
import { TransferStatus } from '@/common/api/types/carManage'
import { ContractOrderType, ContractStatus, PaymentStatus } from '@/common/api/types/orderManage'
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
import { getContractFields } from './contracts'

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

// What the user can do with a single order

/**
 * What the user can do with an order before and after its approval and payment. "edit" needs the permission
 * "saleorder:edit" or "purchaseorder:edit".
 */
interface OrderActions {
  beforeApproval: string[]
  beforePayment: string[]
  afterPayment: string[]
}

/** Returns the actions that are possible in the current state of an order. */
function getCurrentActions(order: PurchaseOrder | SaleOrder, actions: OrderActions): string[] {
  if (order.approval !== ApprovalStatus.approved) return actions.beforeApproval
  const isPaid = getPaymentState(order, []).paymentStatus === PaymentStatus.complete
  return isPaid ? actions.afterPayment : actions.beforePayment
}

/**
 * Returns the permissions that the user has for an order now. There are none while the order waits for its approval,
 * and none for canceled and returned orders.
 */
export function getOrderPerms(
  call: ApiCall,
  order: PurchaseOrder | SaleOrder,
  kind: 'purchaseorder' | 'saleorder',
  actions: OrderActions,
): string[] {
  if (order.approval === ApprovalStatus.pending || !isActive(order)) return []
  const orderType = kind === 'saleorder' ? ContractOrderType.sale : ContractOrderType.purchase
  const { contractStatus } = getContractFields(call.world, orderType, order.id)
  const currentActions = [
    ...getCurrentActions(order, actions),
    'contract:create',
    'contract:create:dealer',
    'contract:create:agent',
  ]
  if (contractStatus !== ContractStatus.none) currentActions.push('contract:cancel')
  const perms = currentActions.map(action => `${kind}:${action}`)
  return filterPerms(call.world, call.userId, perms)
}

/**
 * Returns the status of the transfer of a car's registration, with its name. `type` is one of the codes in
 * `TransferType`: after the purchase or after the sale.
 */
export function getTransferStatus(world: World, carId: unknown, type: number) {
  const car = findCar(world, carId)
  const isDone = car && findTransfer(car, type)
  return isDone
    ? { status: TransferStatus.done, name: '已过户' }
    : { status: TransferStatus.notStarted, name: '未过户' }
}

on.get(`${service}/purchaseOrderLog/pageList`, call =>
  getPage(getPurchaseOrder(call, call.params.purchaseOrderId).logs, call.params),
)
on.get(`${service}/v1/saleOrderLogs/pageList`, call =>
  getPage(getSaleOrder(call, call.params.saleOrderId).logs, call.params),
)

// Signing of contracts

/** Saves the person who signs contracts for the dealer. */
on.post(`${service}/contractAccount/saveUserAccount`, ({ params }) => {
  if (!params.account || !params.name) throw new ApiError('A0400', '请完善签署人信息')
})
