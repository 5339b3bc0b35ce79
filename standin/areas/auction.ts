import dayjs from 'dayjs'
import { AuctionStatus, type AuctionForm, type AuctionOperation } from '@/common/api/types/auctionManage'
import type { LogRow } from '@/common/api/types/common'
import { CustomerType } from '@/common/api/types/customerManage'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { applyQuery } from '../listQuery'
import { cars, CarSaleStatus, findApprovedPricing, StockStatus, type Car } from '../records/cars'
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

/** The state of a car in the auction. The app has no names for the first two codes. */
export const AuctionState = {
  waiting: 0,
  running: 1,
  unsold: AuctionStatus.unsold,
  sold: AuctionStatus.sold,
  bidWon: AuctionStatus.bidWon,
} as const
type AuctionState = (typeof AuctionState)[keyof typeof AuctionState]
const stateNames: Record<AuctionState, string> = {
  [AuctionState.waiting]: '待竞拍',
  [AuctionState.running]: '竞拍中',
  [AuctionState.unsold]: '流拍',
  [AuctionState.sold]: '成交',
  [AuctionState.bidWon]: '中标',
}

/** One attempt to sell a car by auction. Amounts are in 元. */
interface AuctionRound {
  id: number
  sendTime: string
  sender: string
  state: AuctionState
  reservePrice?: number
  startingPrice: number
  /** Whether the car is sold at a fixed price if no dealer bids enough. */
  isBuyOut: boolean
  endTime?: string
  dealTime?: string
}
/** The auction record of a car. The list of rounds begins with the latest one. */
interface AuctionCar {
  rounds: AuctionRound[]
  logs: LogRow[]
}

/** The auction records of cars that were sent to the auction, by the id of the car. */
const auctionCars = defineRecords(() => new Map<number, AuctionCar>())
/** The fee that the buyer of each car pays to the auction house, in 元. */
const commission = 800
/** How much more each dealer bids than the previous one, in 元. */
const bidStep = 1000
const dealers = '诚信车行 鼎盛二手车 远航名车 恒通汽贸'.split(' ')

/**
 * Returns the auction record of a car, or undefined if the car isn't meant for the auction. Sample cars have no stored
 * record: for a sold car, the function creates a finished auction. For a car that is priced for dealers, it returns an
 * empty record.
 */
function findAuctionCar(world: World, car: Car): AuctionCar | undefined {
  const auctionCar = world.get(auctionCars).get(car.id)
  if (auctionCar) return auctionCar
  if (car.saleStatus === CarSaleStatus.sold) return createSoldAuctionCar(car)
  // Only stock cars that are priced for dealers have the field `auctionTime`.
  const isPricedForDealers = !!toCarRow(world, car).auctionTime
  return isPricedForDealers ? { rounds: [], logs: [] } : undefined
}

/**
 * Creates the auction record of a sold car. The whole auction was on the day of the sale, and the last dealer has bid
 * the selling price.
 */
function createSoldAuctionCar(car: Car): AuctionCar {
  const sellingDay = dayjs(car.sellingDate)
  const formatTime = (hour: number) => sellingDay.hour(hour).minute(0).format('YYYY-MM-DD HH:mm')
  return {
    rounds: [
      {
        id: car.id,
        sendTime: formatTime(10),
        sender: car.createUser,
        state: AuctionState.sold,
        reservePrice: findApprovedPricing(car)?.reservePrice,
        // Each dealer has bid one step more than the previous dealer.
        startingPrice: Number(car.soldFor) - bidStep * (dealers.length - 1),
        isBuyOut: false,
        endTime: formatTime(21),
        dealTime: formatTime(22),
      },
    ],
    logs: [{ content: '成交', operatorUser: car.createUser, operatorTime: formatTime(22) }],
  }
}

/** Finds a car by its id, with its auction record. Throws if the car isn't in the auction. */
function getAuctionCar({ world }: ApiCall, id: unknown) {
  const car = world.get(cars).find(it => it.id === Number(id))
  const auctionCar = car && findAuctionCar(world, car)
  if (!auctionCar) throw new ApiError('A0400', '竞拍车辆不存在')
  return { car, auctionCar }
}

/** Returns the bids of an auction round, the highest first. Each dealer has bid once. Every second bid is sealed. */
const createBids = ({ startingPrice, sendTime }: AuctionRound) =>
  dealers
    .map((dealerName, index) => {
      const bidPrice = startingPrice + index * bidStep
      const dealerMobile = `1380013800${index}`
      const bidTime = dayjs(sendTime).add(index, 'minute').format('YYYY-MM-DD HH:mm')
      return {
        dealerName,
        dealerMobile,
        bidTime,
        bidPrice,
        commission,
        isAnPai: index % 2,
        handPrice: bidPrice + commission,
      }
    })
    .toReversed()

/** The code that the buyer shows when they pick up the car. */
const getPickUpCode = (car: Car) => String(88_000_000 + car.id)
const getState = ({ rounds: [latestRound] }: AuctionCar): AuctionState =>
  latestRound?.state ?? AuctionState.waiting

/** The permissions that the user has for a car, by the state of its auction. */
const permsByState: Partial<Record<AuctionState, string[]>> = {
  [AuctionState.running]: ['auction:win_the_bidding', 'auction:failure_of_bid'],
  [AuctionState.sold]: [
    'auction:accreditation_audit',
    'auction:pick_up_assignment_edit',
    'auction:query_accreditation',
  ],
  [AuctionState.bidWon]: ['auction:make_a_bargain', 'auction:failure_of_bid'],
}
/** Returns the given permissions if the user can manage auctions, otherwise an empty list. */
const getAuctionPerms = ({ world, userId }: ApiCall, perms: string[] = []) =>
  filterPerms(world, userId, ['auction:manage']).length ? perms : []

// List of the cars in the auction

/** Converts a car to a row in the list of auctions. The list shows the starting price in 万元. */
function toAuctionRow(world: World, car: Car, auctionCar: AuctionCar) {
  const { name, firstImage, plate, vin, registrationDate, drivenDistance, ...carRow } = toCarRow(world, car)
  const [latestRound] = auctionCar.rounds
  const state = getState(auctionCar)
  // Before its first auction round, a car has only the starting price that was approved for it.
  const startingPrice = latestRound?.startingPrice ?? findApprovedPricing(car)?.startingPrice
  return {
    id: car.id,
    firstImage,
    plate,
    vin,
    registrationDate,
    drivenDistance,
    storeId: carRow.storeId,
    storeName: carRow.storeName,
    regionId: carRow.regionId,
    vehicleName: name,
    vehicleCode: `HY${10000 + car.id}`,
    auctionStatus: state,
    auctionStatusName: stateNames[state],
    startingPrice: startingPrice && startingPrice / 10000,
    sendTime: latestRound?.sendTime,
    sendUserName: latestRound?.sender,
  }
}

/** Returns all cars that wait for the auction, are in the auction or were sold there. */
export const getAuctionRows = (world: World) =>
  world.get(cars).flatMap(car => {
    const auctionCar = findAuctionCar(world, car)
    return auctionCar ? [toAuctionRow(world, car, auctionCar)] : []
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

/**
 * Returns the URL of an image that shows the given name. The app opens this image in place of an external web page, for
 * example the page with the progress of the paperwork.
 */
export const toWebPageUrl = (call: ApiCall, name: string) =>
  `http://${call.headers.host ?? 'localhost'}/standin/picture/poster/${encodeURIComponent(name)}.png`

/**
 * The price that the winning dealer pays for a car, and the contact data of this dealer. The last sample dealer always
 * wins.
 */
const toBuyerFields = (price?: number) => ({
  auctionCurPrice: price,
  auctionCommission: commission,
  combinedPrice: price && price + commission,
  customerName: dealers.at(-1),
  customerPhone: '13800138003',
  customerWxNumber: 'hengtong138',
})

/** The payment and the documents of a sold car. */
const toSaleFields = (call: ApiCall) => ({
  paymentStatus: 1,
  bankReceiptUrl: toWebPageUrl(call, '银行回执'),
  accreditationStatusName: '办证中',
  accreditationDetailsUrl: toWebPageUrl(call, '办证进度'),
  accreditationAuditUrl: toWebPageUrl(call, '过户资料'),
  pickUpAssignmentEditUrl: toWebPageUrl(call, '交车单'),
})

on.get(`${service}/getAppDetails/{id}`, call => {
  const { car, auctionCar } = getAuctionCar(call, call.params.id)
  const [latestRound] = auctionCar.rounds
  const state = getState(auctionCar)
  const highestBid = latestRound && createBids(latestRound)[0]!.bidPrice
  const pricing = findApprovedPricing(car)
  const isSold = state === AuctionState.sold
  return {
    ...toAuctionRow(call.world, car, auctionCar),
    vehicleId: car.id,
    startingPrice: latestRound?.startingPrice ?? pricing?.startingPrice,
    reservePrice: latestRound?.reservePrice ?? pricing?.reservePrice,
    auctionMaxPrice: highestBid,
    endTime: latestRound?.endTime,
    auctionDealTime: latestRound?.dealTime,
    isAuctionFailToBuyOut: latestRound?.isBuyOut,
    isReservePriceModifiable: true,
    perms: getAuctionPerms(call, permsByState[state]),
    ...((isSold || state === AuctionState.bidWon) && toBuyerFields(car.soldFor ?? highestBid)),
    ...(isSold && toSaleFields(call)),
  }
})

on.get(`${service}/getRecord/{vehicleId}`, call => {
  const auctionCar = findAuctionCar(call.world, getCar(call, call.params.vehicleId))
  return (auctionCar?.rounds ?? []).map(({ id, sendTime, sender, state, reservePrice }) => ({
    id,
    sendTime,
    reservePrice,
    sendUserName: sender,
    auctionStatus: state,
    auctionStatusName: stateNames[state],
    isHavePriceRecord: true,
    perms: getAuctionPerms(call, ['auction:query_price_record']),
  }))
})
on.get(`${service}/getPriceRecord/{id}`, ({ world, params }) => {
  const allRounds = world.get(cars).flatMap(car => findAuctionCar(world, car)?.rounds ?? [])
  const round = allRounds.find(it => it.id === Number(params.id))
  return round ? createBids(round) : []
})
on.get('erp-manage-auction/gavelryAuctionOperateLog/pageList', ({ world, params }) => {
  const car = world.get(cars).find(it => it.id === Number(params.vehicleId))
  return getPage((car && findAuctionCar(world, car)?.logs) ?? [], params)
})

// Sending a car to the auction

/** The form with which the user sends a car to the auction, filled with the data of the car. */
on.get(`${service}/getGavelryAuctionInfo/{vehicleId}`, call => {
  const { form, id } = getCar(call, call.params.vehicleId)
  const store = call.world.get(stores).find(it => it.id === Number(form.storeId))!
  const { busType, chairColor, ownersType, keyCount, isHaveTools, isChangeStopwatch } = form.moreInfo
  const { brandId, brandName, seriesId, seriesName, year, modelId, modelName, vin, plate } = form
  return {
    vehicleId: id,
    brandId,
    brandName,
    seriesId,
    seriesName,
    year,
    modelId,
    modelName,
    vin,
    plate,
    busType,
    chairColor,
    ownersType,
    keyCount,
    isHaveTools,
    isChangeStopwatch,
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
      auctionSessionID: index + 1,
      auctionSessionName,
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
  const { startingPrice = 0, reservePrice } = findApprovedPricing(car)!
  const isBuyOut = !!Number(form.isAuctionFailToBuyOut)
  // The app shows this error as a warning. The user can then send the car without the fixed price.
  if (isBuyOut && !Number(reservePrice)) {
    throw new ApiError('A0412', '车辆未设置保留价，流拍后无法自动转一口价，是否继续发拍？')
  }
  const { rounds = [], logs = [] } = findAuctionCar(call.world, car) ?? {}
  const newRound: AuctionRound = {
    id: call.world.nextId(),
    sendTime: now(),
    sender: getNickname(call),
    state: AuctionState.running,
    startingPrice: Number(startingPrice),
    reservePrice: Number(reservePrice) || undefined,
    isBuyOut,
    endTime: `${dayjs().format('YYYY-MM-DD')} 21:00`,
  }
  call.world.get(auctionCars).set(car.id, {
    rounds: [newRound, ...rounds],
    logs: [createLogEntry(call, '发拍'), ...logs],
  })
  car.isInAuction = true
  car.logs.unshift(createLogEntry(call, '发拍'))
  return null
})

// Results of the auction

/** The permission that the user needs to enter a result of an auction, by this result. */
const permByResult = {
  [AuctionState.unsold]: 'auction:failure_of_bid',
  [AuctionState.sold]: 'auction:make_a_bargain',
  [AuctionState.bidWon]: 'auction:win_the_bidding',
}

/** Enters the result of the auction of a car: unsold, bid won, or sold. */
on.post(`${service}/gavelryAuctionOperate`, call => {
  const { id, auctionStatus: result, reservePrice } = call.params as AuctionOperation
  const { car, auctionCar } = getAuctionCar(call, id)
  const [latestRound] = auctionCar.rounds
  const perms = latestRound ? getAuctionPerms(call, permsByState[latestRound.state]) : []
  if (!latestRound || !perms.includes(permByResult[result])) {
    throw new ApiError('A0400', '竞拍状态已变更，请刷新后重试')
  }
  Object.assign(latestRound, { state: result, dealTime: now() })
  let logText = stateNames[result]
  if (result === AuctionState.unsold) {
    car.isInAuction = false
    if (reservePrice) {
      latestRound.reservePrice = Number(reservePrice)
      logText += `，转夜场一口价 ${reservePrice}元`
    }
  }
  if (result === AuctionState.sold) {
    car.isInAuction = false
    car.saleStatus = CarSaleStatus.sold
    car.soldFor = createBids(latestRound)[0]!.bidPrice
    car.sellingDate = now()
    logText += `，提车码 ${getPickUpCode(car)}`
  }
  auctionCar.logs.unshift(createLogEntry(call, logText))
  return null
})

// Pick-up of a sold car

/** Finds the car that the buyer picks up with a code, and the auction round in which it was sold. */
function getSoldCar({ world }: ApiCall, pickUpCode: unknown) {
  const car = world.get(cars).find(it => getPickUpCode(it) === String(pickUpCode))
  const auctionCar = car && findAuctionCar(world, car)
  if (!auctionCar || getState(auctionCar) !== AuctionState.sold) throw new ApiError('A0400', '提车码无效')
  return { car, round: auctionCar.rounds[0]! }
}

const toDocumentUrl = (name: string) => `/standin/picture/paper/${name}.jpg`

/** The dealer who has bought a car in the auction: a person for cars with an even id, otherwise a company. */
const toPickUpBuyer = (car: Car) => {
  const isPerson = car.id % 2 === 0
  if (isPerson) {
    return {
      dealerType: CustomerType.person,
      dealerName: '周海',
      dealerZjImgList: ['身份证正面', '身份证反面'].map(toDocumentUrl),
    }
  }
  return {
    dealerType: CustomerType.company,
    dealerName: dealers.at(-1),
    businessLicence: '91330100MA2B1C3D4E',
    userTrueName: '周海',
  }
}

on.get(`${service}/getDeliveryVehicleCode`, call => {
  const { car, round } = getSoldCar(call, call.params.deliveryVehicleCode)
  const { name, firstImage, plate, vin, storeName } = toCarRow(call.world, car)
  const isPickedUp = car.stockStatus === StockStatus.outOfStock
  const pickUpPerms = ['auction_confirm_pick_up', 'auction_confirm_pick_up-collection']
  return {
    vehicleId: car.id,
    vehicleName: name,
    firstImage,
    plate,
    vin,
    storeName,
    sendTime: round.sendTime,
    auctionSessionEndTime: round.endTime,
    sellingPrice: car.soldFor,
    auctionCommission: commission,
    isCc: isPickedUp ? 1 : 0,
    isSc: 1,
    detail: {
      ...toPickUpBuyer(car),
      mobile: '13800138003',
      idNum: '330102198805061234',
      isHelpCar: true,
      wtInfo: {
        helpCarName: '林峰',
        helpCarMobile: '13700137000',
        zjImgList: [toDocumentUrl('委托人身份证')],
      },
    },
    perms: getAuctionPerms(call, isPickedUp ? [] : pickUpPerms),
  }
})

on.put('erp-manage-order/v1/saleOrders/affirmPickUpVehicle', call => {
  const { car } = getSoldCar(call, call.params.deliveryVehicleCode)
  if (car.id !== Number(call.params.vehicleId)) throw new ApiError('A0400', '提车码与车辆不符')
  if (car.stockStatus === StockStatus.outOfStock) throw new ApiError('A0400', '车辆已提走')
  car.stockStatus = StockStatus.outOfStock
  car.logs.unshift(createLogEntry(call, '确认提车'))
  return null
})
