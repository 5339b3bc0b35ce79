import dayjs from 'dayjs'
import type {
  CarFinancePlan,
  CarForm,
  CarPhoto,
  CaseClosingForm,
  CarCertificationForm,
  ReconditioningRecord,
  ShopListing,
  Transfer,
} from '@/common/api/types/carManage'
import type { StoredFile } from '@/common/api/types/fileManage'
import { getCarImagePath, photoViews } from '../pictures'
import { defineRecords, type World } from '../world'
import { areas, dictionaries } from './dictionaries'
import { toModelChoice, getModels, series, years } from './models'
import { staff, stores } from './institution'

/** A request to approve the sale prices of a car, in 元. The latest approved pricing contains the prices of the car. */
export interface Pricing {
  id: number
  /** 0 is in approval, 1 is approved, -1 is rejected. */
  status: 0 | 1 | -1
  /** 0 is retail, 1 is wholesale. */
  suggestedSellingType: 0 | 1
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
  /** 0 is bought but not in stock yet, 1 is in stock, 2 has left the stock. */
  stockStatus: 0 | 1 | 2
  enterStockDate?: string
  /** 1 is unsold, 2 is sold, 3 is reserved for the buyer of an order. */
  saleStatus: 1 | 2 | 3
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
    stockStatus: 1,
    enterStockDate: createTime.slice(0, 10),
    saleStatus: 1,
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

/** Returns the province and city that have issued a license plate, or null if the city is unknown. */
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

// The initial cars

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
 * The progress of the cars. One digit for each car: 0 is not in stock yet, 1 in stock, 2 price in approval, 3 priced, 4
 * published in the online shop, 5 reserved, 6 sold, 7 handed over to the buyer, 8 case closed.
 */
const progressOfCars = '4314243615474380'

export const cars = defineRecords(world =>
  Array.from({ length: 60 }, (_, index) => createInitialCar(world, index)),
)

function createInitialCar(world: World, index: number): Car {
  const progress = Number(progressOfCars[index % progressOfCars.length])
  const store = world.get(stores)[(index * 5) % 12]!
  const staffName = world.get(staff).find(it => it.storeId === store.id)!.nickname
  const purchasedAt = dayjs()
    .subtract(Math.round(index ** 2 / 40) + (progress > 5 ? 34 : 4), 'day')
    .hour(9 + (index % 9))
    .minute((index * 17) % 60)
  const getTime = (days: number) => purchasedAt.add(days, 'day').format('YYYY-MM-DD HH:mm')
  const getDate = (days: number) => getTime(days).slice(0, 10)

  const carSeries = series[(index * 7) % 23]!
  const year = years[2 + ((index * 5) % 6)]!
  const age = years[0]! - year
  const modelIndex = index % carSeries.models.length
  const { guidancePrice, pl } = getModels(carSeries, year)[modelIndex]!
  /** Returns a price in 元, as a share of the value of the car. Rounds to thousands. */
  const getPrice = (shareOfValue: number) =>
    Math.round(guidancePrice * 0.88 ** age * shareOfValue * 10) * 1000

  const plateNumber = String(10000 + ((index * 7919 + 5231) % 90000))
  const { prefix } = platePrefixes.find(({ cityCode }) => cityCode === store.cityCode)!
  const plate =
    prefix.padEnd(2, 'A') +
    (pl === '纯电动' ? `D${plateNumber}` : plateNumber.replace(/.$/, 'ABCDEFGHJK'[index % 10]!))
  const plateCity = findPlateCity(plate)!
  const yearLetter = 'ABCDEFGHJKLMNPRSTVWXY'[year - 2010]
  const colorId = colorIds[index % colorIds.length]!
  const color = dictionaries.find(it => it.groupCode === 'YS' && it.code === colorId)!.color!
  const createPhoto = (typeCode: string, code: string, url: string, number: number): CarPhoto => {
    return { id: index * 100 + number, typeCode, code, url }
  }
  const sellerIndex = index % sellerNames.length
  const { provinceCode, provinceName, cityCode, cityName, areaCode, areaName } = store

  const isConsigned = index % 9 === 4
  const form: CarForm = {
    ...toModelChoice(carSeries, year, modelIndex),
    vin: `${carSeries.vinStart}${index % 10}A24G${carSeries.id % 10}${yearLetter}N3${plateNumber}`,
    plate,
    plateProvinceId: plateCity.provinceCode,
    plateProvinceName: plateCity.provinceName,
    plateCityId: plateCity.cityCode,
    plateCityName: plateCity.cityName,
    isRestrictedCity: plateCity.isXGCS,
    registrationDate: dayjs(`${year}-${1 + (index % 12)}-${1 + ((index * 11) % 28)}`).format('YYYY-MM-DD'),
    natureOfuse: '1501',
    isUsedToRent: 0,
    drivenDistance: age * 11000 + ((index * 7919) % 9000),
    exteriorColorId: colorId,
    emissionStd: pl === '纯电动' ? '506' : year > 2019 ? '505' : '503',
    purchaseDate: getDate(0),
    purchasePrice: getPrice(0.92),
    isEditPurchasePrice: 1,
    purchaseType: isConsigned ? '04' : '02',
    purchaseTypeSecond: isConsigned ? '0401' : '0201',
    njValidityPeriod: getDate(200),
    jqxValidityPeriod: getDate(150),
    purchaseTax: '1',
    certificateStatus: '1301',
    certificateChangeRecordList: ['1401'],
    storeId: store.id,
    storeName: store.name,
    remark: index % 4 ? '' : '一手车，全程4S店保养，手续齐全。',
    carImgList: Object.keys(photoViews)
      .slice(0, 14)
      .map((code, photoIndex) =>
        createPhoto('vehicle', code, getCarImagePath(carSeries.body, color, code), photoIndex + 1),
      ),
    licenseImgList: Object.entries(carDocuments).map(([code, name], photoIndex) =>
      createPhoto('driving_license', code, `/standin/picture/paper/${name}.jpg`, photoIndex + 51),
    ),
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
    customerInfo: {
      id: sellerIndex + 1,
      typeCode: '1',
      name: sellerNames[sellerIndex],
      phone: `1390571${2000 + sellerIndex * 137}`,
      ...{ provinceCode, provinceName, cityCode, cityName, areaCode, areaName },
      detailAddress: '解放路 18 号',
      receiver: sellerNames[sellerIndex],
      receiverBank: '中国工商银行',
      receiverAccounts: `62220212020${10000000 + sellerIndex}`,
    },
  }

  const pricing: Pricing = {
    id: index + 1,
    status: progress === 2 ? 0 : 1,
    suggestedSellingType: index % 7 === 5 ? 1 : 0,
    suggestedSellingPrice: getPrice(1),
    startingPrice: getPrice(0.94),
    reservePrice: getPrice(0.95),
    managerLimitPrice: getPrice(0.96),
    consultantLimitPrice: getPrice(0.98),
    specialLoanPrice: getPrice(0.99),
    remark: '',
    applyUser: staffName,
    applyTime: getTime(2),
    operator: progress === 2 ? staffName : '陈立',
    operateTime: getTime(progress === 2 ? 2 : 3),
  }
  const cost = {
    id: index + 1,
    item: [
      {
        dicParentCode: '21',
        dicParentName: '整备费用',
        dicGroupCode: '2103',
        dicGroupName: '美容',
        amount: 600 + index * 20,
      },
    ],
    remark: '',
    createUser: staffName,
    createTime: getTime(1),
  }
  const expectedSellDate = dayjs().add(10, 'day').format('YYYY-MM-DD')
  return {
    ...createCar(index + 1, form, staffName, purchasedAt),
    stockStatus: progress === 0 ? 0 : progress < 7 ? 1 : 2,
    enterStockDate: progress ? getDate(1) : undefined,
    saleStatus: progress > 5 ? 2 : progress === 5 ? 3 : 1,
    sellingDate: progress > 5 ? getDate(20) : undefined,
    soldFor: progress > 5 ? getPrice(0.98) : undefined,
    putOnStatus: progress === 4 || progress === 5 ? 1 : 0,
    isClosed: progress === 8,
    evaluateDetectResultCode: progress > 2 ? 'ABBC'[index % 4]! : 'W',
    browseCount: progress > 2 ? (index * 37 + 26) % 180 : 0,
    pricings: progress > 1 ? [pricing] : [],
    costs: index % 3 ? [] : [cost],
    overdueRemarks:
      index < 25 || progress > 5 ? [] : [{ id: index + 1, expectedSellDate, remark: '已调整价格，重点推荐' }],
  }
}
