import type { PushMessage } from '@/common/api/types/system'
import { orDash } from '@/components/cards/format'

/** The content of the card that shows a message. */
export interface MessageCard {
  title: string
  lines: string[]
  /** With `frame`, an empty frame is shown if the message has no image. Otherwise the text then uses the full width. */
  image?: { url?: string; frame?: boolean }
  footer?: string
}

/** The codes (`fb`) of messages about the defeat of a purchase lead or a sales lead. */
const leadDefeatCodes = [715, 721]
/** The codes (`fb`) of messages whose `operator` has applied for something. */
const applicationCodes = [109, 110]

const formatOperator = (message: PushMessage, label = '操作人') => `${label}：${orDash(message.operator)}`
const createTextCard = (message: PushMessage): MessageCard => ({
  title: orDash(message.title),
  lines: [orDash(message.longMessage)],
})

/** A card for sales, approvals and finance. Only messages about lead defeats also show their short text. */
const createBusinessCard = (message: PushMessage): MessageCard => ({
  ...createTextCard(message),
  lines: [
    ...(leadDefeatCodes.includes(Number(message.fb)) ? [message.shortMessage] : []),
    message.longMessage,
  ].map(line => orDash(line)),
  footer: formatOperator(message),
})
/** A card for auctions and paperwork. */
const createAuctionCard = (message: PushMessage): MessageCard => ({
  ...createTextCard(message),
  image: { url: message.vehicleImgUrl, frame: true },
})

/** Creates the card of a message, by the class of the message (`pushMessageClass`). */
export const messageCards: Record<string, (message: PushMessage) => MessageCard> = {
  1: message => ({
    ...createTextCard(message),
    footer: formatOperator(message, applicationCodes.includes(Number(message.fb)) ? '申请人' : '操作人'),
  }),
  2: message => ({
    ...createTextCard(message),
    lines: [orDash(message.shortMessage), orDash(message.longMessage)],
    footer: formatOperator(message),
  }),
  3: createBusinessCard,
  4: createAuctionCard,
  5: createAuctionCard,
  6: createBusinessCard,
  7: createBusinessCard,
  8: message => ({
    title: orDash(message.title),
    lines: [orDash(message.vehicleName)],
    image: { url: message.vehicleImgUrl },
  }),
  9: message => ({
    title: orDash(message.longMessage),
    lines: [
      `${orDash(message.customerName)} ${orDash(message.customerPhone)}`,
      message.customerMessage ?? '',
    ],
    image: { url: message.customerAvatarUrl },
  }),
}
