import { ApprovalStatus } from '@/common/api/types/approvalManage'
import { TransferType, type CarFinancePlan } from '@/common/api/types/carManage'
import type { CostList, FinanceRow } from '@/common/api/types/financeManage'
import { PaymentStatus } from '@/common/api/types/orderManage'
import type { FinancePeriod, FinanceProductForm } from '@/common/api/types/system'
import { findRoute, on, getPage, ApiError, type ApiCall } from '../api'
import { applyQuery } from '../listQuery'
import { cars, findTransfer, type Car } from '../records/cars'
import { toCarDetail, getCar, toCarRow } from '../records/carViews'
import { addMissingFields } from '../records/forms'
import { addListType, createChoices, createFilterField, listTypes } from '../records/listViews'
import { sum } from '../records/amounts'
import { findCar } from '../records/orderViews'
import {
  collectionStatusNames,
  paymentStatusNames,
  getPurchaseOrder,
  getSaleOrder,
  saleOrders,
  getOrderTotal,
  type PurchaseOrder,
  type SaleOrder,
} from '../records/orders'
import { filterPerms } from '../records/institution'
import { getProfit } from '../records/profit'
import { tickets } from '../records/tickets'
import { defineRecords, type World } from '../world'

// Payments for purchases and collections for sales. Only approved orders are shown.

type OrderRow = FinanceRow & {
  paid: number
  paymentStatus: number
  paymentStatusName?: string
  approvalStatus: number
  purchasePrice?: number
}

/** Returns all approved orders of one kind. `typeCode` is "purchase_order" or "sale_order". */
const getApprovedOrders = (world: World, typeCode: string) =>
  (listTypes.get(typeCode)!.rows(world) as OrderRow[]).filter(
    ({ approvalStatus }) => approvalStatus === ApprovalStatus.approved,
  )

/** Returns the approved purchase orders, with the amounts that the dealer has paid to the sellers. */
const getPaymentRows = (world: World) =>
  getApprovedOrders(world, 'purchase_order').map(row => {
    const ticketValuation = world.get(tickets).find(it => it.purchaseOrderId === row.id)?.valuationPrice
    return {
      ...row,
      statusName: row.paymentStatusName,
      valuationPrice: ticketValuation && ticketValuation / 10000,
      totalAmount: row.purchasePrice,
      paidAmount: row.paid / 10000,
    }
  })
/** Returns the approved sales orders, with the amounts that the buyers have paid to the dealer. */
const getCollectionRows = (world: World) =>
  getApprovedOrders(world, 'sale_order').map(row => {
    const order = world.get(saleOrders).find(it => it.id === row.id)!
    return {
      ...row,
      statusName: row.paymentStatusName,
      totalAmount: getOrderTotal(order) / 10000,
      receivedAmount: row.paid / 10000,
      grossProfit: getProfit(findCar(world, order.form.vehicleId), order).totalGrossProfit,
    }
  })

const commonFilters = [
  createFilterField('regionStore', '大区门店', 'region_store_select'),
  createFilterField('vin', 'VIN码', 'input'),
  createFilterField('createTime', '创建时间', 'date_time_range'),
]
/** Creates views for unpaid, partly paid and completely paid orders. `action` is 付款 or 收款. */
const createPaymentViews = (action: string) => ({
  全部: {},
  [`待${action}`]: { paymentStatus: '0' },
  [`部分${action}`]: { paymentStatus: '1' },
  [`已${action}`]: { paymentStatus: '2' },
})
addListType('purchase_finance', {
  module: 'finance',
  typeName: '采购付款',
  rows: getPaymentRows,
  filters: [
    createFilterField('paymentStatus', '付款状态', 'radio', createChoices(paymentStatusNames.join(' '))),
    ...commonFilters,
  ],
  columns: { paymentStatusName: '付款状态', storeName: '门店' },
  sorts: { createTime: '创建时间', totalAmount: '付款总额' },
  views: createPaymentViews('付款'),
  firstId: 400,
})
addListType('sale_finance', {
  module: 'finance',
  typeName: '销售收款',
  rows: getCollectionRows,
  filters: [
    createFilterField('paymentStatus', '收款状态', 'radio', createChoices(collectionStatusNames.join(' '))),
    ...commonFilters,
  ],
  columns: { paymentStatusName: '收款状态', storeName: '门店' },
  sorts: { createTime: '创建时间', totalAmount: '收款总额' },
  views: createPaymentViews('收款'),
  firstId: 420,
})

/** What differs between payments and collections. */
interface PaymentKind {
  path: string
  getRows(world: World): OrderRow[]
  getOrder(call: ApiCall, id: unknown): PurchaseOrder | SaleOrder
  /** The endpoint from which the screen of the order loads its data. */
  orderPath: string
  /** The permission that the user needs to enter payments. */
  perm: string
}
const paymentKinds: PaymentKind[] = [
  {
    path: 'erp-manage-finance/v1/purchaseFinances',
    getRows: getPaymentRows,
    getOrder: getPurchaseOrder,
    orderPath: 'erp-manage-order/purchaseOrder/app/getDetails',
    perm: 'finance:payment:process',
  },
  {
    path: 'erp-manage-finance/v1/saleFinances',
    getRows: getCollectionRows,
    getOrder: getSaleOrder,
    orderPath: 'erp-manage-order/v1/saleOrders',
    perm: 'finance:collection:process',
  },
]
for (const { path, getRows, getOrder, orderPath, perm } of paymentKinds) {
  /** Returns the orders, each with the permissions that the user has for it. */
  const getRowsWithPerms = (call: ApiCall) => {
    const perms = filterPerms(call.world, call.userId, [perm])
    // A completely paid order needs no further payment, so the user gets no permission for it.
    return getRows(call.world).map(row => ({
      ...row,
      perms: row.paymentStatus === PaymentStatus.complete ? [] : perms,
    }))
  }
  on.post(`${path}/pageList`, call => applyQuery(getRowsWithPerms(call), call))
  on.get(`${path}/{id}/logPageList`, call => getPage(getOrder(call, call.params.id).logs, call.params))
  /** Returns an order with the data that the screen of the order shows, and with the amounts for the finance staff. */
  on.get(`${path}/{id}`, call => {
    const { id, form, payments, vouchers } = getOrder(call, call.params.id)
    const record = findRoute('GET', `${orderPath}/${id}`)!.handle(call) as Record<string, unknown>
    return {
      ...record,
      ...getRowsWithPerms(call).find(row => row.id === id),
      purchaseOrderId: id,
      saleOrderId: id,
      payList: payments,
      receiptList: payments,
      purchaserName: record.followUser,
      purchaserPhoneNumber: record.followUserPhone,
      bankCardNumber: form.customerInfo.receiverAccounts,
      bankName: form.customerInfo.receiverBank,
      receiptVoucherImgList: vouchers?.map(({ url }) => url),
    }
  })
}

// The costs of cars, as the finance staff see them

/** Returns a list of costs with its sum, or undefined if the list is empty. */
const toCostGroup = <Cost>(list: Cost[], amounts: unknown[]): CostList<Cost> | undefined =>
  list.length ? { totalAmount: sum(amounts), list } : undefined

/**
 * Returns the fees for transferring the registration of a car. `type` is one of the codes in `TransferType`: after the
 * purchase or after the sale.
 */
function getTransferCosts(car: Car, type: number) {
  const transfer = findTransfer(car, type)
  if (!transfer) return undefined
  const { transferCost, agentCost, transferUser, transferTime, remark, materialImgList } = transfer
  const cost = {
    transferFee: Number(transferCost),
    transferWaitingFee: Number(agentCost),
    transferor: transferUser,
    transferTime,
    remark,
    receiptVoucherImgList: materialImgList.map(({ url }) => url),
  }
  return toCostGroup([cost], [transferCost, agentCost])
}

/** Returns what the reconditioning of a car has cost. */
function getReconditioningCosts({ servicings }: Car) {
  const items = servicings.flatMap(({ itemList }) => itemList)
  return toCostGroup(
    servicings,
    items.map(({ cost }) => cost),
  )
}

/** The costs that the staff have entered for a car. */
function getEnteredCosts({ costs }: Car) {
  const rows = costs.map(({ item, imageList, ...cost }) => ({
    ...cost,
    itemList: item.map(it => ({ label: it.dicParentName, value: it.amount, typeName: it.dicGroupName })),
    picUrlList: imageList,
  }))
  const amounts = costs.flatMap(({ item }) => item.map(({ amount }) => amount))
  return toCostGroup(rows, amounts)
}

/** Returns the costs of a car in four groups. A group without costs is undefined. */
const getCostGroups = (car: Car) => ({
  maintenanceCostData: getReconditioningCosts(car),
  purchaseTransferFeeData: getTransferCosts(car, TransferType.purchase),
  saleTransferFeeData: getTransferCosts(car, TransferType.sale),
  otherFeeData: getEnteredCosts(car),
})

/** A car in the list of costs. */
function toCostRow(world: World, car: Car) {
  const row = toCarRow(world, car)
  const amounts = Object.values(getCostGroups(car)).map(group => group?.totalAmount)
  return {
    id: row.id,
    vehicleName: row.name,
    firstImage: row.firstImage,
    plate: row.plate,
    vin: row.vin,
    registrationDate: row.registrationDate,
    drivenDistance: row.drivenDistance,
    createTime: row.createTime,
    storeId: row.storeId,
    storeName: row.storeName,
    regionId: row.regionId,
    regionName: row.regionName,
    totalAmount: sum(amounts),
  }
}
/** Returns the cars that have any costs. */
const getCostRows = (world: World) =>
  world
    .get(cars)
    .filter(car => Object.values(getCostGroups(car)).some(Boolean))
    .map(car => toCostRow(world, car))

addListType('vehicle_finance', {
  module: 'finance',
  typeName: '费用录入',
  moduleType: 1,
  firstId: 440,
  views: { 全部: {} },
  rows: getCostRows,
  filters: commonFilters,
  columns: { storeName: '门店' },
  sorts: { createTime: '创建时间', totalAmount: '录入总额' },
})
on.post('erp-manage-finance/v1/vehicleFinances/pageList', call => applyQuery(getCostRows(call.world), call))
on.get('erp-manage-finance/v1/vehicleFinances/{id}', call => {
  const car = getCar(call, call.params.id)
  const costGroups = getCostGroups(car)
  return {
    ...toCostRow(call.world, car),
    ...costGroups,
    maintenanceCost: costGroups.maintenanceCostData?.totalAmount ?? 0,
    purchaseTransferFee: costGroups.purchaseTransferFeeData?.totalAmount ?? 0,
    saleTransferFee: costGroups.saleTransferFeeData?.totalAmount ?? 0,
    otherFee: costGroups.otherFeeData?.totalAmount ?? 0,
  }
})

// Finance products: the loans that the dealer offers to buyers

/**
 * The finance products of the institution. `interest12` is the interest in 元 for a loan of 100,000 元 over 12 months.
 */
const financeProducts = defineRecords((): (FinanceProductForm & { id: number; status: 0 | 1 })[] => [
  {
    id: 1,
    name: '车贷分期',
    minFirstPaymentRatio: '30',
    isDefault: 1,
    status: 1,
    interest12: '7440',
    interest24: '14400',
    interest36: '20880',
    remark: '需提供身份证、驾驶证和银行流水',
  },
  {
    id: 2,
    name: '零首付专享',
    minFirstPaymentRatio: '0',
    isDefault: 0,
    status: 1,
    interest12: '9600',
    interest24: '',
    interest36: '',
    remark: '',
  },
])

/**
 * Returns the durations that a finance product offers. `interestRate` is the interest for one month: 0.006 means 0.6 %
 * of the loan.
 */
const toPeriods = (product: FinanceProductForm): FinancePeriod[] =>
  ([12, 24, 36] as const)
    // Without an interest, the product isn't offered for this number of months.
    .filter(months => product[`interest${months}`] !== '')
    .map(months => ({
      label: `${months}期`,
      value: months,
      // The product contains the interest for a loan of 100,000 元 over the whole time.
      interestRate: Number(product[`interest${months}`]) / 100_000 / months,
    }))

/**
 * Finds the finance product whose id is in the request. Throws if there is none. Some requests have the id in `id`,
 * others in `financeProductId`.
 */
function getFinanceProduct({ world, params }: ApiCall) {
  const productId = Number(params.financeProductId ?? params.id)
  const product = world.get(financeProducts).find(({ id }) => id === productId)
  if (!product) throw new ApiError('A0400', '金融方案不存在')
  return product
}
const formatPercent = (rate: number, digits: number) => `${(rate * 100).toFixed(digits)}%`
/**
 * Converts a finance product to a row, in which all rates are texts such as "30%". `minPeriodRate` is the lowest
 * interest for a whole loan.
 */
function toProductRow(product: ReturnType<typeof getFinanceProduct>) {
  const periods = toPeriods(product)
  const totalInterestRates = periods.map(({ value: months, interestRate }) => interestRate * months)
  const { id, name, isDefault, status, remark } = product
  return {
    id,
    name,
    isDefault,
    status,
    remark,
    periodName: periods.map(({ label }) => label).join('、'),
    minFirstPaymentRatio: `${product.minFirstPaymentRatio}%`,
    minPeriodRate: formatPercent(Math.min(...totalInterestRates), 2),
  }
}

const service = 'erp-system/v1/financeProducts'

on.get(`${service}/app/pages`, ({ world, params }) => {
  const hasRequestedStatus = ({ status }: { status: number }) =>
    !params.status || status === Number(params.status)
  return getPage(world.get(financeProducts).filter(hasRequestedStatus).map(toProductRow), params)
})
/** A finance product with its monthly and yearly interest, as text. */
on.get(`${service}/{id}/detail`, call => ({
  ...toProductRow(getFinanceProduct(call)),
  periodList: toPeriods(getFinanceProduct(call)).map(({ label, value, interestRate }) => ({
    label,
    monthlyInterestRate: formatPercent(interestRate, 3),
    annualInterestRate: formatPercent(interestRate * value, 2),
  })),
}))
on.put(`${service}/{id}/status`, call => {
  getFinanceProduct(call).status = Number(call.params.status) ? 1 : 0
})
on.delete(`${service}/{id}`, call => {
  const products = call.world.get(financeProducts)
  products.splice(products.indexOf(getFinanceProduct(call)), 1)
})
/** A finance product with numbers, from which the app calculates a loan. */
on.get(`${service}/{financeProductId}/info`, call => {
  const product = getFinanceProduct(call)
  const { id, name, minFirstPaymentRatio } = product
  return { id, name, minFirstPaymentRatio: Number(minFirstPaymentRatio), periodList: toPeriods(product) }
})
on.get(`${service}/{id}/formData`, getFinanceProduct)
on.post(service, ({ world, params }) => {
  world.get(financeProducts).unshift({ ...(params as FinanceProductForm), id: world.nextId(), status: 1 })
})
on.put(`${service}/{id}`, call => {
  const product = getFinanceProduct(call)
  Object.assign(product, call.params, { id: product.id })
})

// The loan that is offered for a single car

const carLoanService = 'erp-manage-vehicle/vehicleFinanceProducts'

on.get(`${carLoanService}/{vehicleId}/formData`, call => {
  const { id, financialPlan } = getCar(call, call.params.vehicleId)
  return addMissingFields('carLoan', financialPlan ?? { vehicleId: id, periodList: [] })
})
on.post(`${carLoanService}/save`, call => {
  getCar(call, call.params.vehicleId).financialPlan = call.params as CarFinancePlan
})
/** Calculates a loan: what the buyer of a car pays at once, and what they pay each month. */
on.post(`${carLoanService}/preview`, call => {
  const { vehicleId, sellingPrice, firstPaymentRatio } = call.params
  const car = getCar(call, vehicleId)
  const { firstImage, name, newCarPriceStr } = toCarDetail(call, car)
  const firstPayment = ((Number(sellingPrice) * Number(firstPaymentRatio)) / 100).toFixed(2)
  const loan = Number(sellingPrice) - Number(firstPayment)
  return {
    firstImage,
    name,
    newCarPriceStr,
    sellingPrice,
    firstPayment,
    loanAmount: loan.toFixed(2),
    plateCityName: car.form.plateCityName,
    registrationDate: car.form.registrationDate,
    drivenDistance: Number(car.form.drivenDistance) / 10000,
    periodList: toPeriods(getFinanceProduct(call)).map(({ label, value, interestRate }) => ({
      periodName: label,
      monthlyPayment: `${(loan * 10000 * (1 / value + interestRate)).toFixed(2)}元`,
    })),
  }
})
