import { toAliPayOptions, payChannels, toWxPayOptions, type PayMethod } from '@/blocks/payment/payment'
import {
  AJWLPayForAliPay,
  AJWLPayForPoint,
  AJWLPayForWxPay,
  CXPayForALiPay,
  CXPayForPointWXPay,
  GetPackageTokenByMemberId,
  getAccidentReportAliPayparmsByOrderNo,
  getAccidentReportUnionOrderStrByOrderNo,
  getAliPayparmsByOrderNo,
  getUnionOrderStrByOrderNo,
} from '@/common/api/module/sassV5'
import { isErrorResponse, type ResponseEnvelope } from '@/common/api/request'
import type {
  AliPayParameters,
  AliPayReport,
  ReportPayment,
  WxPayParameters,
} from '@/common/api/types/sassV5'
import { getAllStoreIds, getReportPaymentParams } from '@/common/helpers/utilUrlJump'
import type { PayParam } from '@/common/helpers/webviewUrlHandle'
import type { PayOptions } from '@/host'
import { useStore, useUserInfoStore } from '@/store'

export type ServiceOrder = PayParam & { orderno: string }

interface Kind {
  packageType: number | ''
  /** Whether one use of a package pays for it. */
  takesPackage?: boolean
  /** The call by which its web page shows what was asked for. */
  script?: string
  unit: string
}

export const orderKinds: Record<PayParam['payType'], Kind> = {
  wb: { packageType: 1, script: 'gotowbqueryrecord()', unit: '积分' },
  cx: { packageType: 3, script: 'gotoqueryrecord()', unit: '积分', takesPackage: true },
  rivizo: { packageType: 2, script: 'gotoRivIzoQueryList()', unit: '积分', takesPackage: true },
  wl: { packageType: '', unit: '元' },
}

interface Payment {
  method: PayMethod
  answer: Promise<unknown>
}
const payments = new Map<string, Payment[]>()

/** An order's payments that were neither refused nor left to a payment app: it may be paid, even if opened anew. */
export function paymentsOf({ orderno }: ServiceOrder): Payment[] {
  const sent = payments.get(orderno) ?? []
  payments.set(orderno, sent)
  return sent
}

/** What is left of the package that pays for an order: of its own store, or of all that the user sees. */
export function getPackageUse({ payType, storeId, orderno }: ServiceOrder) {
  const { groupId, merchantId } = useUserInfoStore().userInfo
  const stores = storeId ? { regionId: [], subId: [storeId] } : getAllStoreIds()
  const { packageType } = orderKinds[payType]
  return GetPackageTokenByMemberId({
    param: { groupId, ...stores, memberId: merchantId, packageType, buyType: null, localOrderNo: orderno },
  })
}

/** How each kind of report is paid: through Alipay, or by the other methods. */
interface Report {
  pay(payment: ReportPayment, priceNo: string): Promise<ResponseEnvelope<WxPayParameters>>
  aliPay(payment: AliPayReport, priceNo: string): Promise<ResponseEnvelope<AliPayParameters>>
}
const reports: Record<Exclude<PayParam['payType'], 'wl'>, Report> = {
  wb: {
    pay: payment => getUnionOrderStrByOrderNo({ ...payment, queryType: 0 }),
    aliPay: payment => getAliPayparmsByOrderNo({ ...payment, queryType: 0 }),
  },
  cx: {
    pay: (payment, servicePriceNO) => getAccidentReportUnionOrderStrByOrderNo({ ...payment, servicePriceNO }),
    aliPay: (payment, servicePriceNO) =>
      getAccidentReportAliPayparmsByOrderNo({ ...payment, servicePriceNO }),
  },
  rivizo: {
    pay: payment => CXPayForPointWXPay({ ...payment, servicePriceNO: '' }),
    aliPay: payment => CXPayForALiPay({ ...payment, servicePriceNO: '' }),
  },
}

/** Points and packages pay with the request itself: then there is nothing left to do. */
export async function payOrder(
  order: ServiceOrder,
  method: PayMethod,
  packageSign: string,
): Promise<PayOptions | undefined> {
  const sent = paymentsOf(order)
  const answer = send(order, method, packageSign)
  const payment = { method, answer }
  sent.push(payment)
  const isUnpaid = await answer.then(Boolean, isErrorResponse)
  if (isUnpaid) sent.splice(sent.indexOf(payment), 1)
  return answer
}

async function send(
  order: ServiceOrder,
  method: PayMethod,
  packageSign: string,
): Promise<PayOptions | undefined> {
  const { orderno: localOrderNo, payType, servicePriceNo } = order
  if (payType === 'wl') return payTransport(localOrderNo, method)
  const priceNo = servicePriceNo ?? ''
  if (method === 'alipay') {
    return toAliPayOptions((await reports[payType].aliPay({ localOrderNo, cardTicketNo: '' }, priceNo)).data)
  }
  const { wxPayAppID, appConfigInfo } = useStore()
  const payment: ReportPayment = {
    appid: wxPayAppID,
    orderNo: localOrderNo,
    memberShipID: useUserInfoStore().userInfo.merchantId,
    orderSorce: appConfigInfo.groupId,
    payType: payChannels[method],
    cardTicketNo: '',
    packageSign,
    ...getReportPaymentParams(),
  }
  const { data } = await reports[payType].pay(payment, priceNo)
  if (method === 'wxpay') return toWxPayOptions(data)
}

async function payTransport(localOrderNo: string, method: PayMethod): Promise<PayOptions | undefined> {
  if (method === 'wxpay') {
    const { data } = await AJWLPayForWxPay({ localOrderNo, appid: useStore().wxPayAppID })
    return toWxPayOptions(data?.wxPayParms)
  }
  if (method === 'alipay')
    return toAliPayOptions((await AJWLPayForAliPay({ localOrderNo })).data?.aliPayParms)
  await AJWLPayForPoint({ localOrderNo })
}
