import dayjs from 'dayjs'
import { defineRecords, type World } from '../world'
import { cars } from './cars'
import { toCarRow } from './carViews'
import { customers } from './customers'
import { purchaseLeads, saleLeads } from './leads'

/** The classes of the messages that the stand-in sends. The field `pushMessageClass` contains the class. */
export const MessageClass = {
  cars: 1,
  purchases: 2,
  sales: 3,
  auctions: 4,
  approvals: 6,
  system: 8,
  opportunities: 9,
} as const

/**
 * The codes of the messages that the stand-in sends. The app reads the code from the field `fb` and opens the screen
 * that belongs to it. Messages about approvals have other codes.
 */
export const MessageCode = {
  carInStock: 100,
  pricingRequest: 109,
  purchaseLead: 200,
  valuationRequest: 209,
  saleLead: 300,
  auctionEnded: 400,
  certification: 801,
  opportunity: 900,
} as const

interface MessageContent {
  /** One of the codes in `MessageClass`. */
  pushMessageClass: number
  /** Code of the screen that the message opens. The screen shows the record with the id `pid`. */
  fb: number
  pid?: number | string | null
  title?: string
  shortMessage?: string
  longMessage?: string
  operator?: string
  vehicleImgUrl?: string
  vehicleName?: string
  customerName?: string
  customerPhone?: string
  customerMessage?: string
}

/** Creates a message. It is unread if it was sent in the last three days. */
const createMessage = (world: World, daysAgo: number, content: MessageContent) => ({
  ...content,
  id: world.nextId(),
  isRead: daysAgo < 4 ? 0 : 1,
  time: dayjs().subtract(daysAgo, 'day').format('YYYY-MM-DD HH:mm'),
})

/** All messages, the latest first. */
export const messages = defineRecords(world => {
  const [firstCar] = world.get(cars)
  const { name: firstCarName, firstImage } = toCarRow(world, firstCar!)
  const carMessages = createCarMessages(world)
  const purchaseLeadMessages = createPurchaseLeadMessages(world)
  const saleLeadMessages = createSaleLeadMessages(world)
  const opportunityMessages = createOpportunityMessages(world)
  return [
    ...carMessages,
    ...purchaseLeadMessages,
    ...saleLeadMessages,
    createMessage(world, 5, {
      pushMessageClass: MessageClass.auctions,
      fb: MessageCode.auctionEnded,
      pid: 1,
      title: '竞拍已结束',
      longMessage: `${firstCarName} 竞拍已结束，请确认结果。`,
      vehicleImgUrl: firstImage,
    }),
    createMessage(world, 2, {
      pushMessageClass: MessageClass.system,
      fb: MessageCode.certification,
      pid: 1,
      title: '机构认证',
      vehicleName: '您的机构认证已通过审核',
    }),
    ...opportunityMessages,
  ]
})

/** Creates messages about new cars in stock. Every fifth message is about the approval of a price. */
const createCarMessages = (world: World) =>
  world
    .get(cars)
    .slice(0, 14)
    .map((car, index) => {
      const isAboutPrice = index % 5 === 4
      return createMessage(world, index, {
        pushMessageClass: MessageClass.cars,
        fb: isAboutPrice ? MessageCode.pricingRequest : MessageCode.carInStock,
        pid: car.id,
        longMessage: `${toCarRow(world, car).name} 已入库，请及时定价。`,
        operator: car.createUser,
        title: isAboutPrice ? '价格审批' : '车辆入库',
      })
    })

/** Creates messages that remind users to follow up a purchase lead. */
const createPurchaseLeadMessages = (world: World) =>
  world
    .get(purchaseLeads)
    .slice(0, 6)
    .map(({ id, creator, form }, index) =>
      createMessage(world, Math.floor(index / 2) + 2, {
        pushMessageClass: MessageClass.purchases,
        fb: MessageCode.purchaseLead,
        pid: id,
        title: '采购线索待跟进',
        shortMessage: `客户：${form.customerInfo.name}`,
        longMessage: `${form.brandName ?? ''}${form.seriesName ?? ''} 请及时跟进。`,
        operator: creator,
      }),
    )

/** Creates messages that a sales lead has been assigned to the user. */
const createSaleLeadMessages = (world: World) =>
  world
    .get(saleLeads)
    .slice(0, 4)
    .map(({ id, creator, form }, index) =>
      createMessage(world, index + 3, {
        pushMessageClass: MessageClass.sales,
        fb: MessageCode.saleLead,
        pid: id,
        title: '销售线索已派发',
        longMessage: `客户 ${form.customerInfo.name} 的销售线索已派发给您。`,
        operator: creator,
      }),
    )

/** Creates messages about customers who have looked at a shared car. */
const createOpportunityMessages = (world: World) =>
  world
    .get(customers)
    .slice(0, 3)
    .map(({ id, name, phone }, index) =>
      createMessage(world, index + 4, {
        pushMessageClass: MessageClass.opportunities,
        fb: MessageCode.opportunity,
        pid: id,
        longMessage: '有客户浏览了您分享的车辆',
        customerName: name,
        customerPhone: phone,
        customerMessage: `浏览 ${toCarRow(world, world.get(cars)[index]!).name}`,
      }),
    )

/** Sends a message to all users. */
export const sendMessage = (world: World, content: MessageContent) =>
  void world.get(messages).unshift(createMessage(world, 0, content))
