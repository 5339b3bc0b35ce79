import type { AliPayParameters, WxPayParameters } from '@/common/api/types/sassV5'
import type { PayOptions } from '@/host'
import { on } from '../api'
import { defineRecords, type World } from '../world'

/** What becomes of an order once it is paid through WeChat or Alipay, by the text that it was given out with. */
const unpaid = defineRecords(() => new Map<string, () => void>())

function give(world: World, paid: () => void): string {
  const text = `pay-${world.nextId()}`
  world.get(unpaid).set(text, paid)
  return text
}

export const wxOrder = (world: World, paid: () => void): WxPayParameters => ({
  appid: 'wx0000000000000000',
  mch_id: '1900000001',
  nonce_str: 'standin',
  packageParms: 'Sign=WXPay',
  prepay_id: give(world, paid),
  sign: 'standin',
  timestamp: String(Math.floor(Date.now() / 1000)),
})
export const aliOrder = (world: World, paid: () => void): AliPayParameters => ({
  orderStr: give(world, paid),
})

/** The payment dialog of a browser tells of each success. */
on.post(
  'standin/paid',
  ({ world, params }) => {
    const payment = params as PayOptions
    const text = payment.provider === 'wxpay' ? payment.orderInfo.prepayid : payment.orderInfo
    world.get(unpaid).get(text)?.()
    world.get(unpaid).delete(text)
  },
  { open: true },
)
