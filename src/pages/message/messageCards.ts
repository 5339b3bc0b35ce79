import type { PushMessage } from '@/common/api/types/system'
import { orDash } from '@/components/cards/format'

/** The content of the card that shows a message. */
export interface MessageCard {
  title: string
  lines: string[]
  /**
   * The image beside the text. If the message has no image, `frame` shows an empty frame instead. Otherwise the text uses
   * the full width.
   */
  image?: { url?: string; frame?: boolean }
  footer?: string
}

/** The classes of messages (`pushMessageClass`). */
export const MessageClassCode = {
  cars: 1,
  purchases: 2,
  sales: 3,
  auctions: 4,
  paperwork: 5,
  approvals: 6,
  finance: 7,
  system: 8,
  customerVisits: 9,
} as const

/** The codes (`fb`) of messages about the defeat of a purchase lead or a sales lead. */
const leadDefeatCodes = [715, 721]
/** The codes (`fb`) of messages whose `operator` has applied for something. */
const applicationCodes = [109, 110]

const formatOperator = (message: PushMessage, label = '操作人') => `${label}：${orDash(message.operator)}`

function createCarCard(message: PushMessage): MessageCard {
  const isApplication = applicationCodes.includes(Number(message.fb))
  return {
    title: orDash(message.title),
    lines: [orDash(message.longMessage)],
    footer: formatOperator(message, isApplication ? '申请人' : '操作人'),
  }
}

const createPurchaseCard = (message: PushMessage): MessageCard => ({
  title: orDash(message.title),
  lines: [orDash(message.shortMessage), orDash(message.longMessage)],
  footer: formatOperator(message),
})

/** Creates a card for a sale, an approval or a payment. Only messages about lead defeats also show their short text. */
function createBusinessCard(message: PushMessage): MessageCard {
  const isAboutDefeat = leadDefeatCodes.includes(Number(message.fb))
  const texts = isAboutDefeat ? [message.shortMessage, message.longMessage] : [message.longMessage]
  return {
    title: orDash(message.title),
    lines: texts.map(text => orDash(text)),
    footer: formatOperator(message),
  }
}

/** Creates a card for an auction, or for the paperwork after it. */
const createAuctionCard = (message: PushMessage): MessageCard => ({
  title: orDash(message.title),
  lines: [orDash(message.longMessage)],
  image: { url: message.vehicleImgUrl, frame: true },
})

const createSystemCard = (message: PushMessage): MessageCard => ({
  title: orDash(message.title),
  lines: [orDash(message.vehicleName)],
  image: { url: message.vehicleImgUrl },
})

/** Creates a card for a customer who has looked at something that the user has shared. */
const createVisitCard = (message: PushMessage): MessageCard => ({
  title: orDash(message.longMessage),
  lines: [`${orDash(message.customerName)} ${orDash(message.customerPhone)}`, message.customerMessage ?? ''],
  image: { url: message.customerAvatarUrl },
})

/** The functions that create the card of a message, by the class of the message. */
export const messageCards: Record<string, (message: PushMessage) => MessageCard> = {
  [MessageClassCode.cars]: createCarCard,
  [MessageClassCode.purchases]: createPurchaseCard,
  [MessageClassCode.sales]: createBusinessCard,
  [MessageClassCode.auctions]: createAuctionCard,
  [MessageClassCode.paperwork]: createAuctionCard,
  [MessageClassCode.approvals]: createBusinessCard,
  [MessageClassCode.finance]: createBusinessCard,
  [MessageClassCode.system]: createSystemCard,
  [MessageClassCode.customerVisits]: createVisitCard,
}
