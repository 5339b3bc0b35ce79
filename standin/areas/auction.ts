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
    /** Whether dealers can bid for the car, or one of them has won it. */
    isInAuction?: boolean
  }
}

const service = 'erp-manage-auction/GavelryAuction'
const stateNames = { 0: '待竞拍', 1: '竞拍中', 2: '流拍', 4: '成交', 7: '中标' }
type State = keyof typeof stateNames

/** One time that a car was sent to the auction. Amounts are in 元. */
interface AuctionRound {
  id: number
  sendTime: string
  sender: string
  state: State
  reservePrice?: number
  startingPrice: number
  /** Whether the car is sold at a fixed price if no dealer bids enough. */
  isBuyOut: boolean
  endTime?: string
  dealTime?: string
}
/** A car in the auction. Its latest round is the first. */
interface AuctionCar {
  rounds: AuctionRound[]
  logs: LogRow[]
}

/** By the id of the car. */
const auctionCars = defineRecords(() => new Map<number, AuctionCar>())
const commission = 800
/** How much more each dealer bids than the previous one, in 元. */
const bidStep = 1000
const dealers = '诚信车行 鼎盛二手车 远航名车 恒通汽贸'.split(' ')

const findApprovedPrice = (car: Car) => car.pricings.find(it => it.status === 1)

/**
 * Returns the auction record of a car. If there is none yet, a sold car counts as sold in the auction, and a car that
 * is priced for dealers waits for the auction.
 */
function findAuctionCar(world: World, car: Car): AuctionCar | undefined {
  const auctionCar = world.get(auctionCars).get(car.id)
  if (auctionCar) return auctionCar
  if (car.saleStatus !== 2) return toCarRow(world, car).auctionTime ? { rounds: [], logs: [] } : undefined
  const price = findApprovedPrice(car)
  const sellingDay = dayjs(car.sellingDate)
  const formatTime = (hour: number) => sellingDay.hour(hour).minute(0).format('YYYY-MM-DD HH:mm')
  return {
    rounds: [
      {
        id: car.id,
        sendTime: formatTime(10),
        sender: car.createUser,
        state: 4,
        reservePrice: price?.reservePrice,
        startingPrice: Number(car.soldFor) - bidStep * (dealers.length - 1),
        isBuyOut: false,
        endTime: formatTime(21),
        dealTime: formatTime(22),
      },
    ],
    logs: [{ content: '成交', operatorUser: car.createUser, operatorTime: formatTime(22) }],
  }
}

function getAuctionCar({ world }: ApiCall, id: unknown) {
  const car = world.get(cars).find(it => it.id === Number(id))
  const entry = car && findAuctionCar(world, car)
  if (!entry) throw new ApiError('A0400', '竞拍车辆不存在')
  return { car, entry }
}

/** The bids of a round, the highest first. */
const createBids = ({ startingPrice, sendTime }: AuctionRound) =>
  dealers
    .map((dealerName, index) => {
      const bidPrice = startingPrice + index * bidStep
      const dealerMobile = `1380013800${index}`
      const bidTime = dayjs(sendTime).add(index, 'minute').format('YYYY-MM-DD HH:mm')
      return {
        ...{ dealerName, dealerMobile, bidTime, bidPrice, commission },
        isAnPai: index % 2,
        handPrice: bidPrice + commission,
      }
    })
    .toReversed()

/** The code that the buyer shows when they pick up the car. */
const getPickUpCode = (car: Car) => String(88_000_000 + car.id)
const getState = ({ rounds: [latest] }: AuctionCar): State => latest?.state ?? 0
const isWon = (state: State) => state === 4 || state === 7

const permsByState: Partial<Record<State, string>> = {
  1: 'auction:win_the_bidding auction:failure_of_bid',
  4: 'auction:accreditation_audit auction:pick_up_assignment_edit auction:query_accreditation',
  7: 'auction:make_a_bargain auction:failure_of_bid',
}
/** Returns the given permissions if the user can manage auctions. */
const getAuctionPerms = ({ world, userId }: ApiCall, codes = '') =>
  filterPerms(world, userId, ['auction:manage']).length ? codes.split(' ').filter(Boolean) : []

// List of the cars in the auction

function toAuctionRow(world: World, car: Car, entry: AuctionCar) {
  const { name, firstImage, plate, vin, registrationDate, drivenDistance, ...carRow } = toCarRow(world, car)
  const [latest] = entry.rounds
  const state = getState(entry)
  const startingPrice = latest?.startingPrice ?? findApprovedPrice(car)?.startingPrice
  return {
    ...{ id: car.id, firstImage, plate, vin, registrationDate, drivenDistance },
    ...{ storeId: carRow.storeId, storeName: carRow.storeName, regionId: carRow.regionId },
    vehicleName: name,
    vehicleCode: `HY${10000 + car.id}`,
    auctionStatus: state,
    auctionStatusName: stateNames[state],
    startingPrice: startingPrice && startingPrice / 10000,
    sendTime: latest?.sendTime,
    sendUserName: latest?.sender,
  }
}

export const getAuctionRows = (world: World) =>
  world.get(cars).flatMap(car => {
    const entry = findAuctionCar(world, car)
    return entry ? [toAuctionRow(world, car, entry)] : []
  })

addListType('auction_manage', {
  module: 'auction',
  typeName: '竞拍车辆',
  rows: getAuctionRows,
  filters: [
    createFilterField(
      'auctionStatus',
      '竞拍状态',
      'select',
      Object.entries(stateNames).map(([value, label]) => ({ value, label })),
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
on.post(`${service}/app/getPage`, call => applyQuery(getAuctionRows(call.world), call))

on.get(`${service}/getAppDetails/{id}`, call => {
  const { car, entry } = getAuctionCar(call, call.params.id)
  const [latest] = entry.rounds
  const state = getState(entry)
  const price = car.soldFor ?? (latest && createBids(latest)[0]!.bidPrice)
  const site = `http://${call.headers.host ?? 'localhost'}/standin/picture/poster`
  const web = (name: string) => `${site}/${encodeURIComponent(name)}.png`
  return {
    ...toAuctionRow(call.world, car, entry),
    vehicleId: car.id,
    startingPrice: latest?.startingPrice ?? findApprovedPrice(car)?.startingPrice,
    reservePrice: latest?.reservePrice ?? findApprovedPrice(car)?.reservePrice,
    auctionMaxPrice: latest && createBids(latest)[0]!.bidPrice,
    endTime: latest?.endTime,
    auctionDealTime: latest?.dealTime,
    isAuctionFailToBuyOut: latest?.isBuyOut,
    isReservePriceModifiable: true,
    perms: getAuctionPerms(call, permsByState[state]),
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
  const entry = findAuctionCar(call.world, getCar(call, call.params.vehicleId))
  return (entry?.rounds ?? []).map(({ id, sendTime, sender, state, reservePrice }) => ({
    ...{ id, sendTime, reservePrice, sendUserName: sender },
    auctionStatus: state,
    auctionStatusName: stateNames[state],
    isHavePriceRecord: true,
    perms: getAuctionPerms(call, 'auction:query_price_record'),
  }))
})
on.get(`${service}/getPriceRecord/{id}`, ({ world, params }) => {
  const all = world.get(cars).flatMap(car => findAuctionCar(world, car)?.rounds ?? [])
  const sendOut = all.find(it => it.id === Number(params.id))
  return sendOut ? createBids(sendOut) : []
})
on.get('erp-manage-auction/gavelryAuctionOperateLog/pageList', ({ world, params }) => {
  const car = world.get(cars).find(it => it.id === Number(params.vehicleId))
  return getPage((car && findAuctionCar(world, car)?.logs) ?? [], params)
})

// Sending a car to the auction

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
  ['今日晚场', '明日晚场'].map((auctionSessionName, index) => {
    const day = dayjs().add(index, 'day').format('YYYY-MM-DD')
    return {
      ...{ auctionSessionID: index + 1, auctionSessionName },
      startTime: `${day} 20:00:00`,
      endTime: `${day} 21:00:00`,
    }
  }),
)
on.get('erp-manage-basic/basicvehicletype/getBasicVehicleType', () =>
  '轿车 SUV MPV 跑车 皮卡 面包车'.split(' ').map((name, index) => ({ code: String(index + 1), name })),
)

on.post(`${service}/sendGavelryAuction`, call => {
  const form = call.params as AuctionForm
  const car = getCarWithPerm(call, form.vehicleId, 'vehicle:send_auction')
  if (car.isInAuction) throw new ApiError('A0400', '车辆正在拍卖中')
  const { startingPrice = 0, reservePrice } = findApprovedPrice(car)!
  const isBuyOut = !!Number(form.isAuctionFailToBuyOut)
  if (isBuyOut && !Number(reservePrice))
    throw new ApiError('A0412', '车辆未设置保留价，流拍后无法自动转一口价，是否继续发拍？')
  const { rounds: sendOuts = [], logs = [] } = findAuctionCar(call.world, car) ?? {}
  const sendOut = {
    id: call.world.nextId(),
    ...{ sendTime: now(), sender: getNickname(call), state: 1 as const },
    ...{ startingPrice: Number(startingPrice), reservePrice: Number(reservePrice) || undefined, isBuyOut },
    endTime: `${dayjs().format('YYYY-MM-DD')} 21:00`,
  }
  call.world
    .get(auctionCars)
    .set(car.id, { rounds: [sendOut, ...sendOuts], logs: [createLogEntry(call, '发拍'), ...logs] })
  car.isInAuction = true
  car.logs.unshift(createLogEntry(call, '发拍'))
  return null
})

// Results of the auction

on.post(`${service}/gavelryAuctionOperate`, call => {
  const { id, auctionStatus, reservePrice } = call.params as AuctionOperation
  const { car, entry } = getAuctionCar(call, id)
  const neededPerms = {
    2: 'auction:failure_of_bid',
    4: 'auction:make_a_bargain',
    7: 'auction:win_the_bidding',
  }
  const [latest] = entry.rounds
  if (!latest || !getAuctionPerms(call, permsByState[latest.state]).includes(neededPerms[auctionStatus]))
    throw new ApiError('A0400', '竞拍状态已变更，请刷新后重试')
  Object.assign(latest, { state: auctionStatus, dealTime: now() })
  let logText: string = stateNames[auctionStatus]
  if (auctionStatus === 2) {
    car.isInAuction = false
    if (reservePrice) {
      latest.reservePrice = Number(reservePrice)
      logText += `，转夜场一口价 ${reservePrice}元`
    }
  }
  if (auctionStatus === 4) {
    const { bidPrice } = createBids(latest)[0]!
    Object.assign(car, { isInAuction: false, saleStatus: 2, soldFor: bidPrice, sellingDate: now() })
    logText += `，提车码 ${getPickUpCode(car)}`
  }
  entry.logs.unshift(createLogEntry(call, logText))
  return null
})

// Pick-up of a sold car

function getSoldCar({ world }: ApiCall, code: unknown) {
  const car = world.get(cars).find(it => getPickUpCode(it) === String(code))
  const entry = car && findAuctionCar(world, car)
  if (!entry || getState(entry) !== 4) throw new ApiError('A0400', '提车码无效')
  return { car, sendOut: entry.rounds[0]! }
}

on.get(`${service}/getDeliveryVehicleCode`, call => {
  const { car, sendOut } = getSoldCar(call, call.params.deliveryVehicleCode)
  const { name, firstImage, plate, vin, storeName } = toCarRow(call.world, car)
  const toDocumentUrl = (name: string) => `/standin/picture/paper/${name}.jpg`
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
        ? {
            dealerType: 1,
            dealerName: '周海',
            dealerZjImgList: ['身份证正面', '身份证反面'].map(toDocumentUrl),
          }
        : {
            dealerType: 2,
            dealerName: dealers.at(-1),
            businessLicence: '91330100MA2B1C3D4E',
            userTrueName: '周海',
          }),
      mobile: '13800138003',
      idNum: '330102198805061234',
      isHelpCar: true,
      wtInfo: {
        helpCarName: '林峰',
        helpCarMobile: '13700137000',
        zjImgList: [toDocumentUrl('委托人身份证')],
      },
    },
    perms: getAuctionPerms(
      call,
      car.stockStatus === 2 ? '' : 'auction_confirm_pick_up auction_confirm_pick_up-collection',
    ),
  }
})

on.put('erp-manage-order/v1/saleOrders/affirmPickUpVehicle', call => {
  const { car } = getSoldCar(call, call.params.deliveryVehicleCode)
  if (car.id !== Number(call.params.vehicleId)) throw new ApiError('A0400', '提车码与车辆不符')
  if (car.stockStatus === 2) throw new ApiError('A0400', '车辆已提走')
  car.stockStatus = 2
  car.logs.unshift(createLogEntry(call, '确认提车'))
  return null
})
