import dayjs from 'dayjs'
import { IndicatorBlockType, RankingType, SeveralIndicators } from '@/common/api/types/biManage'
import { on, type ApiCall } from '../api'
import { filterRows } from '../listQuery'
import { cars, CarSaleStatus, StockStatus } from '../records/cars'
import { addedEntries, getEntryName } from '../records/dictionaries'
import { filterPerms, stores } from '../records/institution'
import { customers } from '../records/customers'
import { purchaseLeads } from '../records/leads'
import { purchaseOrders, saleOrders, isActive } from '../records/orders'

/** A purchase or a sale. */
interface Deal {
  storeId: number
  day: string
  amount: number
  staffName: string
  /** Whether the bought car has been put into stock. */
  isStored?: boolean
}

/** Returns only the rows in the requested region, store and period. */
function filterByRequest<Row extends { day: string }>(
  rows: Row[],
  { world, userId, params }: ApiCall,
): Row[] {
  const { storeId, regionId, beginDate, endDate } = params
  return filterRows(rows, { world, userId, params: { storeId, regionId } }).filter(
    ({ day }) => (!beginDate || day >= beginDate) && (!endDate || day <= endDate),
  )
}

/** Returns the purchases in the requested region, store and period. Cancelled orders and returned cars don't count. */
function getPurchases(call: ApiCall): Deal[] {
  const storedCars = call.world.get(cars).filter(car => car.stockStatus !== StockStatus.expected)
  const storedIds = storedCars.map(({ id }) => id)
  const purchases = call.world
    .get(purchaseOrders)
    .filter(isActive)
    .map(({ form, createTime, creator, carId }) => ({
      isStored: carId !== undefined && storedIds.includes(carId),
      storeId: Number(form.storeId),
      day: String(form.purchaseDate || createTime).slice(0, 10),
      amount: Number(form.purchasePrice) || 0,
      staffName: creator,
    }))
  return filterByRequest(purchases, call)
}

/** Returns the sales in the requested region, store and period. Cancelled orders and returned cars don't count. */
function getSales(call: ApiCall): Deal[] {
  const sales = call.world
    .get(saleOrders)
    .filter(isActive)
    .map(({ form, createTime, creator }) => ({
      storeId: Number(form.storeId),
      day: String(form.sellingDate || createTime).slice(0, 10),
      amount: Number(form.sellingPrice) || 0,
      staffName: creator,
    }))
  return filterByRequest(sales, call)
}

const getTotal = (deals: Deal[]) => deals.reduce((total, { amount }) => total + amount, 0)
/** Converts 元 to 万, with up to two decimals: 123456 becomes "12.35". */
const formatWan = (amount: number) => `${Math.round(amount / 100) / 100}`
const formatAveragePrice = (deals: Deal[]) => formatWan(deals.length ? getTotal(deals) / deals.length : 0)
/** Creates an indicator. `tip` is a text that explains the indicator to the user. */
const createIndicator = (name: string, num: string | number, tip = '') => ({ name, num, tip })

/** Creates an indicator that the app shows as a ring: what percentage of `whole` is `part`. */
function createRingIndicator(name: string, part: number, whole: number, tip: string) {
  const ratio = whole ? part / whole : 0
  const value = `${Math.round(ratio * 100)}%`
  return { name, num: value, value, ratio, tip }
}

/** Returns the same request without a period, because the numbers of customers and of stock cars don't depend on it. */
const withoutPeriod = (call: ApiCall): ApiCall => ({
  ...call,
  params: { ...call.params, beginDate: '', endDate: '' },
})

/** Creates the indicators for customers: how many there are, and how many are new today, this week and this month. */
function createCustomerBlock(call: ApiCall) {
  const customerDays = call.world.get(customers).map(it => ({
    storeId: Number(it.storeId),
    day: String(it.createTime ?? '').slice(0, 10),
  }))
  const allCustomers = filterByRequest(customerDays, withoutPeriod(call))
  const countNewSince = (start: dayjs.Dayjs) =>
    allCustomers.filter(({ day }) => day >= start.format('YYYY-MM-DD')).length
  // `dayjs().day()` is 0 on Sundays and 1 on Mondays.
  const daysSinceMonday = (dayjs().day() + 6) % 7
  const monday = dayjs().subtract(daysSinceMonday, 'day')
  return {
    type: IndicatorBlockType.customers,
    perm: 'bi:customer',
    typeName: '客户',
    list: [
      createIndicator('累计客户', allCustomers.length),
      createIndicator('今日新增', countNewSince(dayjs())),
      createIndicator('本周新增', countNewSince(monday)),
      createIndicator('本月新增', countNewSince(dayjs().startOf('month'))),
    ],
  }
}

/** Creates the indicators for the cars that the dealer has bought in the selected period. */
function createPurchaseBlock(purchases: Deal[]) {
  const storedCount = purchases.filter(it => it.isStored).length
  return {
    type: IndicatorBlockType.purchases,
    perm: 'bi:purchase',
    typeName: '采购',
    chartItem: createRingIndicator('入库率', storedCount, purchases.length, '已入库车辆占采购车辆的比例'),
    list: [
      createIndicator('采购数量(辆)', purchases.length),
      createIndicator('采购金额(万)', formatWan(getTotal(purchases))),
      createIndicator('平均单价(万)', formatAveragePrice(purchases)),
    ],
  }
}

/** Creates the indicators for the cars that are in stock now. */
function createStockBlock(call: ApiCall) {
  const carsInStock = call.world
    .get(cars)
    .filter(car => car.stockStatus === StockStatus.inStock)
    .map(car => ({ ...car, storeId: Number(car.form.storeId), day: car.createTime.slice(0, 10) }))
  const stock = filterByRequest(carsInStock, withoutPeriod(call))
  const unsoldCount = stock.filter(car => car.saleStatus === CarSaleStatus.unsold).length
  const stockValue = stock.reduce((total, car) => total + (Number(car.form.purchasePrice) || 0), 0)
  return {
    type: IndicatorBlockType.stock,
    perm: 'bi:stock',
    typeName: '库存',
    chartItem: createRingIndicator('在售率', unsoldCount, stock.length, '未售车辆占库存车辆的比例'),
    list: [
      createIndicator('库存车辆(辆)', stock.length, '当前在库的全部车辆'),
      createIndicator('库存资金(万)', formatWan(stockValue), '在库车辆采购价之和'),
      createIndicator('未售车辆(辆)', unsoldCount, '在库且未预订、未售出的车辆'),
      createIndicator('已订已售(辆)', stock.length - unsoldCount, '在库但已预订或已售出的车辆'),
    ],
  }
}

/** Creates the indicators for the cars that the dealer has sold in the selected period. */
const createSaleBlock = (sales: Deal[]) => ({
  type: IndicatorBlockType.sales,
  perm: 'bi:sale',
  typeName: '销售',
  list: [
    createIndicator('销售数量(辆)', sales.length, '所选时间内成交的销售订单'),
    createIndicator('销售金额(万)', formatWan(getTotal(sales))),
    createIndicator('平均单价(万)', formatAveragePrice(sales)),
  ],
})

/** Creates the indicators for money: income from sales, expenses for purchases, and the difference. */
const createFinanceBlock = (purchases: Deal[], sales: Deal[]) => ({
  type: IndicatorBlockType.finance,
  perm: 'bi:finance',
  typeName: '财务',
  list: [
    createIndicator('收入(万)', formatWan(getTotal(sales)), '销售订单的成交价之和'),
    createIndicator('支出(万)', formatWan(getTotal(purchases)), '采购订单的采购价之和'),
    createIndicator('差额(万)', formatWan(getTotal(sales) - getTotal(purchases))),
  ],
})

/** Returns the blocks of indicators that the user has the permission to see. */
function getIndicatorBlocks(call: ApiCall) {
  const purchases = getPurchases(call)
  const sales = getSales(call)
  const blocks = [
    createCustomerBlock(call),
    createPurchaseBlock(purchases),
    createStockBlock(call),
    createSaleBlock(sales),
    createFinanceBlock(purchases, sales),
  ]
  return blocks.filter(({ perm }) => filterPerms(call.world, call.userId, [perm]).length)
}

on.get('erp-manage-bi/v1/bi/data', call => {
  const blocks = getIndicatorBlocks(call)
  const type = Number(call.params.type)
  if (type === SeveralIndicators.homeScreen) return blocks
  if (type > 0 && type < SeveralIndicators.all) return blocks.find(block => block.type === type)
  return blocks.map(({ typeName, list }) => {
    const explainedIndicators = list.filter(({ tip }) => tip)
    const explanation = explainedIndicators.length && { indicator: { items: explainedIndicators } }
    return { typeName, list, ...explanation }
  })
})

/** Counts the rows of each source, and returns their share of all rows: 0.25 means a quarter. */
const countSources = (rows: { source: string }[]) =>
  [...new Set(rows.map(it => it.source))].map(source => {
    const value = rows.filter(it => it.source === source).length
    return { name: source, value, ratio: value / rows.length }
  })

/** Where the customers come from: those who sell a car to the dealer, and those who buy one. */
on.get('erp-manage-bi/v1/bi/customerSourceData', call => {
  const getSourceName = (code: unknown) =>
    getEntryName('XSLY', code) ?? call.world.get(addedEntries).find(it => it.code === code)?.name ?? '其他'
  const sellers = call.world.get(purchaseLeads).map(({ form, createTime }) => ({
    storeId: Number(form.storeId),
    day: createTime.slice(0, 10),
    source: getSourceName(form.source),
  }))
  const buyers = call.world.get(customers).map(it => ({
    storeId: Number(it.storeId),
    day: String(it.createTime ?? '').slice(0, 10),
    source: getSourceName(it.sourceCode),
  }))
  const matchingSellers = filterByRequest(sellers, call)
  const matchingBuyers = filterByRequest(buyers, call)
  return [
    { name: '卖车客户', value: matchingSellers.length, list: countSources(matchingSellers) },
    { name: '买车客户', value: matchingBuyers.length, list: countSources(matchingBuyers) },
  ]
})

/** The staff members with the most purchases or sales. */
on.get('erp-manage-bi/v1/bi/rankingList', call => {
  const isAboutPurchases = Number(call.params.type) === RankingType.purchases
  const deals = isAboutPurchases ? getPurchases(call) : getSales(call)
  const getStoreName = (id: number) => call.world.get(stores).find(it => it.id === id)?.name ?? ''
  return [...new Set(deals.map(it => it.staffName))]
    .map(nickname => {
      const ownDeals = deals.filter(it => it.staffName === nickname)
      const avatarUrl = ownDeals.length % 2 ? `/standin/picture/${nickname}.png` : ''
      return { nickname, avatarUrl, storeName: getStoreName(ownDeals[0]!.storeId), count: ownDeals.length }
    })
    .toSorted((a, b) => b.count - a.count)
})
