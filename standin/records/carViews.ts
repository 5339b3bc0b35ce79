import dayjs from 'dayjs'
import { PricingStatus, SalePricingStatus, SellingType, TransferType } from '@/common/api/types/carManage'
import { ApiError, type ApiCall } from '../api'
import { photoViews } from '../images'
import type { World } from '../world'
import {
  cars,
  CarSaleStatus,
  findApprovedPricing,
  findTransfer,
  PricingRequestStatus,
  StockStatus,
  type Car,
} from './cars'
import { dictionaries, DictionaryCode, getEntryName } from './dictionaries'
import { getConfiguration, getGuidePrice } from './models'
import { filterPerms, regions, stores } from './institution'
import { getTotalCost } from './profit'
import { quotations } from './quotations'

/** Converts an amount from 元 to 万元. A missing amount stays undefined. */
const toOptionalWan = (amount?: number) => amount && amount / 10000
/** Formats an amount in 元 as text, for example "8.5万". */
const formatWan = (amount?: number) => amount && `${toOptionalWan(amount)}万`

/** The code of retail sales in the dictionary of sale types. Wholesale has the next code. */
const retailSaleType = 16

/** Converts a car to the row of a list. The row also has all fields by which users can filter and sort. */
export function toCarRow(world: World, { form, ...car }: Car) {
  const store = world.get(stores).find(it => it.id === Number(form.storeId))!
  const approvedPricing = findApprovedPricing(car)
  const isInStock = car.stockStatus === StockStatus.inStock
  const isForAuction = isInStock && approvedPricing?.suggestedSellingType === SellingType.wholesale
  const [photo] = form.carImgList
  const { provinceCode, cityCode, areaCode } = form.customerInfo
  return {
    ...form,
    ...car,
    // Lists don't contain these fields: they are too large, or some users must not see them.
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
    storageAge: isInStock ? dayjs().diff(car.enterStockDate, 'day') : null,
    chairColor: form.moreInfo.chairColor,
    certificateRecord: form.certificateChangeRecordList,
    exteriorColorName: getEntryName(DictionaryCode.color, form.exteriorColorId),
    emissionStdName: getEntryName(DictionaryCode.emissionStandard, form.emissionStd),
    natureOfuseName: getEntryName(DictionaryCode.natureOfUse, form.natureOfuse),
    purchaseTypeName: getEntryName(DictionaryCode.purchaseType, form.purchaseTypeSecond),
    stockStatusName: ['待入库', '在库', '已出库'][car.stockStatus],
    saleStatusName: ['未售', '已售', '已预订'][car.saleStatus - 1],
    putOnStatusName: car.putOnStatus ? '已上架' : '',
    gavelryAuctionStatusName: getAuctionStatusName(car, isForAuction),
    auctionTime: isForAuction ? `${dayjs().format('YYYY-MM-DD')} 20:00` : null,
    detectColorCode: car.evaluateDetectResultCode,
    detectResult: `${car.evaluateDetectResultCode}级`,
    ...getPricingStatuses(car),
    suggestedSellingType: approvedPricing?.suggestedSellingType,
    suggestedSellingTypeName: approvedPricing && ['零售', '批售'][approvedPricing.suggestedSellingType],
    // In the dictionary of sale types, the code for wholesale follows the code for retail.
    finallySellingType: approvedPricing && retailSaleType + approvedPricing.suggestedSellingType,
    suggestedSellingPrice: toOptionalWan(approvedPricing?.suggestedSellingPrice),
    sellingPrice: toOptionalWan(car.soldFor),
  }
}

/** Returns whether a car is in an auction or waits for one. Cars that are sold in other ways have an empty text. */
function getAuctionStatusName({ isInAuction }: Pick<Car, 'isInAuction'>, isForAuction: boolean): string {
  if (isInAuction) return '竞拍中'
  return isForAuction ? '待竞拍' : ''
}

/**
 * Returns the two fields that describe whether a car has a price. If a new price is in approval, the previous price is
 * still valid. In this case, `pricingStatus` is "priced" and `salePricingStatus` is "in approval".
 */
function getPricingStatuses(car: Pick<Car, 'pricings'>) {
  const hasPrice = !!findApprovedPricing(car)
  const isInApproval = car.pricings[0]?.status === PricingRequestStatus.inApproval
  // Both numbers mean that the car has a price. The two fields have different codes for it.
  const priced = { pricingStatus: 2, salePricingStatus: 1 }
  if (hasPrice) return isInApproval ? { ...priced, salePricingStatus: SalePricingStatus.inApproval } : priced
  if (isInApproval) {
    return { pricingStatus: PricingStatus.inApproval, salePricingStatus: SalePricingStatus.inApproval }
  }
  return { pricingStatus: PricingStatus.unpriced, salePricingStatus: 0 }
}

// Permissions

/** Whether the dealer has the car or has bought it, and the car has not been scrapped. */
const isAvailable = ({ scrapStatus, stockStatus }: Car) =>
  !scrapStatus && stockStatus !== StockStatus.outOfStock
const isSold = (car: Car) => car.saleStatus === CarSaleStatus.sold
const isOnSale = (car: Car) => isAvailable(car) && car.stockStatus === StockStatus.inStock && !isSold(car)
const isPriced = (car: Car) => isOnSale(car) && !!findApprovedPricing(car)

/** Permissions that depend on the status of a car. Each group has a condition that the car must fulfill. */
const permRules: [codes: string, isAllowed: (car: Car) => unknown][] = [
  [
    `vehicle:share common:internal_price:view vehicle:query_opportunity vehicle:query_sale_transfer
    vehicle:query_readiness vehicle:query_evaluate_detect_report vehicle:query_auction_detect_report
    vehicle:query_authentication vehicle:query_detection_order vehicle:remote_detection:view`,
    () => true,
  ],
  [
    `vehicle:edit vehicle:video vehicle:cost_apply vehicle:overdue_remark vehicle:purchase_transfer
    vehicle:scrapped_set vehicle:apply_readiness vehicle:cover_plate`,
    isAvailable,
  ],
  [
    'vehicle:quick_in_stock vehicle:in_stock vehicle:apply_return',
    car => isAvailable(car) && car.stockStatus === StockStatus.expected,
  ],
  [
    `vehicle:sales_pricing vehicle:sales_pricing:apply vehicle:evaluate_detect vehicle:bidding_detect
    vehicle:detect_dispatch vehicle:quick_move_stock vehicle:authentication
    vehicle:add_quotation_prices`,
    isOnSale,
  ],
  // Also allowed for sold cars, because they leave the stock when the buyer gets them.
  ['vehicle:quick_out_stock', car => isAvailable(car) && car.stockStatus === StockStatus.inStock],
  ['vehicle:put_on', car => isPriced(car) && !car.putOnStatus],
  ['vehicle:send_auction', car => isPriced(car) && !car.putOnStatus && !car.isInAuction],
  ['vehicle:put_off vehicle:query_put_on_info', car => car.putOnStatus],
  ['vehicle:sales_transfer', isSold],
  ['common:closing_case:process', car => isSold(car) && !car.isClosed],
  ['common:closing_case:view', car => car.isClosed],
  ['vehicle:return_stock', car => car.stockStatus === StockStatus.outOfStock && !isSold(car)],
  ['vehicle:scrapped_set_cancel', car => car.scrapStatus],
]

/** Whether the auction platform has inspected the car. In the sample data, this is the case for every fourth car. */
const hasAuctionInspection = ({ id }: Car) => id % 4 === 2

/** Returns the permissions that the user has for a car. The status of the car limits them. */
export function getCarPerms({ world, userId }: ApiCall, car: Car): string[] {
  const allowedPerms = permRules
    .filter(([, isAllowed]) => isAllowed(car))
    .flatMap(([codes]) => codes.split(/\s+/))
  const perms = filterPerms(world, userId, allowedPerms)
  // Users who can set a price themselves don't ask other staff members for a price.
  const canSetPrice = perms.includes('vehicle:sales_pricing')
  return perms.filter(perm => !canSetPrice || perm !== 'vehicle:sales_pricing:apply')
}

export function getCar({ world }: ApiCall, id: unknown): Car {
  const car = world.get(cars).find(it => it.id === Number(id))
  if (!car) throw new ApiError('A0400', '车辆不存在')
  return car
}

/** Returns the car with this id. Throws an error if the user doesn't have the permission `perm` for it. */
export function getCarWithPerm(call: ApiCall, id: unknown, perm: string): Car {
  const car = getCar(call, id)
  if (!getCarPerms(call, car).includes(perm)) throw new ApiError('A0301', '您没有该车辆的操作权限')
  return car
}

// Details

/** Returns the color value of a code in the dictionary of colors. */
const getColorValue = (code: unknown) =>
  dictionaries.find(it => it.groupCode === DictionaryCode.color && it.code === code)?.color
/** Returns the text for a flag: "无" for 0, "有" for 1, and undefined if the flag isn't set. */
const getFlagName = (value: unknown, names = ['无', '有']) => names[Number(value ?? -1)]
const ownerTypeNames: Record<string, string> = {
  0: '私车',
  1: '公车-非租赁或汽车服务公司',
  4: '公车-租赁',
  5: '公车-汽车服务公司',
}

/** Converts a car to the data of its detail screen. Internal prices are only included if the user may see them. */
export function toCarDetail(call: ApiCall, car: Car) {
  const { form } = car
  const row = toCarRow(call.world, car)
  const perms = getCarPerms(call, car)
  return {
    ...form.moreInfo,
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
    ...getPriceFields(car),
    ...(perms.includes('common:internal_price:view') && getInternalPriceFields(car)),
    ...getProgressFields(car),
    provinceId: row.storeArea.provinceId,
    cityId: row.storeArea.cityId,
    provinceName: form.plateProvinceName,
    belongPlace: `${form.plateProvinceName ?? ''}${form.plateCityName ?? ''}`,
    customerId: form.customerInfo.id,
    ...getNameFields(car),
    checkConfigs: getEquipment(car),
  }
}

/**
 * Returns the prices of a car that all users may see. Fields whose names end with "Dollar" are in 元, and the others in
 * 万元.
 */
function getPriceFields(car: Car) {
  const approvedPricing = findApprovedPricing(car)
  const guidePrice = getGuidePrice(car.form.modelId)
  return {
    newCarPriceStr: guidePrice && `${guidePrice}万`,
    newCarGuidePrice: guidePrice,
    newCarGuidePriceDollar: guidePrice && guidePrice * 10000,
    suggestedSellingPrice: formatWan(approvedPricing?.suggestedSellingPrice),
    suggestedSellingPriceDollar: approvedPricing?.suggestedSellingPrice,
    specialLoanPriceDollar: approvedPricing?.specialLoanPrice,
    sellingPrice: formatWan(car.soldFor),
  }
}

/** Returns the prices and costs of a car that only users with a special permission may see. */
function getInternalPriceFields(car: Car) {
  const approvedPricing = findApprovedPricing(car)
  const purchasePrice = Number(car.form.purchasePrice)
  const totalCosts = getTotalCost(car)
  return {
    retailPrice: formatWan(approvedPricing?.suggestedSellingPrice),
    startingPrice: formatWan(approvedPricing?.startingPrice),
    reservePrice: formatWan(approvedPricing?.reservePrice),
    managerLimitPrice: formatWan(approvedPricing?.managerLimitPrice),
    consultantLimitPrice: formatWan(approvedPricing?.consultantLimitPrice),
    specialLoanPrice: formatWan(approvedPricing?.specialLoanPrice),
    purchasePrice: formatWan(purchasePrice),
    derivativeCost: formatWan(totalCosts),
    totalCost: formatWan(purchasePrice + totalCosts),
  }
}

/** Returns whether a car has been inspected, certified, transferred and reconditioned. */
function getProgressFields(car: Car) {
  const certification = Number(car.certificate?.authenticationStatus ?? 0)
  const purchaseTransfer = findTransfer(car, TransferType.purchase)
  const saleTransfer = findTransfer(car, TransferType.sale)
  const isReconditioned = car.servicings.length > 0
  const notInspected = 'W'
  const inspectionGrade = car.evaluateDetectResultCode
  return {
    evaluateDetectResult: inspectionGrade === notInspected ? '未检测' : inspectionGrade,
    auctionDetectLeveCode: hasAuctionInspection(car) ? 'B' : notInspected,
    auctionDetectLeve: hasAuctionInspection(car) ? 'B' : '未检测',
    auctionDetection: 0,
    authenticationStatus: String(car.certificate?.authenticationStatus ?? 0),
    authenticationStatusName: ['未认证', '厂家认证', '机构认证'][certification],
    purchaseTransferStatus: purchaseTransfer ? 1 : 0,
    purchaseTransferId: purchaseTransfer?.id,
    saleTransferStatus: saleTransfer ? 1 : 0,
    saleTransferId: saleTransfer?.id,
    reconditioningStatus: isReconditioned ? 1 : 0,
    reconditioningStatusName: isReconditioned ? '已整备' : '未整备',
  }
}

/** Returns the names and colors for the codes in the form of a car. */
function getNameFields({ form }: Car) {
  const { moreInfo } = form
  return {
    exteriorColorCode: getColorValue(form.exteriorColorId),
    chairColorCode: getColorValue(moreInfo.chairColor),
    chairColorName: getEntryName(DictionaryCode.color, moreInfo.chairColor),
    busTypeName: getEntryName(DictionaryCode.busType, moreInfo.busType),
    ownersTypeName: ownerTypeNames[moreInfo.ownersType ?? ''],
    purchaseTaxName: getEntryName(DictionaryCode.purchaseTaxStatus, form.purchaseTax),
    certificateStatusName: getEntryName(DictionaryCode.certificateStatus, form.certificateStatus),
    certificateRecordName: form.certificateChangeRecordList
      ?.map(code => getEntryName(DictionaryCode.certificateChange, code))
      .join('、'),
    isUsedToRentName: getFlagName(form.isUsedToRent, ['否', '是']),
    isOffsetPriceName: getFlagName(form.isOffsetPrice, ['否', '是']),
    isChangeStopwatchName: getFlagName(moreInfo.isChangeStopwatch),
    isHaveToolsName: getFlagName(moreInfo.isHaveTools),
    isHaveUseIllustrateName: getFlagName(moreInfo.isHaveUseIllustrate),
    isMaintenanceStrategyName: getFlagName(moreInfo.isMaintenanceStrategy),
  }
}

/**
 * Returns the equipment of a car in two groups: the standard equipment of the model, and the optional equipment that
 * staff members have selected. An empty group is left out.
 */
function getEquipment({ form }: Car) {
  const standardConfig = getConfiguration(form.modelId).find(({ key }) => key === 'standard')
  const chosenConfigs = form.configs.configItemList
  return [
    standardConfig && {
      code: 'standard',
      key: standardConfig.name,
      itemList: standardConfig.configTypeList.flatMap(it => it.configItemList),
    },
    chosenConfigs?.length && { code: 'optional', key: '选装及改装配置', itemList: chosenConfigs },
  ].filter(Boolean)
}
