import type { PayOptions } from '@/host'
import { on } from '../api'
import { kind } from '../world'

/** What was paid through WeChat or Alipay: an order is paid when the order text it gave out is among them. */
export const payments = kind(() => [] as PayOptions[])

/** The payment dialog of a browser tells of each success. */
on.post('standin/paid', ({ world, params }) => void world.of(payments).push(params as PayOptions), {
  open: true,
})
