import { getMemberShipByMemberShipID } from '@/common/api/module/sassV5'
import { requireData } from '@/common/api/request'
import type { AliPayParameters, PayChannel, PointsAccount, WxPayParameters } from '@/common/api/types/sassV5'
import { getReportPaymentParams } from '@/common/helpers/utilUrlJump'
import { host, type PayOptions } from '@/host'
import { onShow, onUnload, toast } from '@/runtime'
import { whenUserLoaded } from '@/store'
import { useSave, type EventWithoutPayload, type SaveOptions } from '../form/save'
import { useRecord } from '../record/record'

/** How the user pays: with a prepaid report package, with points, or in one of two payment apps. */
export type PayMethod = 'package' | 'points' | 'wxpay' | 'alipay'

/** The codes of the payment methods in requests. */
export const payChannels: Record<PayMethod, PayChannel> = {
  package: '1207',
  points: '1205',
  wxpay: '1202',
  alipay: '1203',
}

/** Returns the parameters for a payment app. If the server has sent none, shows an error and throws. */
const requireParameters = <Parameters>(parameters: Parameters | null | undefined) =>
  requireData({ code: '00000', data: parameters ?? null }).data

export function toWxPayOptions(parameters: WxPayParameters | null | undefined): PayOptions {
  const order = requireParameters(parameters)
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
  orderInfo: requireParameters(requireParameters(parameters).orderStr),
})

export interface PaymentOptions<Order> extends Pick<
  SaveOptions<unknown, Order>,
  'validate' | 'confirm' | 'leave'
> {
  /** Refresh events that are emitted once the order is paid and the user has left the screen. */
  eventsAfterLeaving?: readonly EventWithoutPayload[]
  /**
   * Creates the order. Returns the options for the payment app, or nothing if the order is paid already, as with
   * points.
   */
  createOrder(order: Order): Promise<PayOptions | undefined>
  /** Called when the order is paid, to show that to the user. If it returns false, the screen stays open. */
  onPaid(order: Order): unknown
}

/**
 * Runs a payment: validate, create the order, open the payment app, and call `onPaid` after it has succeeded. `run`
 * takes the payment method and everything else that the user can change, so that exactly what was shown at the tap is
 * paid.
 */
export function usePayment<Order>({
  createOrder,
  onPaid,
  eventsAfterLeaving = [],
  ...saveOptions
}: PaymentOptions<Order>) {
  let hasLeft = false
  let isPaid = false
  onUnload(() => (hasLeft = true))
  return useSave<{ data: PayOptions | null }, Order>({
    ...saveOptions,
    // After a lost response `useSave` also emits these events, but an order without a response isn't paid.
    eventsAfterLeaving: () => (isPaid ? eventsAfterLeaving : []),
    send: async order => ({ data: (await createOrder(order)) ?? null }),
    async onSaved({ data: payOptions }, order) {
      // Don't open the payment app after the user has left the screen.
      if (payOptions && hasLeft) return false
      try {
        if (payOptions) await host.pay(payOptions)
      } catch {
        toast('支付失败')
        return false
      }
      isPaid = true
      return onPaid(order)
    },
  })
}

/** Loads the points account of the user's institution. */
export function usePointsAccount() {
  const account = useRecord<PointsAccount>({
    load: () =>
      whenUserLoaded(({ merchantId }) =>
        getMemberShipByMemberShipID({ memberShipID: merchantId, ...getReportPaymentParams() }),
      ),
  })
  // Reload when the user returns from a payment app: the order may be paid even if the app has reported no result.
  onShow(() => {
    if (account.loaded) void account.reload({ silent: true })
  })
  return account
}
