import type { AliPayParameters, WxPayParameters } from '@/common/api/types/sassV5'
import type { PayOptions } from '@/host'
import { on } from '../api'
import { defineRecords, type World } from '../world'

/** The payments that the user has not finished yet, by payment id. The function is called when the user has paid. */
const pendingPayments = defineRecords(() => new Map<string, () => void>())

/** Stores the function to call when the user has paid. Returns the id of the payment. */
function addPendingPayment(world: World, onPaid: () => void): string {
  const paymentId = `pay-${world.nextId()}`
  world.get(pendingPayments).set(paymentId, onPaid)
  return paymentId
}

/** Starts a payment by WeChat. `onPaid` is called when the user has paid. */
export const createWeChatOrder = (world: World, onPaid: () => void): WxPayParameters => ({
  appid: 'wx0000000000000000',
  mch_id: '1900000001',
  nonce_str: 'standin',
  packageParms: 'Sign=WXPay',
  prepay_id: addPendingPayment(world, onPaid),
  sign: 'standin',
  timestamp: String(Math.floor(Date.now() / 1000)),
})
/** Starts a payment by Alipay. `onPaid` is called when the user has paid. */
export const createAlipayOrder = (world: World, onPaid: () => void): AliPayParameters => ({
  orderStr: addPendingPayment(world, onPaid),
})

/** The browser has no payment app. Its payment dialog sends this request when the user has paid. */
on.post(
  'standin/paid',
  ({ world, params }) => {
    const payment = params as PayOptions
    const paymentId = payment.provider === 'wxpay' ? payment.orderInfo.prepayid : payment.orderInfo
    const onPaid = world.get(pendingPayments).get(paymentId)
    onPaid?.()
    world.get(pendingPayments).delete(paymentId)
  },
  { open: true },
)
