import { TransferType } from '@/common/api/types/carManage'
import { sum } from './amounts'
import { findApprovedPricing, type Car } from './cars'
import { getOrderTotal, type SaleOrder } from './orders'

/** An amount with the amounts that it consists of. */
interface AmountGroup {
  label: string
  amount: number
  children: { label: string; amount: number }[]
}

/** Creates a group of amounts. The amount of the group is the sum of its children. */
const createGroup = (label: string, children: AmountGroup['children']): AmountGroup => ({
  label,
  amount: sum(children.map(it => it.amount)),
  children,
})

/** Returns what a car has cost after its purchase, grouped into reconditioning, transfers and other costs. */
export function getCosts({ costs, servicings, transfers }: Car): AmountGroup[] {
  const groups: Record<CostGroup, AmountGroup['children']> = { 整备价格: [], 过户费用: [], 其他费用: [] }
  for (const { dicParentName, dicGroupName = '', amount } of costs.flatMap(it => it.item)) {
    const groupName = getCostGroup(dicParentName, dicGroupName)
    groups[groupName].push({ label: dicGroupName, amount: Number(amount) })
  }
  for (const { itemName, cost } of servicings.flatMap(it => it.itemList)) {
    groups['整备价格'].push({ label: itemName, amount: Number(cost || 0) })
  }
  for (const { type, transferCost } of transfers) {
    const label = type === TransferType.purchase ? '采购过户' : '销售过户'
    if (Number(transferCost)) groups['过户费用'].push({ label, amount: Number(transferCost) })
  }
  return Object.entries(groups)
    .filter(([, children]) => children.length)
    .map(([label, children]) => createGroup(label, children))
}

type CostGroup = '整备价格' | '过户费用' | '其他费用'

/** Returns the group of a cost record by its entry in the dictionary of costs. */
function getCostGroup(parentName: string | undefined, name: string): CostGroup {
  if (parentName === '整备费用') return '整备价格'
  return name === '过户费' ? '过户费用' : '其他费用'
}

export const getTotalCost = (car: Car) => sum(getCosts(car).map(it => it.amount))

/**
 * Calculates the profit of a car from its sales order. Without an order, the current price of the car is used.
 *
 *     毛利 = 实际销售价格 + 网拍佣金 + 衍生项目 + 过户代办费 - 采购价格 - 整备价格 - 过户费用 - 其他费用
 */
export function getProfit(car?: Car, order?: SaleOrder) {
  const currentPrice = car && findApprovedPricing(car)?.suggestedSellingPrice
  const transferServiceFees = sum(car?.transfers.map(it => it.agentCost) ?? [])
  const createAmount = (label: string, amount: unknown): AmountGroup => ({
    label,
    amount: Number(amount || 0),
    children: [],
  })
  const extraIncome = order?.form.incomeCostItemList ?? []
  const incomes = [
    createAmount('实际销售价格', order ? order.form.sellingPrice : currentPrice),
    createAmount('网拍佣金', order?.form.commission),
    createGroup(
      '衍生项目',
      extraIncome.map(it => ({ label: it.name, amount: Number(it.amount) })),
    ),
    createAmount('过户代办费', transferServiceFees),
  ].filter(it => it.amount)
  const costs = car ? [createAmount('采购价格', car.form.purchasePrice), ...getCosts(car)] : []
  const totalIncome = sum([order ? getOrderTotal(order) : currentPrice, transferServiceFees])
  const totalCost = sum(costs.map(it => it.amount))
  return { totalIncome, totalCost, totalGrossProfit: sum([totalIncome, -totalCost]), incomes, costs }
}

/** Converts the profit of a car to the data of its screen. Some users may not see costs and profit. */
export function toProfitDetail(canSeeCosts: boolean, car?: Car, order?: SaleOrder) {
  const { incomes, costs, ...totals } = getProfit(car, order)
  const incomeList = toProfitRows(incomes)
  if (!canSeeCosts) return { ...totals, incomeList, totalCost: '*', totalGrossProfit: '*', costList: [] }
  return { ...totals, incomeList, costList: toProfitRows(costs) }
}

/** Converts groups of amounts to the rows of the profit screen, in which an amount is a text such as "500元". */
const toProfitRows = (groups: AmountGroup[]): object[] =>
  groups.map(({ label, amount, children }) => ({
    label,
    value: `${amount}元`,
    children: children.map(it => ({ label: it.label, value: `${it.amount}元` })),
  }))
