import dayjs from 'dayjs'
import {
  PurchaseType,
  SellingType,
  type CarFinancePlan,
  type CarForm,
  type CarPhoto,
  type CaseClosingForm,
  type CarCertificationForm,
  type ReconditioningRecord,
  type ShopListing,
  type Transfer,
} from '@/common/api/types/carManage'
import type { CodeOf } from '@/common/api/types/common'
import type { StoredFile } from '@/common/api/types/fileManage'
import { getCarImagePath, photoViews } from '../images'
import { defineRecords, type World } from '../world'
import { areas, dictionaries, DictionaryCode } from './dictionaries'
import { toModelChoice, getModels, series, years, type Series } from './models'
import { staff, stores, type Store } from './institution'

/** The status of a `Pricing`. */
export const PricingRequestStatus = { inApproval: 0, approved: 1, rejected: -1 } as const
/** Cars with the status `expected` have been bought, but aren't in stock yet. */
export const StockStatus = { expected: 0, inStock: 1, outOfStock: 2 } as const
/** `reserved` means that there is a sales order, but the buyer hasn't paid the complete price yet. */
export const CarSaleStatus = { unsold: 1, sold: 2, reserved: 3 } as const

/** A request to approve the sale prices of a car, in 元. The latest approved pricing contains the prices of the car. */
export interface Pricing {
  id: number
  status: CodeOf<typeof PricingRequestStatus>
  suggestedSellingType: SellingType
  suggestedSellingPrice?: number
  startingPrice?: number
  reservePrice?: number
  managerLimitPrice?: number
  consultantLimitPrice?: number
  specialLoanPrice?: number
  remark: string
  applyUser: string
  applyTime: string
  operator: string
  operateTime: string
}

/** A stock car: the form that was saved last, and its history. All lists begin with the latest entry. */
export interface Car {
  id: number
  form: CarForm
  createTime: string
  createUser: string
  stockStatus: CodeOf<typeof StockStatus>
  enterStockDate?: string
  saleStatus: CodeOf<typeof CarSaleStatus>
  sellingDate?: string
  /** The sale price in 元. */
  soldFor?: number
  putOnStatus: 0 | 1
  scrapStatus: 0 | 1
  isClosed?: boolean
  /** Result of the inspection: "A" to "E", or "W" if the car has not been inspected. */
  evaluateDetectResultCode: string
  browseCount: number
  pricings: Pricing[]
  costs: {
    id: number
    item: { amount: number | string; dicParentName?: string; dicGroupName?: string }[]
    remark: string
    /** The photos as lists show them. `photos` has the same photos as the form saves them. */
    imageList?: string[]
    photos?: StoredFile[]
    createUser: string
    createTime: string
  }[]
  servicings: (ReconditioningRecord & { id: number })[]
  /** At most one transfer after the purchase and one after the sale. */
  transfers: Transfer[]
  certificate?: CarCertificationForm
  /** The last listing in the online shop. It is kept after the car has been taken down. */
  listing?: ShopListing
  closing?: CaseClosingForm
  financialPlan?: CarFinancePlan
  overdueRemarks: { id: number; expectedSellDate: string; remark: string }[]
  logs: { content: string; operatorUser: string; operatorTime: string }[]
}

/** Creates a stock car from a saved form. */
export function createCar(id: number, form: CarForm, createUser: string, createdAt = dayjs()): Car {
  const createTime = createdAt.format('YYYY-MM-DD HH:mm')
  return {
    id,
    form,
    createTime,
    createUser,
    stockStatus: StockStatus.inStock,
    enterStockDate: createTime.slice(0, 10),
    saleStatus: CarSaleStatus.unsold,
    putOnStatus: 0,
    scrapStatus: 0,
    evaluateDetectResultCode: 'W',
    browseCount: 0,
    pricings: [],
    costs: [],
    servicings: [],
    transfers: [],
    overdueRemarks: [],
    logs: [{ content: '新增车辆', operatorUser: createUser, operatorTime: createTime }],
  }
}

/** Returns the approved pricing that contains the current prices of a car. */
export const findApprovedPricing = ({ pricings }: Pick<Car, 'pricings'>) =>
  pricings.find(it => it.status === PricingRequestStatus.approved)

/** Whether a car is in stock and not sold yet. It may be reserved. */
export const isForSale = (car: Car) =>
  car.stockStatus === StockStatus.inStock && car.saleStatus !== CarSaleStatus.sold

/** Finds the transfer after the purchase (type 1) or after the sale (type 2) of a car. */
export const findTransfer = ({ transfers }: Car, type: unknown) =>
  transfers.find(it => it.type === Number(type))

// License plates

/** The first characters of license plates, each with the code of the city that issues them. */
const platePrefixes =
  '京1101 津1201 沪3101 渝5001 苏A3201 苏B3202 苏E3205 浙A3301 浙B3302 浙C3303 皖A3401 闽A3501 闽D3502 鲁A3701 鲁B3702 鄂A4201 粤A4401 粤B4403 粤E4406 粤S4419 川A5101'
    .split(' ')
    .map(text => ({ prefix: text.slice(0, -4), cityCode: `${text.slice(-4)}00` }))
/** Codes of the cities that restrict the purchase of cars (限购). */
const restrictedCityCodes = ['110100', '120100', '310100', '330100', '440100', '440300']

/**
 * Returns the province and city that have issued a license plate, or null if the city is unknown. `isXGCS` is 1 if the
 * city restricts the purchase of cars.
 */
export function findPlateCity(plate: string) {
  const { cityCode } = platePrefixes.find(({ prefix }) => plate.startsWith(prefix)) ?? {}
  for (const province of areas) {
    const city = province.children!.find(it => it.value === cityCode)
    if (!city) continue
    const { value: provinceCode, label: provinceName } = province
    const isXGCS = restrictedCityCodes.includes(cityCode!) ? 1 : 0
    return { provinceCode: provinceCode!, provinceName, cityCode, cityName: city.label, isXGCS }
  }
  return null
}

// Sample cars: the cars with which the stand-in starts

/** Names of the documents that are photographed, by the code of their slot. */
export const carDocuments = {
  driving_license_front: '行驶证正页',
  driving_license_back: '行驶证副页',
  registration: '登记证书',
  insurance: '保险单据',
}

const sellerNames = '王建国 李秀英 张伟 刘洋 陈静 杨帆 赵磊 黄丽 周涛 吴敏 徐明 孙悦'.split(' ')
const colorIds = ['301', '302', '304', '301', '303', '306', '302', '305', '301', '307']
/**
 * The steps of a sample car from its purchase to its case closing. Each step follows the one with the next lower
 * number.
 */
const Progress = {
  bought: 0,
  inStock: 1,
  priceInApproval: 2,
  priced: 3,
  published: 4,
  reserved: 5,
  sold: 6,
  handedOver: 7,
  caseClosed: 8,
} as const
/** The current steps of the first 16 sample cars, one digit for each car. The following cars repeat them. */
const progressOfCars = '4314243615474380'

/** All stock cars, the latest first. The 60 sample cars have the ids 1 to 60. */
export const cars = defineRecords(world =>
  Array.from({ length: 60 }, (_, index) => createSampleCar(world, index)),
)

/**
 * Creates a sample car. Its data depends only on the index, so developers and tests always find the same cars. A higher
 * index makes an older car.
 */
function createSampleCar(world: World, index: number): Car {
  const progress = Number(progressOfCars[index % progressOfCars.length])
  const isSold = progress >= Progress.sold
  const store = world.get(stores)[(index * 5) % 12]!
  const staffName = world.get(staff).find(it => it.storeId === store.id)!.nickname
  const purchasedAt = dayjs()
    .subtract(Math.round(index ** 2 / 40) + (isSold ? 34 : 4), 'day')
    .hour(9 + (index % 9))
    .minute((index * 17) % 60)
  const getTime = (daysAfterPurchase: number) =>
    purchasedAt.add(daysAfterPurchase, 'day').format('YYYY-MM-DD HH:mm')
  const getDate = (daysAfterPurchase: number) => getTime(daysAfterPurchase).slice(0, 10)

  const model = selectSampleModel(index)
  const form = createSampleForm(index, store, model, getDate)
  const isPricingInApproval = progress === Progress.priceInApproval
  const pricing: Pricing = {
    id: index + 1,
    status: isPricingInApproval ? PricingRequestStatus.inApproval : PricingRequestStatus.approved,
    suggestedSellingType: index % 7 === 5 ? SellingType.wholesale : SellingType.retail,
    ...getSamplePrices(model),
    remark: '',
    applyUser: staffName,
    applyTime: getTime(2),
    operator: isPricingInApproval ? staffName : '陈立',
    operateTime: getTime(isPricingInApproval ? 2 : 3),
  }
  const overdueRemark = {
    id: index + 1,
    expectedSellDate: dayjs().add(10, 'day').format('YYYY-MM-DD'),
    remark: '已调整价格，重点推荐',
  }
  const hasCost = index % 3 === 0
  const isOverdue = index >= 25 && !isSold
  return {
    ...createCar(index + 1, form, staffName, purchasedAt),
    stockStatus: getSampleStockStatus(progress),
    enterStockDate: progress >= Progress.inStock ? getDate(1) : undefined,
    saleStatus: getSampleSaleStatus(progress),
    sellingDate: isSold ? getDate(20) : undefined,
    soldFor: isSold ? getPrice(model, 0.98) : undefined,
    putOnStatus: progress === Progress.published || progress === Progress.reserved ? 1 : 0,
    isClosed: progress === Progress.caseClosed,
    evaluateDetectResultCode: progress >= Progress.priced ? 'ABBC'[index % 4]! : 'W',
    browseCount: progress >= Progress.priced ? (index * 37 + 26) % 180 : 0,
    pricings: progress >= Progress.priceInApproval ? [pricing] : [],
    costs: hasCost ? [createSampleCost(index, staffName, getTime(1))] : [],
    overdueRemarks: isOverdue ? [overdueRemark] : [],
  }
}

/** Returns the prices of a sample car in 元. All of them are derived from its value. */
const getSamplePrices = (model: SampleModel) => ({
  suggestedSellingPrice: getPrice(model, 1),
  startingPrice: getPrice(model, 0.94),
  reservePrice: getPrice(model, 0.95),
  managerLimitPrice: getPrice(model, 0.96),
  consultantLimitPrice: getPrice(model, 0.98),
  specialLoanPrice: getPrice(model, 0.99),
})

/** Returns whether a sample car is in stock. `progress` is one of the codes in `Progress`. */
function getSampleStockStatus(progress: number): Car['stockStatus'] {
  if (progress === Progress.bought) return StockStatus.expected
  return progress < Progress.handedOver ? StockStatus.inStock : StockStatus.outOfStock
}

/** Returns whether a sample car is sold or reserved. `progress` is one of the codes in `Progress`. */
function getSampleSaleStatus(progress: number): Car['saleStatus'] {
  if (progress >= Progress.sold) return CarSaleStatus.sold
  return progress === Progress.reserved ? CarSaleStatus.reserved : CarSaleStatus.unsold
}

type SampleModel = ReturnType<typeof selectSampleModel>

/**
 * Selects the model of a sample car. The formulas only have to give different models and years. The guide price is in
 * 万元.
 */
function selectSampleModel(index: number) {
  const carSeries = series[(index * 7) % 23]!
  const year = years[2 + ((index * 5) % 6)]!
  const modelIndex = index % carSeries.models.length
  const { guidancePrice, pl: drive } = getModels(carSeries, year)[modelIndex]!
  const ageInYears = years[0]! - year
  return { carSeries, year, modelIndex, ageInYears, guidancePrice, isElectric: drive === '纯电动' }
}

/**
 * Returns a price in 元 for a car: `shareOfValue` 0.9 means 90 % of its current value. A car loses 12 % of its value each
 * year. The price is rounded to 1,000 元.
 */
const getPrice = ({ guidancePrice, ageInYears }: SampleModel, shareOfValue: number) =>
  Math.round(guidancePrice * 0.88 ** ageInYears * shareOfValue * 10) * 1000

/** Creates the form of a sample car. Its data depends only on the index, the store and the model. */
function createSampleForm(
  index: number,
  store: Store,
  model: SampleModel,
  getDate: (daysAfterPurchase: number) => string,
): CarForm {
  const { carSeries, year, modelIndex, ageInYears } = model
  // The VIN and the license plate contain this number.
  const serialNumber = String(10000 + ((index * 7919 + 5231) % 90000))
  const yearLetter = 'ABCDEFGHJKLMNPRSTVWXY'[year - 2010]
  const plate = createPlate(index, store, serialNumber, model.isElectric)
  const plateCity = findPlateCity(plate)!
  const colorId = colorIds[index % colorIds.length]!
  const isConsignment = index % 9 === 4
  return {
    ...toModelChoice(carSeries, year, modelIndex),
    vin: `${carSeries.vinStart}${index % 10}A24G${carSeries.id % 10}${yearLetter}N3${serialNumber}`,
    plate,
    plateProvinceId: plateCity.provinceCode,
    plateProvinceName: plateCity.provinceName,
    plateCityId: plateCity.cityCode,
    plateCityName: plateCity.cityName,
    isRestrictedCity: plateCity.isXGCS,
    registrationDate: dayjs(`${year}-${1 + (index % 12)}-${1 + ((index * 11) % 28)}`).format('YYYY-MM-DD'),
    natureOfuse: '1501',
    isUsedToRent: 0,
    drivenDistance: ageInYears * 11000 + ((index * 7919) % 9000),
    exteriorColorId: colorId,
    emissionStd: getEmissionStandard(model),
    purchaseDate: getDate(0),
    purchasePrice: getPrice(model, 0.92),
    isEditPurchasePrice: 1,
    purchaseType: isConsignment ? PurchaseType.consignment : '02',
    purchaseTypeSecond: isConsignment ? '0401' : '0201',
    njValidityPeriod: getDate(200),
    jqxValidityPeriod: getDate(150),
    purchaseTax: '1',
    certificateStatus: '1301',
    certificateChangeRecordList: ['1401'],
    storeId: store.id,
    storeName: store.name,
    remark: index % 4 ? '' : '一手车，全程4S店保养，手续齐全。',
    ...createSamplePhotos(index, carSeries, colorId),
    otherImgList: [],
    imageDeleteIds: [],
    video: { id: 0, vehicleId: 0, videoId: '', coverUrl: '', videoUrl: '' },
    configs: { configItemList: [] },
    moreInfo: {
      busType: '1',
      keyCount: 2,
      chairColor: '302',
      ownersType: 0,
      isHaveTools: 1,
      isChangeStopwatch: 0,
    },
    customerInfo: createSampleSeller(index % sellerNames.length, store),
  }
}

/** Creates a license plate of the city of a store. The plates of electric cars have one character more. */
function createPlate(index: number, store: Store, serialNumber: string, isElectric: boolean): string {
  const { prefix } = platePrefixes.find(({ cityCode }) => cityCode === store.cityCode)!
  const lastLetter = 'ABCDEFGHJK'[index % 10]!
  const ending = isElectric ? `D${serialNumber}` : serialNumber.slice(0, -1) + lastLetter
  // The prefix of a municipality such as 京 has no letter, so it gets an "A".
  return prefix.padEnd(2, 'A') + ending
}

/** Returns the code of the emission standard: 506 is 新能源, 505 is 国六b, and 503 is 国五. */
function getEmissionStandard({ isElectric, year }: SampleModel): string {
  if (isElectric) return '506'
  return year > 2019 ? '505' : '503'
}

/** Creates the photos of a sample car and its documents. The photos show the car in its color. */
function createSamplePhotos(index: number, carSeries: Series, colorId: string) {
  const isColor = (entry: (typeof dictionaries)[number]) =>
    entry.groupCode === DictionaryCode.color && entry.code === colorId
  const color = dictionaries.find(isColor)!.color!
  const createPhoto = (typeCode: string, code: string, url: string, photoNumber: number): CarPhoto => ({
    id: index * 100 + photoNumber,
    typeCode,
    code,
    url,
  })
  return {
    carImgList: Object.keys(photoViews)
      .slice(0, 14)
      .map((code, photoIndex) =>
        createPhoto('vehicle', code, getCarImagePath(carSeries.body, color, code), photoIndex + 1),
      ),
    licenseImgList: Object.entries(carDocuments).map(([code, name], photoIndex) =>
      createPhoto('driving_license', code, `/standin/picture/paper/${name}.jpg`, photoIndex + 51),
    ),
  }
}

/** Creates the customer who has sold a sample car. They live near the store that has bought the car. */
function createSampleSeller(sellerIndex: number, store: Store): CarForm['customerInfo'] {
  const { provinceCode, provinceName, cityCode, cityName, areaCode, areaName } = store
  return {
    id: sellerIndex + 1,
    typeCode: '1',
    name: sellerNames[sellerIndex],
    phone: `1390571${2000 + sellerIndex * 137}`,
    provinceCode,
    provinceName,
    cityCode,
    cityName,
    areaCode,
    areaName,
    detailAddress: '解放路 18 号',
    receiver: sellerNames[sellerIndex],
    receiverBank: '中国工商银行',
    receiverAccounts: `62220212020${10000000 + sellerIndex}`,
  }
}

/** Creates a sample cost: the cleaning (美容) of a car before its sale. */
function createSampleCost(index: number, createUser: string, createTime: string): Car['costs'][number] {
  const item = {
    dicParentCode: '21',
    dicParentName: '整备费用',
    dicGroupCode: '2103',
    dicGroupName: '美容',
    amount: 600 + index * 20,
  }
  return { id: index + 1, item: [item], remark: '', createUser, createTime }
}
