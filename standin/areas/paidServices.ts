import dayjs from 'dayjs'
import type { ReportPackage, ReportPackageTab } from '@/common/api/types/sassV5'
import type { PayParam } from '@/common/helpers/webviewUrlHandle'
import { envelope, on, ApiError, type ApiCall } from '../api'
import { now } from '../records/log'
import { brands, sampleVins } from '../records/models'
import { defineRecords, type World } from '../world'
import { contractPages } from './contractPages'
import { aliOrder, wxOrder } from './payment'

type PayType = PayParam['payType']

/** What the four pages of the service sell: the pay link's page, the price, and the packages that count for it. */
const services: Record<PayType, { name: string; link: string; price: number; packageType?: number }> = {
  wb: { name: '维保报告', link: 'wborderpayment', price: 25, packageType: 1 },
  cx: { name: '出险报告', link: 'spectrumreportpayment', price: 30, packageType: 3 },
  rivizo: { name: '事故报告', link: 'rivIzoOrderPayment', price: 20, packageType: 2 },
  wl: { name: '物流订单', link: 'wltyorderpayment', price: 580 },
}

interface ServiceOrder {
  orderNo: string
  payType: PayType
  vin: string
  /** How it was paid. */
  paid?: '积分' | '套餐' | '微信' | '支付宝'
}
const orders = defineRecords((): ServiceOrder[] => [])

interface Expense {
  title: string
  orderAmount: number
  localOrderNo: string
  createDate: string
  /** Paid with one use of such a package. */
  packageType?: number
}
const daysAgo = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD HH:mm')

/** The institution's points and packages. What is left of them follows from what came and what went. */
const account = defineRecords(() => ({
  recharges: Array.from({ length: 12 }, (_, at) => ({
    orderName: '积分充值',
    rechargePoint: [100, 50, 200][at % 3]!,
    payDate: daysAgo(at * 9 + 2),
  })),
  expenses: Array.from({ length: 23 }, (_, at): Expense => {
    const { name, price } = Object.values(services)[at % 3]!
    const localOrderNo = `FW${dayjs().format('YYYY')}${String(900 - at).padStart(4, '0')}`
    return { title: name, orderAmount: price, localOrderNo, createDate: daysAgo(at * 4 + 1) }
  }),
  bought: [{ packageType: 3, uses: 1 }],
}))

const sum = (amounts: number[]) => amounts.reduce((all, amount) => all + amount, 0)
const balance = (world: World) => {
  const { recharges, expenses } = world.get(account)
  return sum(recharges.map(it => it.rechargePoint)) - sum(expenses.map(it => it.orderAmount))
}
const usesLeft = (world: World, type: unknown) => {
  const { bought, expenses } = world.get(account)
  const of = (it: { packageType?: number }) => it.packageType === Number(type)
  return sum(bought.filter(of).map(({ uses }) => uses)) - expenses.filter(of).length
}

// Orders

function unpaidOrder({ world, params }: ApiCall): ServiceOrder {
  const order = world.get(orders).find(it => it.orderNo === (params.orderNo ?? params.localOrderNo))
  if (!order) throw new ApiError(-1, '订单不存在')
  if (order.paid) throw new ApiError(-1, '订单已支付')
  return order
}

function spend(world: World, order: ServiceOrder, use?: 'package'): void {
  const { name, price, packageType } = services[order.payType]
  if (use && usesLeft(world, packageType) < 1) throw new ApiError(-1, '套餐次数不足')
  if (!use && balance(world) < price) throw new ApiError(-1, '账户余额不足')
  order.paid = use ? '套餐' : '积分'
  world.get(account).expenses.unshift({
    title: use ? `${name}（套餐抵扣1次）` : name,
    orderAmount: use ? 0 : price,
    localOrderNo: order.orderNo,
    createDate: now(),
    ...(use && { packageType }),
  })
}

const byWeChat = ({ world }: ApiCall, order: ServiceOrder) => wxOrder(world, () => void (order.paid = '微信'))
const byAliPay = ({ world }: ApiCall, order: ServiceOrder) =>
  aliOrder(world, () => void (order.paid = '支付宝'))

const api = 'saaswebapi/api'
for (const name of ['Union', 'AccidentReportUnion', 'RivIzoReportUnion']) {
  on.post(`${api}/Pay/Get${name}OrderStrByOrderNo`, call => {
    const order = unpaidOrder(call)
    if (call.params.payType === '1202') return byWeChat(call, order)
    spend(call.world, order, call.params.payType === '1207' ? 'package' : undefined)
  })
}
for (const name of ['Ali', 'AccidentReportAli', 'RivIzoReportAli']) {
  on.post(`${api}/Pay/Get${name}PayparmsByOrderNo`, call => byAliPay(call, unpaidOrder(call)))
}
on.post(`${api}/Pay/AJWLPayForPoint`, call => spend(call.world, unpaidOrder(call)))
on.post(`${api}/Pay/AJWLPayForWxPay`, call => ({ wxPayParms: byWeChat(call, unpaidOrder(call)) }))
on.post(`${api}/Pay/AJWLPayForAliPay`, call => ({ aliPayParms: byAliPay(call, unpaidOrder(call)) }))

// The account

const legacyPage = (rows: object[], { pageNo, pageSize }: ApiCall['params']) =>
  envelope({ data: rows.slice((pageNo - 1) * pageSize, pageNo * pageSize), totalCount: rows.length })

on.post(`${api}/Pay/GetMemberShipByMemberShipID`, ({ world }) => ({ currentPoint: balance(world) }))
on.post(`${api}/Member/GetPointConsumeAndRecharge`, ({ world, params }) =>
  legacyPage(world.get(account).recharges, params),
)
on.post(`${api}/Pay/GetConsumeRecordsModelByMemberID`, ({ world, params }) =>
  legacyPage(world.get(account).expenses, params),
)

const recharge = ({ world, params }: ApiCall) => {
  const rechargePoint = Number(params.total_fee)
  return () =>
    void world.get(account).recharges.unshift({ orderName: '积分充值', rechargePoint, payDate: now() })
}
on.post(`${api}/Pay/PointTrechargeCreateOrder`, call => wxOrder(call.world, recharge(call)))
on.post(`${api}/Pay/AliPayPointTrechargeUnifiedOrderAPP`, call => aliOrder(call.world, recharge(call)))

// Packages

const meal = (
  packageType: number,
  name: string,
  uses: number,
  price: number,
  rate: number,
): ReportPackage => {
  const packageOriginalPrice = price * uses
  const packageDisCountPrice = (packageOriginalPrice * rate) / 100
  return {
    packageCode: `TC${packageType}${uses}`,
    packageType,
    packageName: `${name}${uses}次`,
    packageDisCountPrice,
    packageOriginalPrice,
    packageRetrenchPrice: packageOriginalPrice - packageDisCountPrice,
    packageUsedCount: uses,
    packageDisRate: rate,
  }
}
const catalogue: ReportPackageTab[] = Object.values(services).flatMap(({ name, price, packageType }) =>
  packageType
    ? {
        packageTypeName: `${name.slice(0, 2)}套餐`,
        packageList: [
          meal(packageType, name, 10, price, 90),
          meal(packageType, name, 50, price, 80),
          meal(packageType, name, 100, price, 70),
        ],
      }
    : [],
)
catalogue.sort((one, other) => one.packageList[0]!.packageType - other.packageList[0]!.packageType)

on.post(`${api}/ServicePackage/GetProductPackageListToApp`, () => catalogue)
on.post(`${api}/ServicePackage/CreateProductPackageOrder`, ({ world, params: { param } }) => {
  const chosen = catalogue.flatMap(it => it.packageList).find(it => it.packageCode === param.packageCode)
  if (!chosen) throw new ApiError(-1, '套餐不存在')
  const { packageType, packageUsedCount: uses } = chosen
  const paid = () => void world.get(account).bought.push({ packageType, uses })
  return param.payType === '1202'
    ? { wxPayData: wxOrder(world, paid) }
    : { aliPayData: aliOrder(world, paid) }
})
on.post(`${api}/Pay/GetPackageTokenByMemberId`, ({ world, params: { param } }) => ({
  residueDegreeCount: param.packageType ? usesLeft(world, param.packageType) : 0,
  packageSign: `sign-${param.localOrderNo}`,
}))

// The service's own web page: what it sells, and what was asked for

on.get(
  'reports/orders',
  ({ world, params }) =>
    Object.entries(services).map(([payType, { name, link, price }]) => {
      const own = world.get(orders).filter(it => it.payType === payType)
      let open = own.find(it => !it.paid)
      if (!open) {
        open = {
          orderNo: `FW${world.nextId()}`,
          payType: payType as PayType,
          vin: params.vin || sampleVins[0],
        }
        world.get(orders).push(open)
      }
      const fields = new URLSearchParams({
        orderno: open.orderNo,
        ...(payType === 'wl'
          ? { amount: String(price) }
          : {
              servicePrice: String(price),
              servicePriceNo: '7',
              vin: open.vin,
              brandID: String(brands[0]!.id),
              brandImg: `/standin/static/Images/make/${brands[0]!.id}.png`,
              brandName: brands[0]!.name,
            }),
      })
      const paid = own.filter(it => it.paid).map(it => `${it.orderNo} 已支付（${it.paid}）`)
      return { payType, name, paid, link: `drivlo://go?page=${link}#${fields}` }
    }),
  { open: true },
)

contractPages['common/4sstoremaintenance/index.html'] = `<!doctype html>
<meta name="viewport" content="width=device-width" />
<title>车况报告查询</title>
<style>
  body { margin: 0; padding: 16px; font: 15px/1.6 sans-serif; color: #292d33 }
  a { display: block; margin: 8px 0; padding: 10px; border-radius: 8px; background: #eaf2ff; color: #1d63e0 }
</style>
<a href="drivlo://go?back">返回</a>
<div id="list"></div>
<a href="drivlo://go?page=recharge">积分充值</a>
<script>
  const vin = new URLSearchParams(location.search).get('vin') ?? ''
  async function show(type) {
    const { data } = await (await fetch('/standin/reports/orders?vin=' + encodeURIComponent(vin))).json()
    const links = data.map(({ name, link }) =>
      Object.assign(document.createElement('a'), { href: link, textContent: '支付' + name }),
    )
    const asked = data.filter(it => it.payType === type)
    list.replaceChildren(...links, ...asked.map(({ name, paid }) => name + '查询记录：' + paid.join('，')))
  }
  const gotowbqueryrecord = () => show('wb')
  const gotoqueryrecord = () => show('cx')
  const gotoRivIzoQueryList = () => show('rivizo')
  show()
</script>`
