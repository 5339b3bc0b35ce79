import dayjs from 'dayjs'
import { defineRecords, type World } from '../world'
import { cars } from './cars'
import { toCarRow } from './carViews'
import { customers } from './customers'
import { purchaseLeads, saleLeads } from './leads'

interface MessageContent {
  /** The category of the message, beginning at 1. */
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
      pushMessageClass: 4,
      fb: 400,
      pid: 1,
      title: '竞拍已结束',
      longMessage: `${firstCarName} 竞拍已结束，请确认结果。`,
      vehicleImgUrl: firstImage,
    }),
    createMessage(world, 2, {
      pushMessageClass: 8,
      fb: 801,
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
        pushMessageClass: 1,
        fb: isAboutPrice ? 109 : 100,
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
        pushMessageClass: 2,
        fb: 200,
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
        pushMessageClass: 3,
        fb: 300,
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
        pushMessageClass: 9,
        fb: 900,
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
