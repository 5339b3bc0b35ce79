import dayjs from 'dayjs'
import { on, type ApiCall } from '../api'
import { filterRows } from '../listQuery'
import { cars } from '../records/cars'
import { addedEntries, getEntryName } from '../records/dictionaries'
import { filterPerms, stores } from '../records/institution'
import { customers } from '../records/customers'
import { purchaseLeads } from '../records/leads'
import { purchaseOrders, saleOrders, isActive } from '../records/orders'

interface Deal {
  storeId: number
  day: string
  amount: number
  staffName: string
  /** Whether the bought car has been put into stock. */
  isStored?: boolean
}

/** Keeps the rows in the requested region, store and period. */
function filterByRequest<Row extends { day: string }>(
  rows: Row[],
  { world, userId, params }: ApiCall,
): Row[] {
  const { storeId, regionId, beginDate, endDate } = params
  return filterRows(rows, { world, userId, params: { storeId, regionId } }).filter(
    ({ day }) => (!beginDate || day >= beginDate) && (!endDate || day <= endDate),
  )
}

const getPurchases = (call: ApiCall) =>
  filterByRequest(
    call.world
      .get(purchaseOrders)
      .filter(isActive)
      .map(({ form, createTime, creator, carId }): Deal => ({
        isStored: call.world.get(cars).some(car => car.id === carId && car.stockStatus > 0),
        storeId: Number(form.storeId),
        day: String(form.purchaseDate || createTime).slice(0, 10),
        amount: Number(form.purchasePrice) || 0,
        staffName: creator,
      })),
    call,
  )
const getSales = (call: ApiCall) =>
  filterByRequest(
    call.world
      .get(saleOrders)
      .filter(isActive)
      .map(({ form, createTime, creator }): Deal => ({
        storeId: Number(form.storeId),
        day: String(form.sellingDate || createTime).slice(0, 10),
        amount: Number(form.sellingPrice) || 0,
        staffName: creator,
      })),
    call,
  )

const getTotal = (deals: Deal[]) => deals.reduce((total, { amount }) => total + amount, 0)
const formatWan = (amount: number) => `${Math.round(amount / 100) / 100}`
const formatAveragePrice = (deals: Deal[]) => formatWan(deals.length ? getTotal(deals) / deals.length : 0)
const createIndicator = (name: string, num: string | number, tip = '') => ({ name, num, tip })

/** An indicator that is shown as a ring: the percentage that `part` has in `whole`. */
function createRingIndicator(name: string, part: number, whole: number, tip: string) {
  const ratio = whole ? part / whole : 0
  const value = `${Math.round(ratio * 100)}%`
  return { name, num: value, value, ratio, tip }
}

function getIndicatorBlocks(call: ApiCall) {
  const [purchases, sales] = [getPurchases(call), getSales(call)]
  const callWithoutPeriod = { ...call, params: { ...call.params, beginDate: '', endDate: '' } }
  const stock = filterByRequest(
    call.world
      .get(cars)
      .filter(car => car.stockStatus === 1)
      .map(car => ({ ...car, storeId: Number(car.form.storeId), day: car.createTime.slice(0, 10) })),
    callWithoutPeriod,
  )
  const onSale = stock.filter(car => car.saleStatus === 1)
  const allCustomers = filterByRequest(
    call.world.get(customers).map(it => ({
      storeId: Number(it.storeId),
      day: String(it.createTime ?? '').slice(0, 10),
    })),
    callWithoutPeriod,
  )
  const countSince = (start: dayjs.Dayjs) =>
    allCustomers.filter(({ day }) => day >= start.format('YYYY-MM-DD')).length
  const monday = dayjs().subtract((dayjs().day() + 6) % 7, 'day')
  const stockValue = stock.reduce((total, car) => total + (Number(car.form.purchasePrice) || 0), 0)
  return [
    {
      type: 1,
      perm: 'bi:customer',
      typeName: '客户',
      list: [
        createIndicator('累计客户', allCustomers.length),
        createIndicator('今日新增', countSince(dayjs())),
        createIndicator('本周新增', countSince(monday)),
        createIndicator('本月新增', countSince(dayjs().startOf('month'))),
      ],
    },
    {
      type: 2,
      perm: 'bi:purchase',
      typeName: '采购',
      chartItem: createRingIndicator(
        '入库率',
        purchases.filter(it => it.isStored).length,
        purchases.length,
        '已入库车辆占采购车辆的比例',
      ),
      list: [
        createIndicator('采购数量(辆)', purchases.length),
        createIndicator('采购金额(万)', formatWan(getTotal(purchases))),
        createIndicator('平均单价(万)', formatAveragePrice(purchases)),
      ],
    },
    {
      type: 3,
      perm: 'bi:stock',
      typeName: '库存',
      chartItem: createRingIndicator('在售率', onSale.length, stock.length, '未售车辆占库存车辆的比例'),
      list: [
        createIndicator('库存车辆(辆)', stock.length, '当前在库的全部车辆'),
        createIndicator('库存资金(万)', formatWan(stockValue), '在库车辆采购价之和'),
        createIndicator('未售车辆(辆)', onSale.length, '在库且未预订、未售出的车辆'),
        createIndicator('已订已售(辆)', stock.length - onSale.length, '在库但已预订或已售出的车辆'),
      ],
    },
    {
      type: 4,
      perm: 'bi:sale',
      typeName: '销售',
      list: [
        createIndicator('销售数量(辆)', sales.length, '所选时间内成交的销售订单'),
        createIndicator('销售金额(万)', formatWan(getTotal(sales))),
        createIndicator('平均单价(万)', formatAveragePrice(sales)),
      ],
    },
    {
      type: 5,
      perm: 'bi:finance',
      typeName: '财务',
      list: [
        createIndicator('收入(万)', formatWan(getTotal(sales)), '销售订单的成交价之和'),
        createIndicator('支出(万)', formatWan(getTotal(purchases)), '采购订单的采购价之和'),
        createIndicator('差额(万)', formatWan(getTotal(sales) - getTotal(purchases))),
      ],
    },
  ]
}

on.get('erp-manage-bi/v1/bi/data', call => {
  const blocks = getIndicatorBlocks(call).filter(
    ({ perm }) => filterPerms(call.world, call.userId, [perm]).length,
  )
  const type = Number(call.params.type)
  if (type > 0 && type < 99) return blocks.find(block => block.type === type)
  if (type === 0) return blocks
  return blocks.map(({ typeName, list }) => {
    const items = list.filter(({ tip }) => tip)
    return { typeName, list, ...(items.length && { indicator: { items } }) }
  })
})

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
  return Object.entries({
    卖车客户: filterByRequest(sellers, call),
    买车客户: filterByRequest(buyers, call),
  }).map(([name, rows]) => ({
    name,
    value: rows.length,
    list: [...new Set(rows.map(it => it.source))].map(source => {
      const value = rows.filter(it => it.source === source).length
      return { name: source, value, ratio: value / rows.length }
    }),
  }))
})

on.get('erp-manage-bi/v1/bi/rankingList', call => {
  const deals = Number(call.params.type) === 1 ? getPurchases(call) : getSales(call)
  const getStoreName = (id: number) => call.world.get(stores).find(it => it.id === id)?.name ?? ''
  return [...new Set(deals.map(it => it.staffName))]
    .map(nickname => {
      const ownDeals = deals.filter(it => it.staffName === nickname)
      const avatarUrl = ownDeals.length % 2 ? `/standin/picture/${nickname}.png` : ''
      return { nickname, avatarUrl, storeName: getStoreName(ownDeals[0]!.storeId), count: ownDeals.length }
    })
    .toSorted((a, b) => b.count - a.count)
})
