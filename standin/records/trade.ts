import dayjs from 'dayjs'
import type { ClueForm, SaleClueForm } from '@/common/api/types/clueManage'
import type { LogRow } from '@/common/api/types/common'
import type { Customer } from '@/common/api/types/customerManage'
import type { StoredFile } from '@/common/api/types/fileManage'
import type { Payment, PurchaseOrderForm, SaleOrderForm } from '@/common/api/types/orderManage'
import type { Inquiry, TicketForm, TicketQuotation, Valuation } from '@/common/api/types/ticketManage'
import type { Call } from '../api'
import { kind, type World } from '../world'
import { cars, newCar, type Car } from './cars'
import { logEntry, nicknameOf, now, today } from './log'
import { modelChoice, series, years } from './models'
import { staff, stores } from './organisation'

/**
 * What people buy and sell, from the first call to the sold car. A step that closes one record makes the next:
 *
 *     purchase lead → work order → purchase order → car → sales order ← sales lead
 *
 * Each keeps the form as it was last saved, and what has become of it. The latest entries of its lists stand first.
 */
export interface Followed<Form> {
  id: number
  /** The number that users read. */
  sn: string
  form: Form
  /** 1 open, 2 in review, 3 succeeded, 4 given up. */
  status: 1 | 2 | 3 | 4
  createTime: string
  creator: string
  followUps: FollowUp[]
  defeats: Defeat[]
  logs: LogRow[]
}

export interface FollowUp {
  id: number
  /** 1 goes on, 2 is given up, 3 has succeeded. */
  status: number
  followerId: number
  followupType?: unknown
  isToShop?: unknown
  intentionLevel?: unknown
  actualFollowupTime: string
  nextFollowupTime?: string
  storeId?: unknown
  content: string
  picUrls: { id?: unknown; url: string }[]
  createTime: string
}

/** A request to give a record up. */
export interface Defeat {
  id: number
  /** 1 pending, 2 granted, 3 refused. */
  status: 1 | 2 | 3
  reason: string
  comment: string
  applyUser: string
  applyTime: string
}

export type PurchaseLead = Followed<ClueForm>
export type SaleLead = Followed<SaleClueForm>

/** A valuation work order; prices in 元. */
export interface Ticket extends Followed<TicketForm> {
  purchaseLeadId?: number
  /** The areas of the car that were inspected, "1" to "7", and what was found. */
  inspected: string[]
  valuationPrice?: number
  quotationPrice?: number
  isConsignment: 0 | 1
  purchaseOrderId?: number
  /** A valuation was asked for, and not yet given or refused. */
  isValuationAsked?: boolean
  /** 1 asked for, 2 given. */
  valuations?: (Valuation & { type: number })[]
  quotations?: TicketQuotation[]
  inquiries?: Inquiry[]
}

interface Order<Form> {
  id: number
  code: string
  form: Form
  createTime: string
  creator: string
  /** Money that has changed hands, and what was applied for. */
  payments: Payment[]
  applications: { id: number; amount: number; typeId: string; createTime: string; isApplied: boolean }[]
  /** 0 not applied for, 1 in approval, 2 granted, 3 refused. */
  approval: 0 | 1 | 2 | 3
  /** All of the money has come, whatever the payments say. */
  isPaid?: boolean
  vouchers?: StoredFile[]
  /** Who handed the applications in. */
  applied?: { applyUserName: string; applyTime: string }
  isCancelled?: boolean
  isReturned?: boolean
  logs: LogRow[]
}

export interface PurchaseOrder extends Order<PurchaseOrderForm> {
  ticketId?: number
  /** The car, once it is in stock. */
  carId?: number
}

export interface SaleOrder extends Order<SaleOrderForm> {
  saleLeadId?: number
}

// People

const names =
  '王建国 李秀英 张伟 刘洋 陈静 杨帆 赵磊 黄丽 周涛 吴敏 徐明 孙悦 林志远 何雪 郭强 马晓燕 罗丹 梁勇'.split(
    ' ',
  )

/** Ids 1 to 18; the first twelve have sold a car. */
export const customers = kind((world): Customer[] =>
  names.map((name, at) => {
    const seller = world.of(cars).find(car => car.form.customerInfo.id === at + 1)?.form.customerInfo
    return {
      typeCode: 1,
      phone: `1390571${2000 + at * 137}`,
      sex: 1 + (at % 2),
      ...seller,
      ...registered(world, at),
      id: at + 1,
      name,
      isImportance: at % 5 === 0 ? 1 : 0,
      tagList: [],
      interestList: [],
    }
  }),
)

/** Who brought a customer, where from and when. */
function registered(world: World, at: number) {
  const { id: storeId, name: storeName } = world.of(stores)[at % 12]!
  const { nickname } = keeperOf(world, storeId)
  return {
    storeId,
    storeName,
    sourceCode: String(1001 + (at % 6)),
    provider: nickname,
    gradeCode: String(1 + (at % 3)),
    createUser: nickname,
    createTime: dayjs()
      .subtract(at * 4, 'day')
      .format('YYYY-MM-DD 10:20'),
    birthday: dayjs()
      .subtract(28 + at, 'year')
      .add(at * 9, 'day')
      .format('YYYY-MM-DD'),
  }
}

/** The customer with a form's phone number, with what the form says laid over; a new one for a new number. */
export function keepCustomer(world: World, info: Partial<Customer>): Customer {
  const known = world.of(customers).find(it => it.phone === info.phone)
  const said = Object.fromEntries(Object.entries(info).filter(([, value]) => (value ?? '') !== ''))
  if (known) return Object.assign(known, said, { id: known.id })
  const customer: Customer = {
    ...{ typeCode: 1, tagList: [], interestList: [], createTime: now() },
    ...said,
    id: world.nextId(),
  }
  world.of(customers).unshift(customer)
  return customer
}

// The records of the first start

/** The staff who follow something up in a store. */
const keeperOf = (world: World, storeId: number) => world.of(staff).find(it => it.storeId === storeId)!

/** What the records of the first start have in common: the further down, the older. */
function started<Form>(
  world: World,
  at: number,
  sn: string,
  status: 1 | 2 | 3 | 4,
  form: Form,
): Followed<Form> {
  const store = world.of(stores)[(at * 5) % 12]!
  const keeper = keeperOf(world, store.id)
  const time = (daysAgo: number) =>
    dayjs()
      .subtract(daysAgo, 'day')
      .hour(9 + (at % 8))
      .format('YYYY-MM-DD HH:mm')
  const isFollowed = at % 4 > 0
  const next = dayjs()
    .add((at % 7) - 2, 'day')
    .format('YYYY-MM-DD')
  return {
    id: at + 1,
    sn: `${sn}${dayjs().format('YYMM')}${String(101 + at)}`,
    form,
    status,
    createTime: time(at + 2),
    creator: keeper.nickname,
    followUps: isFollowed
      ? [
          {
            id: at + 1,
            status: status === 3 ? 3 : 1,
            followerId: keeper.id,
            followupType: '2',
            isToShop: at % 2,
            intentionLevel: 'HABC'[at % 4],
            actualFollowupTime: time(1).slice(0, 10),
            nextFollowupTime: status === 1 ? next : '',
            storeId: store.id,
            content: '已电话联系，约好周末到店详谈。',
            picUrls: [],
            createTime: time(1),
          },
        ]
      : [],
    defeats: [],
    logs: [{ content: '新增', operatorUser: keeper.nickname, operatorTime: time(at + 2) }],
  }
}

/** Where a record lies and who follows it up, as all forms name it. */
function place(world: World, at: number) {
  const store = world.of(stores)[(at * 5) % 12]!
  const { id: followerId, nickname: followerName } = keeperOf(world, store.id)
  const { id: storeId, name: storeName, regionId } = store
  return {
    storeId,
    storeName,
    regionId,
    followerId,
    followerName,
    follower: followerName,
    provider: followerName,
  }
}

const statusOf = (at: number) => ([1, 1, 1, 3, 1, 2, 1, 4] as const)[at % 8]!

export const purchaseLeads = kind((world): PurchaseLead[] =>
  Array.from({ length: 24 }, (_, at) =>
    started(world, at, 'CX', statusOf(at), {
      ...place(world, at),
      ...modelChoice(series[(at * 3) % 20]!, years[2 + (at % 5)]!),
      id: at + 1,
      source: String(1001 + (at % 6)),
      commission: at % 3 ? 500 : 0,
      customerInfo: { ...world.of(customers)[at % 18]! },
      intentionLevel: 'HABC'[at % 4],
      carType: 1,
      mileage: 30000 + at * 1700,
      expectedPrice: 80000 + at * 5000,
      remark: '',
    }),
  ),
)

export const saleLeads = kind((world): SaleLead[] =>
  Array.from({ length: 24 }, (_, at) => {
    const attentionCarIdList = [world.of(cars)[(at * 7) % 60]!.id]
    return started(world, at, 'SX', statusOf(at), {
      ...place(world, at),
      id: at + 1,
      source: String(1001 + (at % 6)),
      customerInfo: { ...world.of(customers)[(at * 5) % 18]! },
      intentionLevel: 'HABC'[at % 4],
      budgetBegin: 100000,
      budgetEnd: 200000 + at * 5000,
      paymentMethod: 2,
      carType: 1,
      attentionCarIdList,
      attentionCarList: [],
      focusPointList: ['1', '2'],
      carBodyColorList: ['999'],
      mileageList: ['999'],
      gearboxList: ['999'],
      emissionStandardList: ['999'],
    })
  }),
)

/** A car as the forms of work orders and purchase orders describe it: that of a stock car, under another number. */
function offeredCar(world: World, at: number) {
  const { form } = world.of(cars)[at]!
  const { brandId, brandName, seriesId, seriesName, year, modelId, modelName, ...car } = form
  const { plate, plateProvinceId, plateProvinceName, plateCityId, plateCityName, registrationDate } = car
  return {
    ...{ brandId, brandName, seriesId, seriesName, year, modelId, modelName },
    ...{ plate, plateProvinceId, plateProvinceName, plateCityId, plateCityName, registrationDate },
    vin: `${form.vin.slice(0, 11)}${String(300000 + at * 137)}`,
    drivenDistance: Number(form.drivenDistance) + 900,
    exteriorColorId: form.exteriorColorId,
    emissionStd: form.emissionStd,
    natureOfuse: form.natureOfuse,
  }
}

export const tickets = kind((world): Ticket[] =>
  Array.from({ length: 22 }, (_, at) => {
    const status = statusOf(at)
    const { form } = world.of(cars)[at]!
    const price = Math.round(Number(form.purchasePrice) / 1000) * 1000
    const followed = started<TicketForm>(world, at, 'PG', status, {
      ...place(world, at),
      ...offeredCar(world, at),
      id: at + 1,
      carImgList: form.carImgList,
      licenseImgList: form.licenseImgList,
      otherImgList: [],
      imageDeleteIds: [],
      customerInfo: { ...world.of(customers)[(at * 7) % 18]! },
      customerPhone: world.of(customers)[(at * 7) % 18]!.phone,
      mentalPrice: price + 6000,
      sourceStoreId: place(world, at).storeId,
      sourceStoreName: place(world, at).storeName,
      sourceCode: '1001',
      isEverRented: 0,
      productionDate: dayjs(form.registrationDate).subtract(70, 'day').format('YYYY-MM-DD'),
      njValidityPeriod: form.njValidityPeriod,
      jqxValidityPeriod: form.jqxValidityPeriod,
      purchaseTaxStatus: form.purchaseTax,
      certificateStatus: form.certificateStatus,
      valuationTime: today(),
      certificateChangeRecordList: ['1401'],
      remark: '',
    })
    const isValued = at % 3 > 0 || status === 3
    const isQuoted = at % 3 > 1 || status === 3
    const { creator: createUser, createTime } = followed
    return {
      ...followed,
      inspected: isValued ? [...'1234567'] : [],
      valuationPrice: isValued ? price : undefined,
      valuations: isValued
        ? [{ type: 2, remark: `<b>采购定价：${price}元</b><br>车况良好`, createUser, createTime }]
        : [],
      quotationPrice: isQuoted ? price + 2000 : undefined,
      quotations: isQuoted
        ? [
            {
              quotationPrice: (price + 2000) / 10000,
              validityPeriod: dayjs().add(7, 'day').format('YYYY-MM-DD'),
              highlightConfigList: ['全景天窗', '真皮座椅'],
              ...{ remark: '手续齐全可当天付款', createUser, createTime },
            },
          ]
        : [],
      isConsignment: 0,
    }
  }),
)

const started0 = { payments: [], applications: [], approval: 0 as const }

/** The whole price, paid at once. */
const paidOff = (type: '1' | '4', amount: unknown, createUser: string, createTime: string): Payment[] => [
  {
    ...{ id: Number(type), paymentTypeId: type, paymentTypeName: '全款', amount: Number(amount) },
    ...{ paymentWayId: '3', paymentWayName: '银行转账', bankCardNumber: '', bankName: '' },
    ...{ paymentTime: createTime.slice(0, 10), isComplete: 1, createUser, createTime },
  },
]

export const purchaseOrders = kind((world): PurchaseOrder[] =>
  world
    .of(cars)
    .slice(0, 20)
    .map((car, at) => ({
      ...started0,
      applications: [],
      id: at + 1,
      code: `CG${dayjs().format('YYMM')}${101 + at}`,
      carId: at % 3 ? car.id : undefined,
      approval: at % 3 ? 2 : 0,
      payments: at % 3 > 1 ? paidOff('1', car.form.purchasePrice, car.createUser, car.createTime) : [],
      createTime: car.createTime,
      creator: car.createUser,
      form: {
        ...place(world, at),
        ...(at % 3 ? { ...car.form } : offeredCar(world, at)),
        id: at + 1,
        storeId: car.form.storeId,
        purchaseDate: car.form.purchaseDate,
        purchasePrice: car.form.purchasePrice,
        purchaseType: car.form.purchaseType,
        purchaseTypeSecond: car.form.purchaseTypeSecond,
        customerInfo: { ...car.form.customerInfo },
        materialImgList: [],
        imageDeleteIds: [],
      },
      logs: [{ content: '新增采购订单', operatorUser: car.createUser, operatorTime: car.createTime }],
    })),
)

export const saleOrders = kind((world): SaleOrder[] =>
  world
    .of(cars)
    .filter(car => car.saleStatus > 1)
    .map((car, at) => ({
      ...started0,
      applications: [],
      id: at + 1,
      code: `XS${dayjs().format('YYMM')}${101 + at}`,
      approval: car.saleStatus === 2 ? 2 : 0,
      payments: car.stockStatus === 2 ? paidOff('4', car.soldFor, car.createUser, car.createTime) : [],
      createTime: car.createTime,
      creator: car.createUser,
      form: {
        ...place(world, at),
        id: at + 1,
        vehicleId: car.id,
        storeId: car.form.storeId,
        saleType: '16',
        saleTypeSecond: '1601',
        transferType: '0',
        paymentType: '2',
        sellingDate: (car.sellingDate ?? car.createTime).slice(0, 10),
        sellingPrice: car.soldFor ?? car.pricings.find(it => it.status === 1)?.suggestedSellingPrice ?? 0,
        customerInfo: { ...world.of(customers)[(at * 5 + 3) % 18]! },
        incomeCostItemList: [],
        materialImgList: [],
        imageDeleteIds: [],
      },
      logs: [{ content: '新增销售订单', operatorUser: car.createUser, operatorTime: car.createTime }],
    })),
)

// From one record to the next

/** A new record of this kind, opened by the user who calls. */
export function opened<Form extends { id?: unknown }>(call: Call, sn: string, form: Form): Followed<Form> {
  const id = call.world.nextId()
  return {
    id,
    sn: `${sn}${dayjs().format('YYMM')}${id}`,
    form: { ...form, id },
    status: 1,
    createTime: now(),
    creator: nicknameOf(call),
    followUps: [],
    defeats: [],
    logs: [logEntry(call, '新增')],
  }
}

function openedOrder<Form extends { id?: unknown }>(call: Call, code: string, form: Form): Order<Form> {
  const id = call.world.nextId()
  return {
    ...started0,
    payments: [],
    applications: [],
    id,
    code: `${code}${dayjs().format('YYMM')}${id}`,
    form: { ...form, id },
    createTime: now(),
    creator: nicknameOf(call),
    logs: [logEntry(call, '新增订单')],
  }
}

/** The offer is genuine: its car is to be valued. */
export function ticketFromLead(call: Call, lead: PurchaseLead, appraiserId?: unknown): Ticket {
  const appraiser = call.world.of(staff).find(it => it.id === Number(appraiserId))
  const { customerInfo, plateNumber, licensingDate, mileage, expectedPrice, source, ...form } = lead.form
  const ticket: Ticket = {
    ...opened<TicketForm>(call, 'PG', {
      ...form,
      vin: '',
      plate: plateNumber ?? '',
      registrationDate: licensingDate ?? '',
      drivenDistance: mileage ?? '',
      mentalPrice: expectedPrice ?? '',
      sourceStoreId: form.storeId ?? undefined,
      sourceStoreName: form.storeName,
      sourceCode: source,
      customerInfo,
      customerPhone: customerInfo.phone,
      followerId: appraiser?.id ?? form.followerId,
      followerName: appraiser?.nickname ?? form.follower,
      carImgList: [],
      licenseImgList: [],
      otherImgList: [],
      imageDeleteIds: [],
    }),
    purchaseLeadId: lead.id,
    inspected: [],
    isConsignment: 0,
  }
  call.world.of(tickets).unshift(ticket)
  lead.status = 3
  return ticket
}

export function addPurchaseOrder(call: Call, form: PurchaseOrderForm): PurchaseOrder {
  const order = openedOrder(call, 'CG', form)
  keepCustomer(call.world, form.customerInfo)
  call.world.of(purchaseOrders).unshift(order)
  return order
}

/** The seller agrees: the work order ends in a purchase order. Names change on the way. */
export function orderFromTicket(call: Call, ticket: Ticket, deal: Call['params']): PurchaseOrder {
  const order = addPurchaseOrder(call, {
    ...ticket.form,
    carImgList: undefined,
    licenseImgList: undefined,
    otherImgList: undefined,
    purchaseDate: today(),
    purchasePrice: deal.purchasePrice ?? ticket.quotationPrice,
    purchaseType: deal.purchaseType,
    purchaseTypeSecond: deal.purchaseTypeSecond,
    isOffsetPrice: deal.isOffsetPayment,
    replaceBrandId: deal.brandId,
    replaceBrandName: deal.brandName,
    replaceSeriesId: deal.seriesId,
    replaceSeriesName: deal.seriesName,
    replaceModelId: deal.modelId,
    replaceModelName: deal.modelName,
    replaceSubsidy: deal.replacementSubsidy,
    materialImgList: [],
    imageDeleteIds: [],
  })
  order.ticketId = ticket.id
  ticket.purchaseOrderId = order.id
  ticket.status = 3
  return order
}

/** The car is bought: it is on its way into stock. */
export function carFromOrder(call: Call, order: PurchaseOrder): Car {
  const ticket = call.world.of(tickets).find(it => it.id === order.ticketId)
  const { form } = order
  const car = newCar(
    call.world.nextId(),
    {
      ...form,
      id: undefined,
      vin: String(form.vin ?? ''),
      plate: String(form.plate ?? ''),
      storeId: form.storeId as number,
      carImgList: ticket?.form.carImgList ?? [],
      licenseImgList: ticket?.form.licenseImgList ?? [],
      otherImgList: [],
      imageDeleteIds: [],
      video: { id: 0, vehicleId: 0, videoId: '', coverUrl: '', videoUrl: '' },
      configs: { configItemList: [] },
      moreInfo: {},
      customerInfo: form.customerInfo,
    },
    nicknameOf(call),
  )
  car.stockStatus = 0
  car.enterStockDate = undefined
  call.world.of(cars).unshift(car)
  order.carId = car.id
  return car
}

/** A car is sold, or promised: it leaves those on sale. */
export function addSaleOrder(call: Call, form: SaleOrderForm, saleLeadId?: number): SaleOrder {
  const order: SaleOrder = { ...openedOrder(call, 'XS', form), saleLeadId }
  keepCustomer(call.world, form.customerInfo)
  call.world.of(saleOrders).unshift(order)
  const car = call.world.of(cars).find(it => it.id === Number(form.vehicleId))
  if (car) car.saleStatus = 3
  return order
}

/** The customer buys: the sales lead ends in an order, whose price is still to come. */
export function orderFromLead(call: Call, lead: SaleLead, deal: Call['params']): SaleOrder {
  lead.status = 3
  const { customerInfo, storeId, storeName } = lead.form
  return addSaleOrder(
    call,
    {
      ...deal,
      id: undefined,
      storeId,
      storeName,
      vehicleId: deal.vehicleId as number,
      sellingDate: today(),
      sellingPrice: deal.salePrice,
      customerInfo: { ...customerInfo },
      incomeCostItemList: [],
      materialImgList: [],
      imageDeleteIds: [],
    },
    lead.id,
  )
}
