import { sum } from './amounts'
import type { Car } from './cars'
import { getOrderTotal, type SaleOrder } from './orders'

interface Line {
  label: string
  amount: number
  children: { label: string; amount: number }[]
}

const line = (label: string, children: Line['children']): Line => ({
  label,
  amount: sum(children.map(it => it.amount)),
  children,
})

/**
 * All that was spent on a car since it was bought, by the kinds that its profit is told in: servicing, transfers and
 * the rest. What was applied for, the servicing records and the transfers make them up.
 */
export function getCosts({ costs, servicings, transfers }: Car): Line[] {
  const kinds = { 整备价格: [], 过户费用: [], 其他费用: [] } as Record<string, Line['children']>
  for (const { dicParentName, dicGroupName = '', amount } of costs.flatMap(it => it.item)) {
    const kind =
      dicParentName === '整备费用' ? '整备价格' : dicGroupName === '过户费' ? '过户费用' : '其他费用'
    kinds[kind]!.push({ label: dicGroupName, amount: Number(amount) })
  }
  for (const { itemName, cost } of servicings.flatMap(it => it.itemList)) {
    kinds['整备价格']!.push({ label: itemName, amount: Number(cost || 0) })
  }
  for (const { type, transferCost } of transfers) {
    const label = type === 1 ? '采购过户' : '销售过户'
    if (Number(transferCost)) kinds['过户费用']!.push({ label, amount: Number(transferCost) })
  }
  return Object.entries(kinds)
    .filter(([, children]) => children.length)
    .map(([label, children]) => line(label, children))
}

export const getTotalCost = (car: Car) => sum(getCosts(car).map(it => it.amount))

/**
 * What a car earns: by its order, or at its present price as long as it has none. 毛利 = 实际销售价格 + 网拍佣金 +
 * 衍生项目 + 过户代办费 - 采购价格 - 整备价格 - 过户费用 - 其他费用
 */
export function getProfit(car?: Car, order?: SaleOrder) {
  const price = car?.pricings.find(it => it.status === 1)?.suggestedSellingPrice
  const agency = sum(car?.transfers.map(it => it.agentCost) ?? [])
  const single = (label: string, amount: unknown): Line => ({
    label,
    amount: Number(amount || 0),
    children: [],
  })
  const extras = order?.form.incomeCostItemList ?? []
  const incomes = [
    single('实际销售价格', order ? order.form.sellingPrice : price),
    single('网拍佣金', order?.form.commission),
    line(
      '衍生项目',
      extras.map(it => ({ label: it.name, amount: Number(it.amount) })),
    ),
    single('过户代办费', agency),
  ].filter(it => it.amount)
  const costs = car ? [single('采购价格', car.form.purchasePrice), ...getCosts(car)] : []
  const totalIncome = sum([order ? getOrderTotal(order) : price, agency])
  const totalCost = sum(costs.map(it => it.amount))
  return { totalIncome, totalCost, totalGrossProfit: sum([totalIncome, -totalCost]), incomes, costs }
}

/** The same as screens show it. Who may not see what cars were bought for learns no cost. */
export function toProfitDetail(seesCosts: boolean, car?: Car, order?: SaleOrder) {
  const { incomes, costs, ...totals } = getProfit(car, order)
  const shown = (lines: Line[]): object[] =>
    lines.map(({ label, amount, children }) => ({
      label,
      value: `${amount}元`,
      children: children.map(it => ({ label: it.label, value: `${it.amount}元` })),
    }))
  return {
    ...totals,
    incomeList: shown(incomes),
    ...(seesCosts ? { costList: shown(costs) } : { totalCost: '*', totalGrossProfit: '*', costList: [] }),
  }
}
