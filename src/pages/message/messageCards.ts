import type { PushMessage } from '@/common/api/types/system'
import { orDash } from '@/components/cards/format'

/** What the card of a message says. */
export interface MessageCard {
  title: string
  lines: string[]
  /** Undefined: no place for one. `frame` keeps its place also without a picture, which then fills it. */
  picture?: { url?: string; frame?: boolean }
  foot?: string
}

const approvalCodes = [715, 721]
const appliedCodes = [109, 110]

const operator = (it: PushMessage, label = '操作人') => `${label}：${orDash(it.operator)}`
const text = (it: PushMessage): MessageCard => ({ title: orDash(it.title), lines: [orDash(it.longMessage)] })

const sale = (it: PushMessage): MessageCard => ({
  ...text(it),
  lines: [...(approvalCodes.includes(Number(it.fb)) ? [it.shortMessage] : []), it.longMessage].map(line =>
    orDash(line),
  ),
  foot: operator(it),
})
const framed = (it: PushMessage): MessageCard => ({
  ...text(it),
  picture: { url: it.vehicleImgUrl, frame: true },
})

/** By the class of the messages. */
export const messageCards: Record<string, (it: PushMessage) => MessageCard> = {
  1: it => ({
    ...text(it),
    foot: operator(it, appliedCodes.includes(Number(it.fb)) ? '申请人' : '操作人'),
  }),
  2: it => ({ ...text(it), lines: [orDash(it.shortMessage), orDash(it.longMessage)], foot: operator(it) }),
  3: sale,
  4: framed,
  5: framed,
  6: sale,
  7: sale,
  8: it => ({
    title: orDash(it.title),
    lines: [orDash(it.vehicleName)],
    picture: { url: it.vehicleImgUrl },
  }),
  9: it => ({
    title: orDash(it.longMessage),
    lines: [`${orDash(it.customerName)} ${orDash(it.customerPhone)}`, it.customerMessage ?? ''],
    picture: { url: it.customerAvatarUrl },
  }),
}
