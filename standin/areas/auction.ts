import dayjs from 'dayjs'
import type { AuctionForm, AuctionOperation } from '@/common/api/types/auctionManage'
import type { LogRow } from '@/common/api/types/common'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { applyQuery } from '../listQuery'
import { cars, type Car } from '../records/cars'
import { getCarWithPerm, getCar, toCarRow } from '../records/carViews'
import { addListType, createFilterField } from '../records/listViews'
import { createLogEntry, getNickname, now } from '../records/log'
import { filterPerms, stores } from '../records/institution'
import { defineRecords, type World } from '../world'

declare module '../records/cars' {
  interface Car {
    /** Dealers are bidding for it, or one has won. */
    isInAuction?: boolean
  }
}

const service = 'erp-manage-auction/GavelryAuction'
const states = { 0: '待竞拍', 1: '竞拍中', 2: '流拍', 4: '成交', 7: '中标' }
type State = keyof typeof states

/** One time that a car was sent; amounts are in 元. */
interface SendOut {
  id: number
  sendTime: string
  sender: string
  state: State
  reservePrice?: number
  startingPrice: number
  /** Sold at a fixed price if nobody bids enough. */
  isBuyOut: boolean
  endTime?: string
  dealTime?: string
}
/** A car in the auction. Its id is the car's; the latest send-out stands first. */
interface Entry {
  sendOuts: SendOut[]
  logs: LogRow[]
}

const entries = defineRecords(() => new Map<number, Entry>())
const commission = 800
/** By so much each dealer bids more than the one before. */
const raise = 1000
const dealers = '诚信车行 鼎盛二手车 远航名车 恒通汽贸'.split(' ')

const priceOf = (car: Car) => car.pricings.find(it => it.status === 1)

/** Cars that were priced for dealers wait to be sent; those sold so far went to one of them. */
function entryOf(world: World, car: Car): Entry | undefined {
  const kept = world.get(entries).get(car.id)
  if (kept) return kept
  if (car.saleStatus !== 2) return toCarRow(world, car).auctionTime ? { sendOuts: [], logs: [] } : undefined
  const price = priceOf(car)
  const day = dayjs(car.sellingDate)
  const time = (hour: number) => day.hour(hour).minute(0).format('YYYY-MM-DD HH:mm')
  return {
    sendOuts: [
      {
        id: car.id,
        sendTime: time(10),
        sender: car.createUser,
        state: 4,
        reservePrice: price?.reservePrice,
        startingPrice: Number(car.soldFor) - raise * (dealers.length - 1),
        isBuyOut: false,
        endTime: time(21),
        dealTime: time(22),
      },
    ],
    logs: [{ content: '成交', operatorUser: car.createUser, operatorTime: time(22) }],
  }
}

function entryFor({ world }: ApiCall, id: unknown) {
  const car = world.get(cars).find(it => it.id === Number(id))
  const entry = car && entryOf(world, car)
  if (!entry) throw new ApiError('A0400', '竞拍车辆不存在')
  return { car, entry }
}

const bidsOf = ({ startingPrice, sendTime }: SendOut) =>
  dealers
    .map((dealerName, at) => {
      const bidPrice = startingPrice + at * raise
      const dealerMobile = `1380013800${at}`
      const bidTime = dayjs(sendTime).add(at, 'minute').format('YYYY-MM-DD HH:mm')
      return {
        ...{ dealerName, dealerMobile, bidTime, bidPrice, commission },
        isAnPai: at % 2,
        handPrice: bidPrice + commission,
      }
    })
    .toReversed()

/** What a buyer shows at the gate. */
const deliveryCode = (car: Car) => String(88_000_000 + car.id)
const stateOf = ({ sendOuts: [latest] }: Entry): State => latest?.state ?? 0
const isWon = (state: State) => state === 4 || state === 7

const perms: Partial<Record<State, string>> = {
  1: 'auction:win_the_bidding auction:failure_of_bid',
  4: 'auction:accreditation_audit auction:pick_up_assignment_edit auction:query_accreditation',
  7: 'auction:make_a_bargain auction:failure_of_bid',
}
/** Who works with the auction may do all of it. */
const permsFor = ({ world, userId }: ApiCall, codes = '') =>
  filterPerms(world, userId, ['auction:manage']).length ? codes.split(' ').filter(Boolean) : []

// The cars in the auction

function row(world: World, car: Car, entry: Entry) {
  const { name, firstImage, plate, vin, registrationDate, drivenDistance, ...at } = toCarRow(world, car)
  const [latest] = entry.sendOuts
  const state = stateOf(entry)
  const startingPrice = latest?.startingPrice ?? priceOf(car)?.startingPrice
  return {
    ...{ id: car.id, firstImage, plate, vin, registrationDate, drivenDistance },
    ...{ storeId: at.storeId, storeName: at.storeName, regionId: at.regionId },
    vehicleName: name,
    vehicleCode: `HY${10000 + car.id}`,
    auctionStatus: state,
    auctionStatusName: states[state],
    startingPrice: startingPrice && startingPrice / 10000,
    sendTime: latest?.sendTime,
    sendUserName: latest?.sender,
  }
}

export const auctionRows = (world: World) =>
  world.get(cars).flatMap(car => {
    const entry = entryOf(world, car)
    return entry ? [row(world, car, entry)] : []
  })

addListType('auction_manage', {
  module: 'auction',
  typeName: '竞拍车辆',
  rows: auctionRows,
  filters: [
    createFilterField(
      'auctionStatus',
      '竞拍状态',
      'select',
      Object.entries(states).map(([value, label]) => ({ value, label })),
    ),
    createFilterField('regionStore', '大区门店', 'region_store_select'),
    createFilterField('vin', 'VIN码', 'input'),
  ],
  columns: {},
  sorts: { sendTime: '发拍时间', startingPrice: '起拍价' },
  views: {
    竞拍中: { auctionStatus: '1' },
    中标: { auctionStatus: '7' },
    成交: { auctionStatus: '4' },
    流拍: { auctionStatus: '2' },
    待竞拍: { auctionStatus: '0' },
    全部: {},
  },
  firstId: 600,
})
on.post(`${service}/app/getPage`, call => applyQuery(auctionRows(call.world), call))

on.get(`${service}/getAppDetails/{id}`, call => {
  const { car, entry } = entryFor(call, call.params.id)
  const [latest] = entry.sendOuts
  const state = stateOf(entry)
  const price = car.soldFor ?? (latest && bidsOf(latest)[0]!.bidPrice)
  const site = `http://${call.headers.host ?? 'localhost'}/standin/picture/poster`
  const web = (name: string) => `${site}/${encodeURIComponent(name)}.png`
  return {
    ...row(call.world, car, entry),
    vehicleId: car.id,
    startingPrice: latest?.startingPrice ?? priceOf(car)?.startingPrice,
    reservePrice: latest?.reservePrice ?? priceOf(car)?.reservePrice,
    auctionMaxPrice: latest && bidsOf(latest)[0]!.bidPrice,
    endTime: latest?.endTime,
    auctionDealTime: latest?.dealTime,
    isAuctionFailToBuyOut: latest?.isBuyOut,
    isReservePriceModifiable: true,
    perms: permsFor(call, perms[state]),
    ...(isWon(state) && {
      auctionCurPrice: price,
      auctionCommission: commission,
      combinedPrice: price && price + commission,
      customerName: dealers.at(-1),
      customerPhone: '13800138003',
      customerWxNumber: 'hengtong138',
    }),
    ...(state === 4 && {
      paymentStatus: 1,
      bankReceiptUrl: web('银行回执'),
      accreditationStatusName: '办证中',
      accreditationDetailsUrl: web('办证进度'),
      accreditationAuditUrl: web('过户资料'),
      pickUpAssignmentEditUrl: web('交车单'),
    }),
  }
})

on.get(`${service}/getRecord/{vehicleId}`, call => {
  const entry = entryOf(call.world, getCar(call, call.params.vehicleId))
  return (entry?.sendOuts ?? []).map(({ id, sendTime, sender, state, reservePrice }) => ({
    ...{ id, sendTime, reservePrice, sendUserName: sender },
    auctionStatus: state,
    auctionStatusName: states[state],
    isHavePriceRecord: true,
    perms: permsFor(call, 'auction:query_price_record'),
  }))
})
on.get(`${service}/getPriceRecord/{id}`, ({ world, params }) => {
  const all = world.get(cars).flatMap(car => entryOf(world, car)?.sendOuts ?? [])
  const sendOut = all.find(it => it.id === Number(params.id))
  return sendOut ? bidsOf(sendOut) : []
})
on.get('erp-manage-auction/gavelryAuctionOperateLog/pageList', ({ world, params }) => {
  const car = world.get(cars).find(it => it.id === Number(params.vehicleId))
  return getPage((car && entryOf(world, car)?.logs) ?? [], params)
})

// Sending a car

on.get(`${service}/getGavelryAuctionInfo/{vehicleId}`, call => {
  const { form, id } = getCar(call, call.params.vehicleId)
  const store = call.world.get(stores).find(it => it.id === Number(form.storeId))!
  const { busType, chairColor, ownersType, keyCount, isHaveTools, isChangeStopwatch } = form.moreInfo
  const { brandId, brandName, seriesId, seriesName, year, modelId, modelName, vin, plate } = form
  return {
    ...{ vehicleId: id, brandId, brandName, seriesId, seriesName, year, modelId, modelName, vin, plate },
    ...{ busType, chairColor, ownersType, keyCount, isHaveTools, isChangeStopwatch },
    plateProvinceId: form.plateProvinceId,
    plateProvinceName: form.plateProvinceName,
    plateCityId: form.plateCityId,
    plateCityName: form.plateCityName,
    isRestrictedCity: form.isRestrictedCity,
    registrationDate: form.registrationDate,
    natureOfuse: form.natureOfuse,
    isUsedToRent: form.isUsedToRent,
    drivenDistance: form.drivenDistance,
    exteriorColorId: form.exteriorColorId,
    emissionStd: form.emissionStd,
    njValidityPeriod: form.njValidityPeriod,
    jqxValidityPeriod: form.jqxValidityPeriod,
    syxValidityPeriod: form.syxValidityPeriod ?? form.jqxValidityPeriod,
    purchaseTax: form.purchaseTax,
    certificateStatus: form.certificateStatus,
    certificateChangeRecordList: form.certificateChangeRecordList,
    violationDeduction: 0,
    violationFine: 0,
    productionDate: dayjs(form.registrationDate).subtract(3, 'month').format('YYYY-MM-DD'),
    isHaveUseIllustrate: 1,
    isMaintenanceStrategy: 1,
    carImgList: form.carImgList,
    licenseImgList: form.licenseImgList,
    otherImgList: form.otherImgList,
    video: form.video,
    provinceId: store.provinceCode,
    provinceName: store.provinceName,
    cityId: store.cityCode,
    cityName: store.cityName,
    areaId: store.areaCode,
    areaName: store.areaName,
    detailAddress: store.detailAddress,
    certificateDescription: null,
    isSessionRequired: true,
    isShowAuctionMode: true,
    auctionMode: null,
    isAuctionFailToBuyOutShow: true,
    isFeeShow: true,
    isFeeEdit: true,
    transferFee: 300,
    transferFileFee: 500,
    isDepositShow: true,
    isDepositEdit: false,
    transferDeposit: 2000,
  }
})
on.get(`${service}/getGavelrySessionList/{vehicleId}`, () =>
  ['今日晚场', '明日晚场'].map((auctionSessionName, at) => {
    const day = dayjs().add(at, 'day').format('YYYY-MM-DD')
    return {
      ...{ auctionSessionID: at + 1, auctionSessionName },
      startTime: `${day} 20:00:00`,
      endTime: `${day} 21:00:00`,
    }
  }),
)
on.get('erp-manage-basic/basicvehicletype/getBasicVehicleType', () =>
  '轿车 SUV MPV 跑车 皮卡 面包车'.split(' ').map((name, at) => ({ code: String(at + 1), name })),
)

on.post(`${service}/sendGavelryAuction`, call => {
  const form = call.params as AuctionForm
  const car = getCarWithPerm(call, form.vehicleId, 'vehicle:send_auction')
  if (car.isInAuction) throw new ApiError('A0400', '车辆正在拍卖中')
  const { startingPrice = 0, reservePrice } = priceOf(car)!
  const isBuyOut = !!Number(form.isAuctionFailToBuyOut)
  if (isBuyOut && !Number(reservePrice))
    throw new ApiError('A0412', '车辆未设置保留价，流拍后无法自动转一口价，是否继续发拍？')
  const { sendOuts = [], logs = [] } = entryOf(call.world, car) ?? {}
  const sendOut = {
    id: call.world.nextId(),
    ...{ sendTime: now(), sender: getNickname(call), state: 1 as const },
    ...{ startingPrice: Number(startingPrice), reservePrice: Number(reservePrice) || undefined, isBuyOut },
    endTime: `${dayjs().format('YYYY-MM-DD')} 21:00`,
  }
  call.world
    .get(entries)
    .set(car.id, { sendOuts: [sendOut, ...sendOuts], logs: [createLogEntry(call, '发拍'), ...logs] })
  car.isInAuction = true
  car.logs.unshift(createLogEntry(call, '发拍'))
  return null
})

// Its results

on.post(`${service}/gavelryAuctionOperate`, call => {
  const { id, auctionStatus, reservePrice } = call.params as AuctionOperation
  const { car, entry } = entryFor(call, id)
  const needed = { 2: 'auction:failure_of_bid', 4: 'auction:make_a_bargain', 7: 'auction:win_the_bidding' }
  const [latest] = entry.sendOuts
  if (!latest || !permsFor(call, perms[latest.state]).includes(needed[auctionStatus]))
    throw new ApiError('A0400', '竞拍状态已变更，请刷新后重试')
  Object.assign(latest, { state: auctionStatus, dealTime: now() })
  let note: string = states[auctionStatus]
  if (auctionStatus === 2) {
    car.isInAuction = false
    if (reservePrice) {
      latest.reservePrice = Number(reservePrice)
      note += `，转夜场一口价 ${reservePrice}元`
    }
  }
  if (auctionStatus === 4) {
    const { bidPrice } = bidsOf(latest)[0]!
    Object.assign(car, { isInAuction: false, saleStatus: 2, soldFor: bidPrice, sellingDate: now() })
    note += `，提车码 ${deliveryCode(car)}`
  }
  entry.logs.unshift(createLogEntry(call, note))
  return null
})

// Collecting a sold car

function soldBy({ world }: ApiCall, code: unknown) {
  const car = world.get(cars).find(it => deliveryCode(it) === String(code))
  const entry = car && entryOf(world, car)
  if (!entry || stateOf(entry) !== 4) throw new ApiError('A0400', '提车码无效')
  return { car, sendOut: entry.sendOuts[0]! }
}

on.get(`${service}/getDeliveryVehicleCode`, call => {
  const { car, sendOut } = soldBy(call, call.params.deliveryVehicleCode)
  const { name, firstImage, plate, vin, storeName } = toCarRow(call.world, car)
  const paper = (owner: string) => `/standin/picture/paper/${owner}.jpg`
  const isPerson = car.id % 2 === 0
  return {
    ...{ vehicleId: car.id, vehicleName: name, firstImage, plate, vin, storeName },
    sendTime: sendOut.sendTime,
    auctionSessionEndTime: sendOut.endTime,
    sellingPrice: car.soldFor,
    auctionCommission: commission,
    isCc: car.stockStatus === 2 ? 1 : 0,
    isSc: 1,
    detail: {
      ...(isPerson
        ? { dealerType: 1, dealerName: '周海', dealerZjImgList: ['身份证正面', '身份证反面'].map(paper) }
        : {
            dealerType: 2,
            dealerName: dealers.at(-1),
            businessLicence: '91330100MA2B1C3D4E',
            userTrueName: '周海',
          }),
      mobile: '13800138003',
      idNum: '330102198805061234',
      isHelpCar: true,
      wtInfo: { helpCarName: '林峰', helpCarMobile: '13700137000', zjImgList: [paper('委托人身份证')] },
    },
    perms: permsFor(
      call,
      car.stockStatus === 2 ? '' : 'auction_confirm_pick_up auction_confirm_pick_up-collection',
    ),
  }
})

on.put('erp-manage-order/v1/saleOrders/affirmPickUpVehicle', call => {
  const { car } = soldBy(call, call.params.deliveryVehicleCode)
  if (car.id !== Number(call.params.vehicleId)) throw new ApiError('A0400', '提车码与车辆不符')
  if (car.stockStatus === 2) throw new ApiError('A0400', '车辆已提走')
  car.stockStatus = 2
  car.logs.unshift(createLogEntry(call, '确认提车'))
  return null
})
