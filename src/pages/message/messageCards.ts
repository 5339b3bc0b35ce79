import type { PushMessage } from '@/common/api/types/system'
import { orDash } from '@/components/cards/format'

/** The content of the card that shows a message. */
export interface MessageCard {
  title: string
  lines: string[]
  /** The image beside the text. If the message has no image, `frame: true` shows an empty frame in its place. */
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

/** The codes (`fb`) of messages about a purchase lead or sales lead that ends without a deal. */
const endedLeadCodes = [715, 721]
/** The codes (`fb`) of messages whose `operator` is an applicant (申请人). */
const applicantCodes = [109, 110]

/** Returns the name of the staff member who has caused the message, for example "操作人：张三". */
const formatOperator = (message: PushMessage, label = '操作人') => `${label}：${orDash(message.operator)}`

/** Creates a card for a message about a car. The footer names the operator (操作人) or the applicant (申请人). */
function createCarCard(message: PushMessage): MessageCard {
  const messageCode = Number(message.fb)
  const isFromApplicant = applicantCodes.includes(messageCode)
  return {
    title: orDash(message.title),
    lines: [orDash(message.longMessage)],
    footer: formatOperator(message, isFromApplicant ? '申请人' : '操作人'),
  }
}

const createPurchaseCard = (message: PushMessage): MessageCard => ({
  title: orDash(message.title),
  lines: [orDash(message.shortMessage), orDash(message.longMessage)],
  footer: formatOperator(message),
})

/**
 * Creates a card for a message about a sale, an approval or a payment. If the message is about a lead that ends without a
 * deal, the card also shows the short text.
 */
function createTransactionCard(message: PushMessage): MessageCard {
  const messageCode = Number(message.fb)
  const isAboutEndedLead = endedLeadCodes.includes(messageCode)
  const texts = isAboutEndedLead ? [message.shortMessage, message.longMessage] : [message.longMessage]
  return {
    title: orDash(message.title),
    lines: texts.map(text => orDash(text)),
    footer: formatOperator(message),
  }
}

/** Creates a card for a message about an auction, or about the paperwork after an auction. */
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

/** Creates a card for the message that a customer has looked at something that the user has shared. */
const createVisitCard = (message: PushMessage): MessageCard => ({
  title: orDash(message.longMessage),
  lines: [`${orDash(message.customerName)} ${orDash(message.customerPhone)}`, message.customerMessage ?? ''],
  image: { url: message.customerAvatarUrl },
})

/** For each class of messages, the function that creates their cards. */
export const cardCreators: Record<string, (message: PushMessage) => MessageCard> = {
  [MessageClassCode.cars]: createCarCard,
  [MessageClassCode.purchases]: createPurchaseCard,
  [MessageClassCode.sales]: createTransactionCard,
  [MessageClassCode.auctions]: createAuctionCard,
  [MessageClassCode.paperwork]: createAuctionCard,
  [MessageClassCode.approvals]: createTransactionCard,
  [MessageClassCode.finance]: createTransactionCard,
  [MessageClassCode.system]: createSystemCard,
  [MessageClassCode.customerVisits]: createVisitCard,
}
