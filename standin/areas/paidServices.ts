import dayjs from 'dayjs'
import type { ReportPackage, ReportPackageTab } from '@/common/api/types/sassV5'
import type { PayParam } from '@/common/helpers/webviewUrlHandle'
import { envelope, on, ApiError, type ApiCall } from '../api'
import { now } from '../records/log'
import { brands, sampleVins } from '../records/models'
import { defineRecords, type World } from '../world'
import { contractPages } from './contractPages'
import { createAlipayOrder, createWeChatOrder } from './payment'

type PayType = PayParam['payType']

/**
 * The services that the user pays for. `link` is the page of the payment link. One use of a package of `packageType`
 * pays for the service.
 */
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
  /** How the order was paid. Missing until then. */
  paidWith?: '积分' | '套餐' | '微信' | '支付宝'
}
const orders = defineRecords((): ServiceOrder[] => [])

interface Spending {
  title: string
  orderAmount: number
  localOrderNo: string
  createDate: string
  /** Set if one use of a package of this type has paid for the order. */
  packageType?: number
}
const daysAgo = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD HH:mm')

/**
 * The points and packages of the institution. What is left of them is computed from all recharges and all spending.
 */
const account = defineRecords(() => ({
  recharges: Array.from({ length: 12 }, (_, index) => ({
    orderName: '积分充值',
    rechargePoint: [100, 50, 200][index % 3]!,
    payDate: daysAgo(index * 9 + 2),
  })),
  expenses: Array.from({ length: 23 }, (_, index): Spending => {
    const { name, price } = Object.values(services)[index % 3]!
    const localOrderNo = `FW${dayjs().format('YYYY')}${String(900 - index).padStart(4, '0')}`
    return { title: name, orderAmount: price, localOrderNo, createDate: daysAgo(index * 4 + 1) }
  }),
  bought: [{ packageType: 3, uses: 1 }],
}))

const sum = (amounts: number[]) => amounts.reduce((all, amount) => all + amount, 0)
const getBalance = (world: World) => {
  const { recharges, expenses } = world.get(account)
  return sum(recharges.map(it => it.rechargePoint)) - sum(expenses.map(it => it.orderAmount))
}
const getRemainingUses = (world: World, type: unknown) => {
  const { bought, expenses } = world.get(account)
  const hasType = (record: { packageType?: number }) => record.packageType === Number(type)
  return sum(bought.filter(hasType).map(({ uses }) => uses)) - expenses.filter(hasType).length
}

// Orders

function getUnpaidOrder({ world, params }: ApiCall): ServiceOrder {
  const order = world.get(orders).find(it => it.orderNo === (params.orderNo ?? params.localOrderNo))
  if (!order) throw new ApiError(-1, '订单不存在')
  if (order.paidWith) throw new ApiError(-1, '订单已支付')
  return order
}

function payFromAccount(world: World, order: ServiceOrder, use?: 'package'): void {
  const { name, price, packageType } = services[order.payType]
  if (use && getRemainingUses(world, packageType) < 1) throw new ApiError(-1, '套餐次数不足')
  if (!use && getBalance(world) < price) throw new ApiError(-1, '账户余额不足')
  order.paidWith = use ? '套餐' : '积分'
  world.get(account).expenses.unshift({
    title: use ? `${name}（套餐抵扣1次）` : name,
    orderAmount: use ? 0 : price,
    localOrderNo: order.orderNo,
    createDate: now(),
    ...(use && { packageType }),
  })
}

const createWeChatPayment = ({ world }: ApiCall, order: ServiceOrder) =>
  createWeChatOrder(world, () => void (order.paidWith = '微信'))
const createAlipayPayment = ({ world }: ApiCall, order: ServiceOrder) =>
  createAlipayOrder(world, () => void (order.paidWith = '支付宝'))

const api = 'saaswebapi/api'
for (const name of ['Union', 'AccidentReportUnion', 'RivIzoReportUnion']) {
  on.post(`${api}/Pay/Get${name}OrderStrByOrderNo`, call => {
    const order = getUnpaidOrder(call)
    if (call.params.payType === '1202') return createWeChatPayment(call, order)
    payFromAccount(call.world, order, call.params.payType === '1207' ? 'package' : undefined)
  })
}
for (const name of ['Ali', 'AccidentReportAli', 'RivIzoReportAli']) {
  on.post(`${api}/Pay/Get${name}PayparmsByOrderNo`, call => createAlipayPayment(call, getUnpaidOrder(call)))
}
on.post(`${api}/Pay/AJWLPayForPoint`, call => payFromAccount(call.world, getUnpaidOrder(call)))
on.post(`${api}/Pay/AJWLPayForWxPay`, call => ({
  wxPayParms: createWeChatPayment(call, getUnpaidOrder(call)),
}))
on.post(`${api}/Pay/AJWLPayForAliPay`, call => ({
  aliPayParms: createAlipayPayment(call, getUnpaidOrder(call)),
}))

// Points

const toLegacyPage = (rows: object[], { pageNo, pageSize }: ApiCall['params']) =>
  envelope({ data: rows.slice((pageNo - 1) * pageSize, pageNo * pageSize), totalCount: rows.length })

on.post(`${api}/Pay/GetMemberShipByMemberShipID`, ({ world }) => ({ currentPoint: getBalance(world) }))
on.post(`${api}/Member/GetPointConsumeAndRecharge`, ({ world, params }) =>
  toLegacyPage(world.get(account).recharges, params),
)
on.post(`${api}/Pay/GetConsumeRecordsModelByMemberID`, ({ world, params }) =>
  toLegacyPage(world.get(account).expenses, params),
)

const createRechargeHandler = ({ world, params }: ApiCall) => {
  const rechargePoint = Number(params.total_fee)
  return () =>
    void world.get(account).recharges.unshift({ orderName: '积分充值', rechargePoint, payDate: now() })
}
on.post(`${api}/Pay/PointTrechargeCreateOrder`, call =>
  createWeChatOrder(call.world, createRechargeHandler(call)),
)
on.post(`${api}/Pay/AliPayPointTrechargeUnifiedOrderAPP`, call =>
  createAlipayOrder(call.world, createRechargeHandler(call)),
)

// Packages

const createPackage = (
  packageType: number,
  name: string,
  uses: number,
  price: number,
  discountRate: number,
): ReportPackage => {
  const packageOriginalPrice = price * uses
  const packageDisCountPrice = (packageOriginalPrice * discountRate) / 100
  return {
    packageCode: `TC${packageType}${uses}`,
    packageType,
    packageName: `${name}${uses}次`,
    packageDisCountPrice,
    packageOriginalPrice,
    packageRetrenchPrice: packageOriginalPrice - packageDisCountPrice,
    packageUsedCount: uses,
    packageDisRate: discountRate,
  }
}
const packageTabs: ReportPackageTab[] = Object.values(services).flatMap(({ name, price, packageType }) =>
  packageType
    ? {
        packageTypeName: `${name.slice(0, 2)}套餐`,
        packageList: [
          createPackage(packageType, name, 10, price, 90),
          createPackage(packageType, name, 50, price, 80),
          createPackage(packageType, name, 100, price, 70),
        ],
      }
    : [],
)
packageTabs.sort((one, other) => one.packageList[0]!.packageType - other.packageList[0]!.packageType)

on.post(`${api}/ServicePackage/GetProductPackageListToApp`, () => packageTabs)
on.post(`${api}/ServicePackage/CreateProductPackageOrder`, ({ world, params: { param } }) => {
  const selectedPackage = packageTabs
    .flatMap(it => it.packageList)
    .find(it => it.packageCode === param.packageCode)
  if (!selectedPackage) throw new ApiError(-1, '套餐不存在')
  const { packageType, packageUsedCount: uses } = selectedPackage
  const onPaid = () => void world.get(account).bought.push({ packageType, uses })
  return param.payType === '1202'
    ? { wxPayData: createWeChatOrder(world, onPaid) }
    : { aliPayData: createAlipayOrder(world, onPaid) }
})
on.post(`${api}/Pay/GetPackageTokenByMemberId`, ({ world, params: { param } }) => ({
  residueDegreeCount: param.packageType ? getRemainingUses(world, param.packageType) : 0,
  packageSign: `sign-${param.localOrderNo}`,
}))

// Web page of the report service, with the services and the paid orders

on.get(
  'reports/orders',
  ({ world, params }) =>
    Object.entries(services).map(([payType, { name, link, price }]) => {
      const ordersOfType = world.get(orders).filter(it => it.payType === payType)
      let unpaidOrder = ordersOfType.find(it => !it.paidWith)
      if (!unpaidOrder) {
        unpaidOrder = {
          orderNo: `FW${world.nextId()}`,
          payType: payType as PayType,
          vin: params.vin || sampleVins[0],
        }
        world.get(orders).push(unpaidOrder)
      }
      const fields = new URLSearchParams({
        orderno: unpaidOrder.orderNo,
        ...(payType === 'wl'
          ? { amount: String(price) }
          : {
              servicePrice: String(price),
              servicePriceNo: '7',
              vin: unpaidOrder.vin,
              brandID: String(brands[0]!.id),
              brandImg: `/standin/static/Images/make/${brands[0]!.id}.png`,
              brandName: brands[0]!.name,
            }),
      })
      const paidOrders = ordersOfType
        .filter(it => it.paidWith)
        .map(it => `${it.orderNo} 已支付（${it.paidWith}）`)
      return { payType, name, paid: paidOrders, link: `drivlo://go?page=${link}#${fields}` }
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
