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

/** Returns the parameters for a payment app. If the server hasn't sent any, shows an error and throws. */
const requireParameters = <Parameters>(parameters: Parameters | null | undefined) =>
  requireData({ code: '00000', data: parameters ?? null }).data

/** Converts the payment parameters of the server to the options with which the WeChat app opens. */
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

/** Converts the payment parameters of the server to the options with which the Alipay app opens. */
export function toAliPayOptions(parameters: AliPayParameters | null | undefined): PayOptions {
  const { orderStr } = requireParameters(parameters)
  return { provider: 'alipay', orderInfo: requireParameters(orderStr) }
}

export interface PaymentOptions<Order> extends Pick<
  SaveOptions<unknown, Order>,
  'validate' | 'confirm' | 'leave'
> {
  /** Refresh events that are emitted when the order is paid and the screen is closed. */
  eventsAfterLeaving?: readonly EventWithoutPayload[]
  /**
   * Creates the order. Returns the options for the payment app. Returns nothing if the order is already paid, for example
   * with points.
   */
  createOrder(order: Order): Promise<PayOptions | undefined>
  /** Called when the order is paid, for example to open the paid report. If it returns false, the screen stays open. */
  onPaid(order: Order): unknown
}

/**
 * Runs a payment: validate, create the order, open the payment app, and call `onPaid` when the payment has
 * succeeded.
 *
 * `run` takes the payment method and all other input of the user. So the user pays exactly for what the screen
 * showed when they tapped the button, even if the input changes afterwards.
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
    // A payment saves no data that a second edit could undo. After the user has gone back, the payment app doesn't open.
    blocksLeaving: false,
    // `useSave` also emits these events after a lost response, but in this case the order isn't paid.
    eventsAfterLeaving: () => (isPaid ? eventsAfterLeaving : []),
    send: async order => ({ data: (await createOrder(order)) ?? null }),
    /** Opens the payment app for the created order. Without `payOptions`, the order is already paid. */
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
