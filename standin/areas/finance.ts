import type { CarFinancePlan } from '@/common/api/types/carManage'
import type { CostList, FinanceRow } from '@/common/api/types/financeManage'
import type { FinancePeriod, FinanceProductForm } from '@/common/api/types/system'
import { findRoute, on, getPage, ApiError, type ApiCall } from '../api'
import { applyQuery } from '../listQuery'
import { cars, findTransfer, type Car } from '../records/cars'
import { carDetail, getCar, toCarRow } from '../records/carViews'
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
} from '../records/orders'
import { filterPerms } from '../records/institution'
import { getProfit } from '../records/profit'
import { tickets } from '../records/tickets'
import { defineRecords, type World } from '../world'

// What is paid for purchases and collected for sales: the orders that are agreed to, with their own payments

type Row = FinanceRow & {
  paid: number
  paymentStatus: number
  approvalStatus: number
  purchasePrice?: number
}

const rowsOf = (world: World, typeCode: string) =>
  (listTypes.get(typeCode)!.rows(world) as Row[]).filter(({ approvalStatus }) => approvalStatus === 2)

const payments = (world: World) =>
  rowsOf(world, 'purchase_order').map(row => {
    const valued = world.get(tickets).find(it => it.purchaseOrderId === row.id)?.valuationPrice
    return {
      ...row,
      statusName: row.paymentStatusName,
      valuationPrice: valued && valued / 10000,
      totalAmount: row.purchasePrice,
      paidAmount: row.paid / 10000,
    }
  })
const collections = (world: World) =>
  rowsOf(world, 'sale_order').map(row => {
    const order = world.get(saleOrders).find(it => it.id === row.id)!
    return {
      ...row,
      statusName: row.paymentStatusName,
      totalAmount: getOrderTotal(order) / 10000,
      receivedAmount: row.paid / 10000,
      grossProfit: getProfit(findCar(world, order.form.vehicleId), order).totalGrossProfit,
    }
  })

const shared = [
  createFilterField('regionStore', '大区门店', 'region_store_select'),
  createFilterField('vin', 'VIN码', 'input'),
  createFilterField('createTime', '创建时间', 'date_time_range'),
]
const moneyViews = (word: string) => ({
  全部: {},
  [`待${word}`]: { paymentStatus: '0' },
  [`部分${word}`]: { paymentStatus: '1' },
  [`已${word}`]: { paymentStatus: '2' },
})
addListType('purchase_finance', {
  module: 'finance',
  typeName: '采购付款',
  rows: payments,
  filters: [
    createFilterField('paymentStatus', '付款状态', 'radio', createChoices(paymentStatusNames.join(' '))),
    ...shared,
  ],
  columns: { paymentStatusName: '付款状态', storeName: '门店' },
  sorts: { createTime: '创建时间', totalAmount: '付款总额' },
  views: moneyViews('付款'),
  firstId: 400,
})
addListType('sale_finance', {
  module: 'finance',
  typeName: '销售收款',
  rows: collections,
  filters: [
    createFilterField('paymentStatus', '收款状态', 'radio', createChoices(collectionStatusNames.join(' '))),
    ...shared,
  ],
  columns: { paymentStatusName: '收款状态', storeName: '门店' },
  sorts: { createTime: '创建时间', totalAmount: '收款总额' },
  views: moneyViews('收款'),
  firstId: 420,
})

const records = {
  purchaseFinances: {
    ...{ rows: payments, orderOf: getPurchaseOrder, perm: 'finance:payment:process' },
    order: 'erp-manage-order/purchaseOrder/app/getDetails',
  },
  saleFinances: {
    ...{ rows: collections, orderOf: getSaleOrder, perm: 'finance:collection:process' },
    order: 'erp-manage-order/v1/saleOrders',
  },
}
for (const [path, { rows, orderOf, perm, order }] of Object.entries(records)) {
  const service = `erp-manage-finance/v1/${path}`
  const rowsFor = (call: ApiCall) => {
    const perms = filterPerms(call.world, call.userId, [perm])
    // What is paid for is done with.
    return rows(call.world).map(row => ({ ...row, perms: row.paymentStatus === 2 ? [] : perms }))
  }
  on.post(`${service}/pageList`, call => applyQuery(rowsFor(call), call))
  on.get(`${service}/{id}/logPageList`, call => getPage(orderOf(call, call.params.id).logs, call.params))
  /** The order as its own screen has it, with the amounts of the finance desk. */
  on.get(`${service}/{id}`, call => {
    const { id, form, payments, vouchers } = orderOf(call, call.params.id)
    const record = findRoute('GET', `${order}/${id}`)!.answer(call) as Record<string, unknown>
    return {
      ...record,
      ...rowsFor(call).find(row => row.id === id),
      ...{ purchaseOrderId: id, saleOrderId: id, payList: payments, receiptList: payments },
      ...{ purchaserName: record.followUser, purchaserPhoneNumber: record.followUserPhone },
      bankCardNumber: form.customerInfo.receiverAccounts,
      bankName: form.customerInfo.receiverBank,
      receiptVoucherImgList: vouchers?.map(({ url }) => url),
    }
  })
}

// What was spent on cars

/** The four kinds of what was entered for a car. */
function expensesOf(car: Car) {
  const block = <Entry>(list: Entry[], amounts: unknown[]): CostList<Entry> | undefined =>
    list.length ? { totalAmount: sum(amounts), list } : undefined
  const transfers = (type: 1 | 2) => {
    const it = findTransfer(car, type)
    const entry = {
      ...{ transferFee: Number(it?.transferCost), transferWaitingFee: Number(it?.agentCost) },
      ...{ transferor: it?.transferUser, transferTime: it?.transferTime, remark: it?.remark },
      receiptVoucherImgList: it?.materialImgList.map(({ url }) => url),
    }
    return block(it ? [entry] : [], [it?.transferCost, it?.agentCost])
  }
  return {
    maintenanceCostData: block(
      car.servicings,
      car.servicings.flatMap(({ itemList }) => itemList.map(({ cost }) => cost)),
    ),
    purchaseTransferFeeData: transfers(1),
    saleTransferFeeData: transfers(2),
    otherFeeData: block(
      car.costs.map(({ item, imageList, ...entry }) => ({
        ...entry,
        itemList: item.map(it => ({ label: it.dicParentName, value: it.amount, typeName: it.dicGroupName })),
        picUrlList: imageList,
      })),
      car.costs.flatMap(({ item }) => item.map(({ amount }) => amount)),
    ),
  }
}

function expenseRow(world: World, car: Car) {
  const { id, name, firstImage, plate, vin, registrationDate, drivenDistance, createTime, ...row } = toCarRow(
    world,
    car,
  )
  const { storeId, storeName, regionId, regionName } = row
  const amounts = Object.values(expensesOf(car)).map(block => block?.totalAmount)
  return {
    ...{ id, vehicleName: name, firstImage, plate, vin, registrationDate, drivenDistance, createTime },
    ...{ storeId, storeName, regionId, regionName, totalAmount: sum(amounts) },
  }
}
const expenses = (world: World) =>
  world
    .get(cars)
    .filter(car => Object.values(expensesOf(car)).some(Boolean))
    .map(car => expenseRow(world, car))

addListType('vehicle_finance', {
  ...{ module: 'finance', typeName: '费用录入', moduleType: 1, firstId: 440, views: { 全部: {} } },
  rows: expenses,
  filters: shared,
  columns: { storeName: '门店' },
  sorts: { createTime: '创建时间', totalAmount: '录入总额' },
})
on.post('erp-manage-finance/v1/vehicleFinances/pageList', call => applyQuery(expenses(call.world), call))
on.get('erp-manage-finance/v1/vehicleFinances/{id}', call => {
  const car = getCar(call, call.params.id)
  const blocks = expensesOf(car)
  return {
    ...expenseRow(call.world, car),
    ...blocks,
    maintenanceCost: blocks.maintenanceCostData?.totalAmount ?? 0,
    purchaseTransferFee: blocks.purchaseTransferFeeData?.totalAmount ?? 0,
    saleTransferFee: blocks.saleTransferFeeData?.totalAmount ?? 0,
    otherFee: blocks.otherFeeData?.totalAmount ?? 0,
  }
})

// Loan plans

/** The institution's loan plans: the interest of each term is that on a loan of 100,000. */
const plans = defineRecords((): (FinanceProductForm & { id: number; status: 0 | 1 })[] => [
  {
    ...{ id: 1, name: '车贷分期', minFirstPaymentRatio: '30', isDefault: 1, status: 1 },
    ...{ interest12: '7440', interest24: '14400', interest36: '20880' },
    remark: '需提供身份证、驾驶证和银行流水',
  },
  {
    ...{ id: 2, name: '零首付专享', minFirstPaymentRatio: '0', isDefault: 0, status: 1 },
    ...{ interest12: '9600', interest24: '', interest36: '' },
    remark: '',
  },
])

const termsOf = (plan: FinanceProductForm): FinancePeriod[] =>
  ([12, 24, 36] as const)
    .filter(months => plan[`interest${months}`] !== '')
    .map(value => {
      const interestRate = Number(plan[`interest${value}`]) / 100_000 / value
      return { label: `${value}期`, value, interestRate }
    })

function planOf({ world, params }: ApiCall) {
  const plan = world.get(plans).find(({ id }) => id === Number(params.financeProductId ?? params.id))
  if (!plan) throw new ApiError('A0400', '金融方案不存在')
  return plan
}
const inPercent = (rate: number, digits: number) => `${(rate * 100).toFixed(digits)}%`
/** A plan as it is read. */
function planRow(plan: ReturnType<typeof planOf>) {
  const terms = termsOf(plan)
  const { id, name, isDefault, status, remark } = plan
  return {
    ...{ id, name, isDefault, status, remark },
    periodName: terms.map(({ label }) => label).join('、'),
    minFirstPaymentRatio: `${plan.minFirstPaymentRatio}%`,
    minPeriodRate: inPercent(Math.min(...terms.map(it => it.interestRate * it.value)), 2),
  }
}

const service = 'erp-system/v1/financeProducts'

on.get(`${service}/app/pages`, ({ world, params }) => {
  const isAsked = ({ status }: { status: number }) => !params.status || status === Number(params.status)
  return getPage(world.get(plans).filter(isAsked).map(planRow), params)
})
on.get(`${service}/{id}/detail`, call => ({
  ...planRow(planOf(call)),
  periodList: termsOf(planOf(call)).map(({ label, value, interestRate }) => ({
    label,
    monthlyInterestRate: inPercent(interestRate, 3),
    annualInterestRate: inPercent(interestRate * value, 2),
  })),
}))
on.put(`${service}/{id}/status`, call => {
  planOf(call).status = Number(call.params.status) ? 1 : 0
})
on.delete(`${service}/{id}`, call => {
  const all = call.world.get(plans)
  all.splice(all.indexOf(planOf(call)), 1)
})
on.get(`${service}/{financeProductId}/info`, call => {
  const plan = planOf(call)
  const { id, name, minFirstPaymentRatio } = plan
  return { id, name, minFirstPaymentRatio: Number(minFirstPaymentRatio), periodList: termsOf(plan) }
})
on.get(`${service}/{id}/formData`, planOf)
on.post(service, ({ world, params }) => {
  world.get(plans).unshift({ ...(params as FinanceProductForm), id: world.nextId(), status: 1 })
})
on.put(`${service}/{id}`, call => void Object.assign(planOf(call), call.params, { id: planOf(call).id }))

// The loan plan of a car

const carPlans = 'erp-manage-vehicle/vehicleFinanceProducts'

on.get(`${carPlans}/{vehicleId}/formData`, call => {
  const { id, financialPlan } = getCar(call, call.params.vehicleId)
  return addMissingFields('carLoan', financialPlan ?? { vehicleId: id, periodList: [] })
})
on.post(`${carPlans}/save`, call => {
  getCar(call, call.params.vehicleId).financialPlan = call.params as CarFinancePlan
})
on.post(`${carPlans}/preview`, call => {
  const { vehicleId, sellingPrice, firstPaymentRatio } = call.params
  const car = getCar(call, vehicleId)
  const { firstImage, name, newCarPriceStr } = carDetail(call, car)
  const firstPayment = ((Number(sellingPrice) * Number(firstPaymentRatio)) / 100).toFixed(2)
  const loan = Number(sellingPrice) - Number(firstPayment)
  return {
    ...{ firstImage, name, newCarPriceStr, sellingPrice, firstPayment, loanAmount: loan.toFixed(2) },
    plateCityName: car.form.plateCityName,
    registrationDate: car.form.registrationDate,
    drivenDistance: Number(car.form.drivenDistance) / 10000,
    periodList: termsOf(planOf(call)).map(({ label, value, interestRate }) => ({
      periodName: label,
      monthlyPayment: `${(loan * 10000 * (1 / value + interestRate)).toFixed(2)}元`,
    })),
  }
})
