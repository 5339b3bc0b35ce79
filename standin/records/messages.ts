import dayjs from 'dayjs'
import { defineRecords, type World } from '../world'
import { cars } from './cars'
import { toCarRow } from './carViews'
import { customers } from './customers'
import { purchaseLeads, saleLeads } from './leads'

interface News {
  /** From 1, as in `classes`. */
  pushMessageClass: number
  /** Names the screen that shows the record `pid`. */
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

const message = (world: World, daysAgo: number, news: News) => ({
  ...news,
  id: world.nextId(),
  isRead: daysAgo < 4 ? 0 : 1,
  time: dayjs().subtract(daysAgo, 'day').format('YYYY-MM-DD HH:mm'),
})

/** The latest first. */
export const messages = defineRecords(world => {
  const aboutCars = world.get(cars).slice(0, 14)
  const carNews = aboutCars.map((car, at) => {
    const longMessage = `${toCarRow(world, car).name} 已入库，请及时定价。`
    const { id: pid, createUser: operator } = car
    const news = { pushMessageClass: 1, fb: at % 5 === 4 ? 109 : 100, pid, longMessage, operator }
    return message(world, at, { ...news, title: at % 5 === 4 ? '价格审批' : '车辆入库' })
  })
  const purchases = world
    .get(purchaseLeads)
    .slice(0, 6)
    .map(({ id: pid, creator: operator, form }, at) =>
      message(world, Math.floor(at / 2) + 2, {
        pushMessageClass: 2,
        fb: 200,
        pid,
        title: '采购线索待跟进',
        shortMessage: `客户：${form.customerInfo.name}`,
        longMessage: `${form.brandName ?? ''}${form.seriesName ?? ''} 请及时跟进。`,
        operator,
      }),
    )
  const sales = world
    .get(saleLeads)
    .slice(0, 4)
    .map(({ id: pid, creator: operator, form }, at) =>
      message(world, at + 3, {
        pushMessageClass: 3,
        fb: 300,
        pid,
        title: '销售线索已派发',
        longMessage: `客户 ${form.customerInfo.name} 的销售线索已派发给您。`,
        operator,
      }),
    )
  const visits = world
    .get(customers)
    .slice(0, 3)
    .map(({ id: pid, name, phone }, at) =>
      message(world, at + 4, {
        pushMessageClass: 9,
        fb: 900,
        pid,
        longMessage: '有客户浏览了您分享的车辆',
        customerName: name,
        customerPhone: phone,
        customerMessage: `浏览 ${toCarRow(world, aboutCars[at]!).name}`,
      }),
    )
  const [first] = aboutCars
  return [
    ...carNews,
    ...purchases,
    ...sales,
    message(world, 5, {
      pushMessageClass: 4,
      fb: 400,
      pid: 1,
      title: '竞拍已结束',
      longMessage: `${toCarRow(world, first!).name} 竞拍已结束，请确认结果。`,
      vehicleImgUrl: toCarRow(world, first!).firstImage,
    }),
    message(world, 2, {
      pushMessageClass: 8,
      fb: 801,
      pid: 1,
      title: '机构认证',
      vehicleName: '您的机构认证已通过审核',
    }),
    ...visits,
  ]
})

/** Tells the users of what has just happened. */
export const sendMessage = (world: World, news: News) =>
  void world.get(messages).unshift(message(world, 0, news))
