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

/** An application for a price. A car has the prices, in 元, of the latest that was granted. */
export interface Pricing {
  id: number
  /** 0 in approval, 1 granted, -1 refused. */
  status: 0 | 1 | -1
  /** 0 retail, 1 wholesale. */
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

/** A stock car: its form as last saved, and what has become of it. Of its records the latest stand first. */
export interface Car {
  id: number
  form: CarForm
  createTime: string
  createUser: string
  /** 0 on its way, 1 in stock, 2 gone. */
  stockStatus: 0 | 1 | 2
  enterStockDate?: string
  /** 1 unsold, 2 sold, 3 booked. */
  saleStatus: 1 | 2 | 3
  sellingDate?: string
  /** In 元. */
  soldFor?: number
  putOnStatus: 0 | 1
  scrapStatus: 0 | 1
  isClosed?: boolean
  /** "A" to "E", or "W" for a car that was not inspected. */
  evaluateDetectResultCode: string
  browseCount: number
  pricings: Pricing[]
  costs: {
    id: number
    item: { amount: number | string; dicParentName?: string; dicGroupName?: string }[]
    remark: string
    /** As a list shows them, and as the form gives them back. */
    imageList?: string[]
    photos?: StoredFile[]
    createUser: string
    createTime: string
  }[]
  servicings: (ReconditioningRecord & { id: number })[]
  /** One for the purchase and one for the sale. */
  transfers: Transfer[]
  certificate?: CarCertificationForm
  /** As last listed in the shop, also after it was taken off. */
  listing?: ShopListing
  closing?: CaseClosingForm
  financialPlan?: CarFinancePlan
  overdueRemarks: { id: number; expectedSellDate: string; remark: string }[]
  logs: { content: string; operatorUser: string; operatorTime: string }[]
}

/** A car as it comes from the form. */
export function createCar(id: number, form: CarForm, createUser: string, time = dayjs()): Car {
  const createTime = time.format('YYYY-MM-DD HH:mm')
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

/** What was handed in when the car was bought (1) or sold (2). */
export const findTransfer = ({ transfers }: Car, type: unknown) =>
  transfers.find(it => it.type === Number(type))

// Plates

const plateStarts =
  '京1101 津1201 沪3101 渝5001 苏A3201 苏B3202 苏E3205 浙A3301 浙B3302 浙C3303 皖A3401 闽A3501 闽D3502 鲁A3701 鲁B3702 鄂A4201 粤A4401 粤B4403 粤E4406 粤S4419 川A5101'
    .split(' ')
    .map(text => ({ start: text.slice(0, -4), cityCode: `${text.slice(-4)}00` }))
/** Cities that restrict the purchase of cars. */
const restricted = ['110100', '120100', '310100', '330100', '440100', '440300']

/** The place that issued a plate. */
export function findPlateCity(plate: string) {
  const { cityCode } = plateStarts.find(({ start }) => plate.startsWith(start)) ?? {}
  for (const province of areas) {
    const city = province.children!.find(it => it.value === cityCode)
    if (!city) continue
    const { value: provinceCode, label: provinceName } = province
    const isXGCS = restricted.includes(cityCode!) ? 1 : 0
    return { provinceCode: provinceCode!, provinceName, cityCode, cityName: city.label, isXGCS }
  }
  return null
}

// The cars of the first start

/** Certificates that are photographed, by the code of their place. */
export const carDocuments = {
  driving_license_front: '行驶证正页',
  driving_license_back: '行驶证副页',
  registration: '登记证书',
  insurance: '保险单据',
}

const sellers = '王建国 李秀英 张伟 刘洋 陈静 杨帆 赵磊 黄丽 周涛 吴敏 徐明 孙悦'.split(' ')
const colours = ['301', '302', '304', '301', '303', '306', '302', '305', '301', '307']
/**
 * How far the cars have come: 0 on its way, 1 in stock, 2 price in approval, 3 priced, 4 in the shop, 5 booked,
 * 6 sold, 7 handed over, 8 closed.
 */
const steps = '4314243615474380'

export const cars = defineRecords(world => Array.from({ length: 60 }, (_, at) => makeCar(world, at)))

function makeCar(world: World, at: number): Car {
  const step = Number(steps[at % steps.length])
  const store = world.get(stores)[(at * 5) % 12]!
  const keeper = world.get(staff).find(it => it.storeId === store.id)!.nickname
  const bought = dayjs()
    .subtract(Math.round(at ** 2 / 40) + (step > 5 ? 34 : 4), 'day')
    .hour(9 + (at % 9))
    .minute((at * 17) % 60)
  const time = (days: number) => bought.add(days, 'day').format('YYYY-MM-DD HH:mm')
  const day = (days: number) => time(days).slice(0, 10)

  const of = series[(at * 7) % 23]!
  const year = years[2 + ((at * 5) % 6)]!
  const age = years[0]! - year
  const trim = at % of.models.length
  const { guidancePrice, pl } = getModels(of, year)[trim]!
  /** A part of what the car is worth, in whole thousands. */
  const price = (part: number) => Math.round(guidancePrice * 0.88 ** age * part * 10) * 1000

  const number = String(10000 + ((at * 7919 + 5231) % 90000))
  const { start } = plateStarts.find(({ cityCode }) => cityCode === store.cityCode)!
  const plate =
    start.padEnd(2, 'A') + (pl === '纯电动' ? `D${number}` : number.replace(/.$/, 'ABCDEFGHJK'[at % 10]!))
  const place = findPlateCity(plate)!
  const yearLetter = 'ABCDEFGHJKLMNPRSTVWXY'[year - 2010]
  const colour = colours[at % colours.length]!
  const paint = dictionaries.find(it => it.groupCode === 'YS' && it.code === colour)!.color!
  const photo = (typeCode: string, code: string, url: string, index: number): CarPhoto => {
    return { id: at * 100 + index, typeCode, code, url }
  }
  const seller = at % sellers.length
  const { provinceCode, provinceName, cityCode, cityName, areaCode, areaName } = store

  const isConsigned = at % 9 === 4
  const form: CarForm = {
    ...toModelChoice(of, year, trim),
    vin: `${of.vinStart}${at % 10}A24G${of.id % 10}${yearLetter}N3${number}`,
    plate,
    plateProvinceId: place.provinceCode,
    plateProvinceName: place.provinceName,
    plateCityId: place.cityCode,
    plateCityName: place.cityName,
    isRestrictedCity: place.isXGCS,
    registrationDate: dayjs(`${year}-${1 + (at % 12)}-${1 + ((at * 11) % 28)}`).format('YYYY-MM-DD'),
    natureOfuse: '1501',
    isUsedToRent: 0,
    drivenDistance: age * 11000 + ((at * 7919) % 9000),
    exteriorColorId: colour,
    emissionStd: pl === '纯电动' ? '506' : year > 2019 ? '505' : '503',
    purchaseDate: day(0),
    purchasePrice: price(0.92),
    isEditPurchasePrice: 1,
    purchaseType: isConsigned ? '04' : '02',
    purchaseTypeSecond: isConsigned ? '0401' : '0201',
    njValidityPeriod: day(200),
    jqxValidityPeriod: day(150),
    purchaseTax: '1',
    certificateStatus: '1301',
    certificateChangeRecordList: ['1401'],
    storeId: store.id,
    storeName: store.name,
    remark: at % 4 ? '' : '一手车，全程4S店保养，手续齐全。',
    carImgList: Object.keys(photoViews)
      .slice(0, 14)
      .map((code, index) => photo('vehicle', code, getCarImagePath(of.body, paint, code), index + 1)),
    licenseImgList: Object.entries(carDocuments).map(([code, name], index) =>
      photo('driving_license', code, `/standin/picture/paper/${name}.jpg`, index + 51),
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
      id: seller + 1,
      typeCode: '1',
      name: sellers[seller],
      phone: `1390571${2000 + seller * 137}`,
      ...{ provinceCode, provinceName, cityCode, cityName, areaCode, areaName },
      detailAddress: '解放路 18 号',
      receiver: sellers[seller],
      receiverBank: '中国工商银行',
      receiverAccounts: `62220212020${10000000 + seller}`,
    },
  }

  const pricing: Pricing = {
    id: at + 1,
    status: step === 2 ? 0 : 1,
    suggestedSellingType: at % 7 === 5 ? 1 : 0,
    suggestedSellingPrice: price(1),
    startingPrice: price(0.94),
    reservePrice: price(0.95),
    managerLimitPrice: price(0.96),
    consultantLimitPrice: price(0.98),
    specialLoanPrice: price(0.99),
    remark: '',
    applyUser: keeper,
    applyTime: time(2),
    operator: step === 2 ? keeper : '陈立',
    operateTime: time(step === 2 ? 2 : 3),
  }
  const cost = {
    id: at + 1,
    item: [
      {
        dicParentCode: '21',
        dicParentName: '整备费用',
        dicGroupCode: '2103',
        dicGroupName: '美容',
        amount: 600 + at * 20,
      },
    ],
    remark: '',
    createUser: keeper,
    createTime: time(1),
  }
  const expectedSellDate = dayjs().add(10, 'day').format('YYYY-MM-DD')
  return {
    ...createCar(at + 1, form, keeper, bought),
    stockStatus: step === 0 ? 0 : step < 7 ? 1 : 2,
    enterStockDate: step ? day(1) : undefined,
    saleStatus: step > 5 ? 2 : step === 5 ? 3 : 1,
    sellingDate: step > 5 ? day(20) : undefined,
    soldFor: step > 5 ? price(0.98) : undefined,
    putOnStatus: step === 4 || step === 5 ? 1 : 0,
    isClosed: step === 8,
    evaluateDetectResultCode: step > 2 ? 'ABBC'[at % 4]! : 'W',
    browseCount: step > 2 ? (at * 37 + 26) % 180 : 0,
    pricings: step > 1 ? [pricing] : [],
    costs: at % 3 ? [] : [cost],
    overdueRemarks:
      at < 25 || step > 5 ? [] : [{ id: at + 1, expectedSellDate, remark: '已调整价格，重点推荐' }],
  }
}
