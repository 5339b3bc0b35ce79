import { getMemberShipByMemberShipID } from '@/common/api/module/sassV5'
import { requireData } from '@/common/api/request'
import type { AliPayParameters, PayChannel, PointsAccount, WxPayParameters } from '@/common/api/types/sassV5'
import { getReportPaymentParams } from '@/common/helpers/utilUrlJump'
import { host, type PayOptions } from '@/host'
import { onShow, onUnload, toast } from '@/runtime'
import { whenUserLoaded } from '@/store'
import { useSave, type EventWithoutPayload, type SaveOptions } from '../form/save'
import { useRecord } from '../record/record'

/** One use of a package, the points account, or one of the phone's payment apps. */
export type PayMethod = 'package' | 'points' | 'wxpay' | 'alipay'

export const payChannels: Record<PayMethod, PayChannel> = {
  package: '1207',
  points: '1205',
  wxpay: '1202',
  alipay: '1203',
}

/** An order that came without what its payment app needs can't be paid. */
const given = <Parameters>(data: Parameters | null | undefined) =>
  requireData({ code: '00000', data: data ?? null }).data

export function toWxPayOptions(parameters: WxPayParameters | null | undefined): PayOptions {
  const order = given(parameters)
  return {
    provider: 'wxpay',
    orderInfo: {
      appid: order.appid,
      noncestr: order.nonce_str,
      package: order.packageParms,
      partnerid: order.mch_id,
      prepayid: order.prepay_id,
      timestamp: order.timestamp,
      sign: order.sign,
    },
  }
}

export const toAliPayOptions = (parameters: AliPayParameters | null | undefined): PayOptions => ({
  provider: 'alipay',
  orderInfo: given(given(parameters).orderStr),
})

export interface PaymentOptions<Order> extends Pick<
  SaveOptions<unknown, Order>,
  'validate' | 'confirm' | 'leave'
> {
  /** What others hear once it is paid and the screen has been left. */
  eventsAfterLeaving?: readonly EventWithoutPayload[]
  /** Makes the order and gives what the payment app needs; nothing once the service has settled it by itself. */
  createOrder(order: Order): Promise<PayOptions | undefined>
  /** It is paid: says so. False keeps the screen. */
  onPaid(order: Order): unknown
}

/**
 * The way of every payment: check, order, pay, and only then say so. `run` takes the method and whatever else the user
 * may still change: the tap decides what is paid, and how.
 */
export function usePayment<Order>({
  createOrder,
  onPaid,
  eventsAfterLeaving = [],
  ...saving
}: PaymentOptions<Order>) {
  let hasLeft = false
  let isPaid = false
  onUnload(() => (hasLeft = true))
  return useSave<{ data: PayOptions | null }, Order>({
    ...saving,
    // An order without an answer is no payment.
    eventsAfterLeaving: () => (isPaid ? eventsAfterLeaving : []),
    send: async subject => ({ data: (await createOrder(subject)) ?? null }),
    async onSaved({ data }, subject) {
      // Whoever has gone back is no longer asked for money.
      if (data && hasLeft) return false
      try {
        if (data) await host.pay(data)
      } catch {
        toast('支付失败')
        return false
      }
      isPaid = true
      return onPaid(subject)
    },
  })
}

/** The points account of the user's institution. */
export function usePointsAccount() {
  const account = useRecord<PointsAccount>({
    load: () =>
      whenUserLoaded(({ merchantId }) =>
        getMemberShipByMemberShipID({ memberShipID: merchantId, ...getReportPaymentParams() }),
      ),
  })
  // A payment app that was left without its answer may have paid all the same.
  onShow(() => void (account.loaded && account.reload({ silent: true })))
  return account
}
