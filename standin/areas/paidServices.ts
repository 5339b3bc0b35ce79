import dayjs from 'dayjs'
import { ReportPackageType, type ReportPackage, type ReportPackageTab } from '@/common/api/types/sassV5'
import type { PayParam } from '@/common/helpers/webviewUrlHandle'
import { envelope, on, ApiError, type ApiCall } from '../api'
import { now } from '../records/log'
import { brands, sampleVins } from '../records/models'
import { defineRecords, type World } from '../world'
import { externalPages } from './contracts'
import { createAlipayOrder, createWeChatOrder } from './payment'

type PayType = PayParam['payType']

/**
 * The services that the user pays for, by their codes. `link` is the name of the payment page. A prepaid package of the
 * type `packageType` pays for the service, too.
 */
const services: Record<PayType, { name: string; link: string; price: number; packageType?: number }> = {
  wb: { name: '维保报告', link: 'wborderpayment', price: 25, packageType: ReportPackageType.maintenance },
  cx: {
    name: '出险报告',
    link: 'spectrumreportpayment',
    price: 30,
    packageType: ReportPackageType.insuranceClaim,
  },
  rivizo: {
    name: '事故报告',
    link: 'rivIzoOrderPayment',
    price: 20,
    packageType: ReportPackageType.accident,
  },
  wl: { name: '物流订单', link: 'wltyorderpayment', price: 580 },
}

interface ServiceOrder {
  orderNo: string
  payType: PayType
  vin: string
  /** How the user has paid. The field is missing until the order is paid. */
  paidWith?: '积分' | '套餐' | '微信' | '支付宝'
}
const serviceOrders = defineRecords((): ServiceOrder[] => [])

/** An entry in the list of spent points. */
interface Spending {
  title: string
  orderAmount: number
  localOrderNo: string
  createDate: string
  /** The type of the prepaid package, if the user has paid with a package instead of points. */
  packageType?: number
}
const formatDaysAgo = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD HH:mm')

/** The prepaid points and packages of the institution. The balance is computed from all recharges and all spending. */
const account = defineRecords(() => ({
  recharges: Array.from({ length: 12 }, (_, index) => ({
    orderName: '积分充值',
    rechargePoint: [100, 50, 200][index % 3]!,
    payDate: formatDaysAgo(index * 9 + 2),
  })),
  spending: Array.from({ length: 23 }, (_, index): Spending => {
    const { name, price } = Object.values(services)[index % 3]!
    const localOrderNo = `FW${dayjs().format('YYYY')}${String(900 - index).padStart(4, '0')}`
    return { title: name, orderAmount: price, localOrderNo, createDate: formatDaysAgo(index * 4 + 1) }
  }),
  packages: [{ packageType: ReportPackageType.insuranceClaim as number, uses: 1 }],
}))

const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0)

/** Returns the remaining points of the institution. */
function getBalance(world: World): number {
  const { recharges, spending } = world.get(account)
  return sum(recharges.map(it => it.rechargePoint)) - sum(spending.map(it => it.orderAmount))
}

/** Returns how many reports of a type the institution can still pay for with its prepaid packages. */
function getRemainingUses(world: World, packageType: unknown): number {
  const { packages, spending } = world.get(account)
  const hasType = (it: { packageType?: number }) => it.packageType === Number(packageType)
  // An entry of the spending has a `packageType` only if a package has paid for the report.
  const boughtUses = sum(packages.filter(hasType).map(({ uses }) => uses))
  return boughtUses - spending.filter(hasType).length
}

// Payment of an ordered service

/** Finds the order that the user wants to pay. Throws if it is already paid. */
function getUnpaidOrder({ world, params }: ApiCall): ServiceOrder {
  // The requests have different names for the number of the order.
  const orderNo = params.orderNo ?? params.localOrderNo
  const order = world.get(serviceOrders).find(it => it.orderNo === orderNo)
  if (!order) throw new ApiError(-1, '订单不存在')
  if (order.paidWith) throw new ApiError(-1, '订单已支付')
  return order
}

/** Pays for an order with the prepaid points of the institution. */
function payWithPoints(world: World, order: ServiceOrder): void {
  const { name, price } = services[order.payType]
  if (getBalance(world) < price) throw new ApiError(-1, '账户余额不足')
  order.paidWith = '积分'
  world.get(account).spending.unshift({
    title: name,
    orderAmount: price,
    localOrderNo: order.orderNo,
    createDate: now(),
  })
}

/** Pays for an order with one use of a prepaid package. This costs no points. */
function payWithPackage(world: World, order: ServiceOrder): void {
  const { name, packageType } = services[order.payType]
  if (getRemainingUses(world, packageType) < 1) throw new ApiError(-1, '套餐次数不足')
  order.paidWith = '套餐'
  world.get(account).spending.unshift({
    title: `${name}（套餐抵扣1次）`,
    orderAmount: 0,
    localOrderNo: order.orderNo,
    createDate: now(),
    packageType,
  })
}

/** Starts a payment by WeChat. The order is marked as paid once the user has paid. */
const createWeChatPayment = ({ world }: ApiCall, order: ServiceOrder) =>
  createWeChatOrder(world, () => {
    order.paidWith = '微信'
  })
/** Starts a payment by Alipay. The order is marked as paid once the user has paid. */
const createAlipayPayment = ({ world }: ApiCall, order: ServiceOrder) =>
  createAlipayOrder(world, () => {
    order.paidWith = '支付宝'
  })

/** The codes of two ways to pay, which the app sends as `payType`. */
const payByWeChat = '1202'
const payByPackage = '1207'

const api = 'saaswebapi/api'
for (const name of ['Union', 'AccidentReportUnion', 'RivIzoReportUnion']) {
  on.post(`${api}/Pay/Get${name}OrderStrByOrderNo`, call => {
    const order = getUnpaidOrder(call)
    const { payType } = call.params
    if (payType === payByWeChat) return createWeChatPayment(call, order)
    if (payType === payByPackage) payWithPackage(call.world, order)
    else payWithPoints(call.world, order)
  })
}
for (const name of ['Ali', 'AccidentReportAli', 'RivIzoReportAli']) {
  on.post(`${api}/Pay/Get${name}PayparmsByOrderNo`, call => createAlipayPayment(call, getUnpaidOrder(call)))
}
on.post(`${api}/Pay/AJWLPayForPoint`, call => payWithPoints(call.world, getUnpaidOrder(call)))
on.post(`${api}/Pay/AJWLPayForWxPay`, call => ({
  wxPayParms: createWeChatPayment(call, getUnpaidOrder(call)),
}))
on.post(`${api}/Pay/AJWLPayForAliPay`, call => ({
  aliPayParms: createAlipayPayment(call, getUnpaidOrder(call)),
}))

// Prepaid points

/**
 * Returns the requested page of rows. These older endpoints use other field names than the rest: `pageNo` and
 * `totalCount`.
 */
const toLegacyPage = (rows: object[], { pageNo, pageSize }: ApiCall['params']) =>
  envelope({ data: rows.slice((pageNo - 1) * pageSize, pageNo * pageSize), totalCount: rows.length })

on.post(`${api}/Pay/GetMemberShipByMemberShipID`, ({ world }) => ({ currentPoint: getBalance(world) }))
on.post(`${api}/Member/GetPointConsumeAndRecharge`, ({ world, params }) =>
  toLegacyPage(world.get(account).recharges, params),
)
on.post(`${api}/Pay/GetConsumeRecordsModelByMemberID`, ({ world, params }) =>
  toLegacyPage(world.get(account).spending, params),
)

/** Returns a function that adds the bought points to the account, once the user has paid. */
const createRechargeHandler =
  ({ world, params }: ApiCall) =>
  () => {
    // `total_fee` is the amount that the user pays. One point costs 1 元.
    const rechargePoint = Number(params.total_fee)
    world.get(account).recharges.unshift({ orderName: '积分充值', rechargePoint, payDate: now() })
  }
on.post(`${api}/Pay/PointTrechargeCreateOrder`, call =>
  createWeChatOrder(call.world, createRechargeHandler(call)),
)
on.post(`${api}/Pay/AliPayPointTrechargeUnifiedOrderAPP`, call =>
  createAlipayOrder(call.world, createRechargeHandler(call)),
)

// Prepaid packages of reports

/**
 * Creates a prepaid package that pays for `uses` reports. `price` is the price of one report. With a `discountRate` of
 * 80, the user pays 80 % of the full price.
 */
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
/** The prepaid packages that the user can buy. Each kind of report has its own tab. */
const packageTabs: ReportPackageTab[] = Object.values(services)
  .flatMap(({ name, price, packageType }) => (packageType ? { name, price, packageType } : []))
  .toSorted((a, b) => a.packageType - b.packageType)
  .map(({ name, price, packageType }) => ({
    packageTypeName: `${name.slice(0, 2)}套餐`,
    packageList: [
      createPackage(packageType, name, 10, price, 90),
      createPackage(packageType, name, 50, price, 80),
      createPackage(packageType, name, 100, price, 70),
    ],
  }))

on.post(`${api}/ServicePackage/GetProductPackageListToApp`, () => packageTabs)
on.post(`${api}/ServicePackage/CreateProductPackageOrder`, ({ world, params: { param } }) => {
  const allPackages = packageTabs.flatMap(it => it.packageList)
  const selectedPackage = allPackages.find(it => it.packageCode === param.packageCode)
  if (!selectedPackage) throw new ApiError(-1, '套餐不存在')
  const { packageType, packageUsedCount: uses } = selectedPackage
  const onPaid = () => {
    world.get(account).packages.push({ packageType, uses })
  }
  return param.payType === payByWeChat
    ? { wxPayData: createWeChatOrder(world, onPaid) }
    : { aliPayData: createAlipayOrder(world, onPaid) }
})
on.post(`${api}/Pay/GetPackageTokenByMemberId`, ({ world, params: { param } }) => ({
  residueDegreeCount: param.packageType ? getRemainingUses(world, param.packageType) : 0,
  packageSign: `sign-${param.localOrderNo}`,
}))

// Web page of the report service, with the services and the paid orders

/** Returns an order for a service that the user can pay. If all orders for the service are paid, creates a new one. */
function findOrCreateUnpaidOrder({ world, params }: ApiCall, payType: PayType): ServiceOrder {
  const unpaidOrder = world.get(serviceOrders).find(it => it.payType === payType && !it.paidWith)
  if (unpaidOrder) return unpaidOrder
  const newOrder = { orderNo: `FW${world.nextId()}`, payType, vin: params.vin || sampleVins[0] }
  world.get(serviceOrders).push(newOrder)
  return newOrder
}

/** Returns a link that opens the payment screen of the app for an order. */
function createPaymentLink({ orderNo, payType, vin }: ServiceOrder): string {
  const { link, price } = services[payType]
  const { id: brandId, name: brandName } = brands[0]!
  const reportFields = {
    servicePrice: String(price),
    servicePriceNo: '7',
    vin,
    brandID: String(brandId),
    brandImg: `/standin/static/Images/make/${brandId}.png`,
    brandName,
  }
  // The only other service is the transport of a car.
  const isReport = payType !== 'wl'
  const fields = new URLSearchParams({
    orderno: orderNo,
    ...(isReport ? reportFields : { amount: String(price) }),
  })
  return `drivlo://go?page=${link}#${fields}`
}

on.get(
  'reports/orders',
  call =>
    (Object.keys(services) as PayType[]).map(payType => {
      const paidOrders = call.world.get(serviceOrders).filter(it => it.payType === payType && it.paidWith)
      return {
        payType,
        name: services[payType].name,
        paid: paidOrders.map(it => `${it.orderNo} 已支付（${it.paidWith}）`),
        link: createPaymentLink(findOrCreateUnpaidOrder(call, payType)),
      }
    }),
  { open: true },
)

externalPages['common/4sstoremaintenance/index.html'] = `<!doctype html>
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
    const selectedServices = data.filter(it => it.payType === type)
    list.replaceChildren(...links, ...selectedServices.map(({ name, paid }) => name + '查询记录：' + paid.join('，')))
  }
  const gotowbqueryrecord = () => show('wb')
  const gotoqueryrecord = () => show('cx')
  const gotoRivIzoQueryList = () => show('rivizo')
  show()
</script>`
