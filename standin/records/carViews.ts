import dayjs from 'dayjs'
import { ApiError, type ApiCall } from '../api'
import { photoViews } from '../pictures'
import type { World } from '../world'
import { cars, findTransfer, type Car } from './cars'
import { dictionaries, getEntryName } from './dictionaries'
import { getConfiguration, getGuidePrice } from './models'
import { filterPerms, regions, stores } from './institution'
import { getTotalCost } from './profit'
import { quotations } from './quotations'

/** Amounts are kept in 元 and shown in 万. */
const inWan = (amount?: number) => amount && amount / 10000
const inText = (amount?: number) => amount && `${inWan(amount)}万`

/** A car as lists show it, filter and sort by it. */
export function toCarRow(world: World, { form, ...car }: Car) {
  const store = world.get(stores).find(it => it.id === Number(form.storeId))!
  const price = car.pricings.find(it => it.status === 1)
  const isPending = car.pricings[0]?.status === 0
  const isStored = car.stockStatus === 1
  const isForAuction = isStored && price?.suggestedSellingType === 1
  const [photo] = form.carImgList
  const { provinceCode, cityCode, areaCode } = form.customerInfo
  return {
    ...form,
    ...car,
    // Too much for a list, or not for everybody.
    carImgList: undefined,
    licenseImgList: undefined,
    otherImgList: undefined,
    customerInfo: undefined,
    purchasePrice: undefined,
    pricings: undefined,
    costs: undefined,
    servicings: undefined,
    transfers: undefined,
    certificate: undefined,
    listing: undefined,
    closing: undefined,
    logs: undefined,

    name: `${form.brandName}${form.seriesName} ${form.year}款 ${form.modelName}`,
    firstImage: photo && (photo.coveredImgUrl || photo.blurredBackgroundUrl || photo.url),
    storeId: store.id,
    storeName: store.name,
    stockStoreName: store.name,
    regionId: store.regionId,
    regionName: world.get(regions).find(it => it.id === store.regionId)!.name,
    cityName: store.cityName,
    brandModel: { brandId: form.brandId, seriesId: form.seriesId, modelId: form.modelId, year: form.year },
    storeArea: { provinceId: store.provinceCode, cityId: store.cityCode, areaId: store.areaCode },
    sellerArea: { provinceCode, cityCode, areaCode },
    storageAge: isStored ? dayjs().diff(car.enterStockDate, 'day') : null,
    chairColor: form.moreInfo.chairColor,
    certificateRecord: form.certificateChangeRecordList,
    exteriorColorName: getEntryName('YS', form.exteriorColorId),
    emissionStdName: getEntryName('PFBZ', form.emissionStd),
    natureOfuseName: getEntryName('SYXZ', form.natureOfuse),
    purchaseTypeName: getEntryName('CGLY', form.purchaseTypeSecond),
    stockStatusName: ['待入库', '在库', '已出库'][car.stockStatus],
    saleStatusName: ['未售', '已售', '已预订'][car.saleStatus - 1],
    putOnStatusName: car.putOnStatus ? '已上架' : '',
    gavelryAuctionStatusName: car.isInAuction ? '竞拍中' : isForAuction ? '待竞拍' : '',
    auctionTime: isForAuction ? `${dayjs().format('YYYY-MM-DD')} 20:00` : null,
    detectColorCode: car.evaluateDetectResultCode,
    detectResult: `${car.evaluateDetectResultCode}级`,
    pricingStatus: price ? 2 : isPending ? 1 : 0,
    salePricingStatus: isPending ? 2 : price ? 1 : 0,
    suggestedSellingType: price?.suggestedSellingType,
    suggestedSellingTypeName: price && ['零售', '批售'][price.suggestedSellingType],
    finallySellingType: price && 16 + price.suggestedSellingType,
    suggestedSellingPrice: inWan(price?.suggestedSellingPrice),
    sellingPrice: inWan(car.soldFor),
  }
}

// What can be done with a car

const isHere = ({ scrapStatus, stockStatus }: Car) => !scrapStatus && stockStatus < 2
const isOnSale = (car: Car) => isHere(car) && car.stockStatus === 1 && car.saleStatus !== 2
const isPriced = (car: Car) => isOnSale(car) && car.pricings.some(it => it.status === 1)

/** Codes of actions, and the state in which a car is ready for them. */
const actions: [codes: string, isReady: (car: Car) => unknown][] = [
  [
    `vehicle:share common:internal_price:view vehicle:query_opportunity vehicle:query_sale_transfer
    vehicle:query_readiness vehicle:query_evaluate_detect_report vehicle:query_auction_detect_report
    vehicle:query_authentication vehicle:query_detection_order vehicle:remote_detection:view`,
    () => true,
  ],
  [
    `vehicle:edit vehicle:video vehicle:cost_apply vehicle:overdue_remark vehicle:purchase_transfer
    vehicle:scrapped_set vehicle:apply_readiness vehicle:cover_plate`,
    isHere,
  ],
  ['vehicle:quick_in_stock vehicle:in_stock vehicle:apply_return', car => isHere(car) && !car.stockStatus],
  [
    `vehicle:sales_pricing vehicle:sales_pricing:apply vehicle:evaluate_detect vehicle:bidding_detect
    vehicle:detect_dispatch vehicle:quick_move_stock vehicle:authentication
    vehicle:add_quotation_prices`,
    isOnSale,
  ],
  // Sold cars too: they are handed over.
  ['vehicle:quick_out_stock', car => isHere(car) && car.stockStatus],
  ['vehicle:put_on', car => isPriced(car) && !car.putOnStatus],
  ['vehicle:send_auction', car => isPriced(car) && !car.putOnStatus && !car.isInAuction],
  ['vehicle:put_off vehicle:query_put_on_info', car => car.putOnStatus],
  ['vehicle:sales_transfer', car => car.saleStatus === 2],
  ['common:closing_case:process', car => car.saleStatus === 2 && !car.isClosed],
  ['common:closing_case:view', car => car.isClosed],
  ['vehicle:return_stock', car => car.stockStatus === 2 && car.saleStatus !== 2],
  ['vehicle:scrapped_set_cancel', car => car.scrapStatus],
]

/** The auction's own inspection is done for some cars. */
const isAuctionReady = ({ id }: Car) => id % 4 === 2

export function getCarPerms({ world, userId }: ApiCall, car: Car): string[] {
  const ready = actions.filter(([, isReady]) => isReady(car)).flatMap(([codes]) => codes.split(/\s+/))
  const perms = filterPerms(world, userId, ready)
  // Who may set a price need not apply for one.
  return perms.filter(it => it !== 'vehicle:sales_pricing:apply' || !perms.includes('vehicle:sales_pricing'))
}

export function getCar({ world }: ApiCall, id: unknown): Car {
  const car = world.get(cars).find(it => it.id === Number(id))
  if (!car) throw new ApiError('A0400', '车辆不存在')
  return car
}

/** The car, if the user may do that with it. */
export function getCarWithPerm(call: ApiCall, id: unknown, perm: string): Car {
  const car = getCar(call, id)
  if (!getCarPerms(call, car).includes(perm)) throw new ApiError('A0301', '您没有该车辆的操作权限')
  return car
}

// The whole car

const colourOf = (code: unknown) => dictionaries.find(it => it.groupCode === 'YS' && it.code === code)?.color
const flag = (value: unknown, names = ['无', '有']) => names[Number(value ?? -1)]
const owners: Record<string, string> = {
  0: '私车',
  1: '公车-非租赁或汽车服务公司',
  4: '公车-租赁',
  5: '公车-汽车服务公司',
}

export function carDetail(call: ApiCall, car: Car) {
  const { form } = car
  const { moreInfo: more } = form
  const row = toCarRow(call.world, car)
  const perms = getCarPerms(call, car)
  const price = car.pricings.find(it => it.status === 1)
  const guide = getGuidePrice(form.modelId)
  const costs = getTotalCost(car)
  const [standard] = getConfiguration(form.modelId).filter(({ key }) => key === 'standard')
  const chosen = form.configs.configItemList
  return {
    ...more,
    ...row,
    perms,
    images: form.carImgList.map(({ url, coveredImgUrl, blurredBackgroundUrl, code }) => ({
      code,
      name: photoViews[code]?.[0],
      imgUrl: url,
      coveredImgUrl: coveredImgUrl || blurredBackgroundUrl,
      blurredBackgroundUrl,
      isVehicleImg: true,
    })),
    vehicleStatusArray: [
      row.stockStatusName,
      row.saleStatusName,
      row.putOnStatusName,
      car.scrapStatus && '已报废',
    ].filter(Boolean),
    attentionCount: Math.floor(car.browseCount / 12),
    vehicleQuotationCount: call.world.get(quotations).filter(it => it.vehicleId === car.id).length,
    lastVehicleOverdueRemark: car.overdueRemarks[0],
    showFinancialPlan: isOnSale(car),

    newCarPriceStr: guide && `${guide}万`,
    newCarGuidePrice: guide,
    newCarGuidePriceDollar: guide && guide * 10000,
    suggestedSellingPrice: inText(price?.suggestedSellingPrice),
    suggestedSellingPriceDollar: price?.suggestedSellingPrice,
    specialLoanPriceDollar: price?.specialLoanPrice,
    sellingPrice: inText(car.soldFor),
    ...(perms.includes('common:internal_price:view') && {
      retailPrice: inText(price?.suggestedSellingPrice),
      startingPrice: inText(price?.startingPrice),
      reservePrice: inText(price?.reservePrice),
      managerLimitPrice: inText(price?.managerLimitPrice),
      consultantLimitPrice: inText(price?.consultantLimitPrice),
      specialLoanPrice: inText(price?.specialLoanPrice),
      purchasePrice: inText(Number(form.purchasePrice)),
      derivativeCost: inText(costs),
      totalCost: inText(Number(form.purchasePrice) + costs),
    }),

    evaluateDetectResult: car.evaluateDetectResultCode === 'W' ? '未检测' : car.evaluateDetectResultCode,
    auctionDetectLeveCode: isAuctionReady(car) ? 'B' : 'W',
    auctionDetectLeve: isAuctionReady(car) ? 'B' : '未检测',
    auctionDetection: 0,
    authenticationStatus: String(car.certificate?.authenticationStatus ?? 0),
    authenticationStatusName: ['未认证', '厂家认证', '机构认证'][
      Number(car.certificate?.authenticationStatus ?? 0)
    ],
    purchaseTransferStatus: findTransfer(car, 1) ? 1 : 0,
    purchaseTransferId: findTransfer(car, 1)?.id,
    saleTransferStatus: findTransfer(car, 2) ? 1 : 0,
    saleTransferId: findTransfer(car, 2)?.id,
    reconditioningStatus: car.servicings.length ? 1 : 0,
    reconditioningStatusName: car.servicings.length ? '已整备' : '未整备',

    provinceId: row.storeArea.provinceId,
    cityId: row.storeArea.cityId,
    provinceName: form.plateProvinceName,
    belongPlace: `${form.plateProvinceName ?? ''}${form.plateCityName ?? ''}`,
    customerId: form.customerInfo.id,
    exteriorColorCode: colourOf(form.exteriorColorId),
    chairColorCode: colourOf(more.chairColor),
    chairColorName: getEntryName('YS', more.chairColor),
    busTypeName: getEntryName('KCLX', more.busType),
    ownersTypeName: owners[more.ownersType ?? ''],
    purchaseTaxName: getEntryName('GZSZT', form.purchaseTax),
    certificateStatusName: getEntryName('BZZT', form.certificateStatus),
    certificateRecordName: row.certificateRecord?.map(code => getEntryName('CZBG', code)).join('、'),
    isUsedToRentName: flag(form.isUsedToRent, ['否', '是']),
    isOffsetPriceName: flag(form.isOffsetPrice, ['否', '是']),
    isChangeStopwatchName: flag(more.isChangeStopwatch),
    isHaveToolsName: flag(more.isHaveTools),
    isHaveUseIllustrateName: flag(more.isHaveUseIllustrate),
    isMaintenanceStrategyName: flag(more.isMaintenanceStrategy),
    checkConfigs: [
      standard && {
        code: 'standard',
        key: standard.name,
        itemList: standard.configTypeList.flatMap(it => it.configItemList),
      },
      chosen?.length && { code: 'optional', key: '选装及改装配置', itemList: chosen },
    ].filter(Boolean),
  }
}
