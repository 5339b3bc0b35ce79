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
import { isErrorResponse, sessionEndedError, type ResponseEnvelope } from '@/common/api/request'
import {
  ReportPackageType,
  type AliPayParameters,
  type AliPayReport,
  type ReportPayment,
  type WxPayParameters,
} from '@/common/api/types/sassV5'
import { getAllStoreIds, getReportPaymentParams } from '@/common/helpers/utilUrlJump'
import type { PayParam } from '@/common/helpers/webviewUrlHandle'
import type { PayOptions } from '@/host'
import { useStore, useUserInfoStore } from '@/store'

export type ServiceOrder = PayParam & { orderno: string }

interface OrderKind {
  /** The `ReportPackageType` of the prepaid packages for this kind of report, or "" if there are none. */
  packageType: number | ''
  /** Whether the user can pay with one report of a prepaid package. */
  acceptsPackage?: boolean
  /** JavaScript that shows the paid report on the web page on which the user has ordered it. */
  showReportScript?: string
  /** The unit of the price: 积分 (points) or 元 (yuan). */
  unit: string
}

/** What the user can order on web pages: three kinds of vehicle-history reports, and the transport of a car ("wl"). */
export const orderKinds: Record<PayParam['payType'], OrderKind> = {
  wb: { packageType: ReportPackageType.maintenance, showReportScript: 'gotowbqueryrecord()', unit: '积分' },
  cx: {
    packageType: ReportPackageType.insuranceClaim,
    showReportScript: 'gotoqueryrecord()',
    unit: '积分',
    acceptsPackage: true,
  },
  rivizo: {
    packageType: ReportPackageType.accident,
    showReportScript: 'gotoRivIzoQueryList()',
    unit: '积分',
    acceptsPackage: true,
  },
  wl: { packageType: '', unit: '元' },
}

/** The payments that may have paid an order, by order number. The promise of a successful payment is fulfilled. */
const possiblePayments = new Map<string, Set<Promise<unknown>>>()

/**
 * Returns the payments that may have paid an order. They are kept until the app restarts, because the user may open the order
 * again.
 */
export function getPossiblePayments({ orderno }: ServiceOrder): Set<Promise<unknown>> {
  const payments = possiblePayments.get(orderno) ?? new Set()
  possiblePayments.set(orderno, payments)
  return payments
}

/**
 * Remembers that an order is paid. The server may learn of a payment by WeChat or Alipay only minutes later. Until then, it
 * doesn't list the order as paid, and the user could pay it again.
 */
export function rememberPaidOrder(order: ServiceOrder): void {
  getPossiblePayments(order).add(Promise.resolve())
}

/**
 * Loads how many prepaid reports can be used to pay an order. If the order belongs to a store, these are the reports of this
 * store. Otherwise they are the reports of all stores that the user can see.
 */
export function getPrepaidReports({ payType, storeId, orderno }: ServiceOrder) {
  const { groupId, merchantId } = useUserInfoStore().userInfo
  // In this request, `subId` means the ids of stores.
  const stores = storeId ? { regionId: [], subId: [storeId] } : getAllStoreIds()
  const { packageType } = orderKinds[payType]
  return GetPackageTokenByMemberId({
    param: { groupId, ...stores, memberId: merchantId, packageType, buyType: null, localOrderNo: orderno },
  })
}

/** The requests that pay a report: one for Alipay, and one for all other methods. */
interface ReportRequests {
  pay(payment: ReportPayment, priceNo: string): Promise<ResponseEnvelope<WxPayParameters>>
  payWithAliPay(payment: AliPayReport, priceNo: string): Promise<ResponseEnvelope<AliPayParameters>>
}
const reportRequests: Record<Exclude<PayParam['payType'], 'wl'>, ReportRequests> = {
  wb: {
    pay: payment => getUnionOrderStrByOrderNo({ ...payment, queryType: 0 }),
    payWithAliPay: payment => getAliPayparmsByOrderNo({ ...payment, queryType: 0 }),
  },
  cx: {
    pay: (payment, servicePriceNO) => getAccidentReportUnionOrderStrByOrderNo({ ...payment, servicePriceNO }),
    payWithAliPay: (payment, servicePriceNO) =>
      getAccidentReportAliPayparmsByOrderNo({ ...payment, servicePriceNO }),
  },
  rivizo: {
    pay: payment => CXPayForPointWXPay({ ...payment, servicePriceNO: '' }),
    payWithAliPay: payment => CXPayForALiPay({ ...payment, servicePriceNO: '' }),
  },
}

/**
 * Sends the request to pay an order. Returns the options for the payment app. Returns nothing for points and prepaid packages,
 * because they need no payment app: this request pays the order.
 */
export async function payOrder(
  order: ServiceOrder,
  method: PayMethod,
  packageSign: string,
): Promise<PayOptions | undefined> {
  const request = requestPayment(order, method, packageSign)
  const needsPaymentApp = method === 'wxpay' || method === 'alipay'
  if (needsPaymentApp) return request
  // If the response to this request is lost, the order may be paid.
  const payments = getPossiblePayments(order)
  payments.add(request)
  try {
    return await request
  } catch (error) {
    // If the server has rejected the request, the order is still unpaid. If the session has ended, this isn't known.
    if (isErrorResponse(error) && error !== sessionEndedError) payments.delete(request)
    throw error
  }
}

/** Sends the request to pay an order with the selected method. Returns the options for the payment app, if one is needed. */
async function requestPayment(
  order: ServiceOrder,
  method: PayMethod,
  packageSign: string,
): Promise<PayOptions | undefined> {
  const { orderno: localOrderNo, payType, servicePriceNo } = order
  const isTransport = payType === 'wl'
  if (isTransport) return payTransport(localOrderNo, method)
  const requests = reportRequests[payType]
  const priceNo = servicePriceNo ?? ''
  if (method === 'alipay') {
    const response = await requests.payWithAliPay({ localOrderNo, cardTicketNo: '' }, priceNo)
    return toAliPayOptions(response.data)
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
  const { data } = await requests.pay(payment, priceNo)
  if (method === 'wxpay') return toWxPayOptions(data)
}

/** Sends the request to pay the transport of a car. Returns the options for the payment app, if one is needed. */
async function payTransport(localOrderNo: string, method: PayMethod): Promise<PayOptions | undefined> {
  if (method === 'wxpay') {
    const { data } = await AJWLPayForWxPay({ localOrderNo, appid: useStore().wxPayAppID })
    return toWxPayOptions(data?.wxPayParms)
  }
  if (method === 'alipay') {
    const { data } = await AJWLPayForAliPay({ localOrderNo })
    return toAliPayOptions(data?.aliPayParms)
  }
  await AJWLPayForPoint({ localOrderNo })
}
