import type { CodeOf, Id } from './common'

// Car models

export interface SeriesGroup {
  groupId: Id
  groupName: string
  values: { id: Id; name: string }[]
}

export interface ModelYear {
  yearCotyName: string | number
  yearCotyImageList?: string[]
  remark?: string
}

export type ModelFilter = 'pl' | 'bsx' | 'door' | 'seat' | 'structure' | 'drivingMode'

export interface ModelQuery {
  year: Id
  /** Id of the car series. */
  carSeries: Id
  modelsQuery: Partial<Record<ModelFilter, string>>
}

/** The car models of one year, and the options of the filters for these models. */
export interface ModelsResponse extends Partial<Record<`${ModelFilter}Config`, { name: string }[]>> {
  carModelsCount?: number
  carModelsList?: CatalogModel[]
}

export interface CatalogModel {
  modelID: Id
  modelName: string
  /** Price of a new car in 万. */
  guidancePrice?: number
  keyConfiguration?: string
}

export interface KeywordModel {
  groupName: string
  brandId: Id
  brandName: string
  seriesId: Id
  seriesName: string
}

// VINs, license plates and vehicle licenses

/** The car to which a VIN belongs. If `modelID` is missing, the user must choose the model. */
export interface VinDecoding {
  brandID?: Id
  brandName?: string
  seriesID?: Id
  /** Name of the car series. */
  carSession?: string
  year?: string | number
  modelID?: Id
  modelName?: string
  /** Brand, series and model in one string. */
  carName?: string
}

export interface PlateArea {
  provinceCode: Id
  provinceName: string
  cityCode: Id
  cityName: string
  /** 1 if the city restricts the purchase of cars. */
  isXGCS?: number
}

/** The phone from which a photo is sent. */
export const PhonePlatform = { android: 2, iphone: 3 } as const

export interface VehicleLicensePhoto {
  path: string
  operationalSource: CodeOf<typeof PhonePlatform>
  groupID: Id
}

/** The data that the server has read from the photo of a vehicle license. */
export interface VehicleLicense {
  name?: string
  cardno?: string
  useCharacte?: string
  registerDate?: string
  vin?: string
}

// The points account

/** The points account to use, and the authorization to use it. */
export interface PointsAccess {
  memberShipID?: Id
  deductMethod: Id
  authCode: string
}

export interface PointsAccount {
  /** Number of points in the account. */
  currentPoint?: number
}

export interface LegacyPageQuery {
  /** The first page is 1. */
  pageNo: number
  pageSize: number
}

export interface PointsRecharge {
  orderName: string
  rechargePoint: number
  payDate: string
}

export interface PointsSpending {
  title: string
  orderAmount: number
  localOrderNo: string
  createDate: string
}

export interface RechargeOrder {
  /** Amount in 元. */
  total_fee: number
  memberShipID?: Id
  orderNo: ''
  orderSorce?: Id
}

// Payments by WeChat, Alipay, points or a prepaid package

/** Data with which the native app opens a WeChat payment. */
export type WxPayParameters = Record<
  'appid' | 'mch_id' | 'nonce_str' | 'packageParms' | 'prepay_id' | 'sign' | 'timestamp',
  string
>

/** Data with which the native app opens an Alipay payment. */
export interface AliPayParameters {
  orderStr: string
}

/** "1202": WeChat, "1203": Alipay, "1205": points, "1207": one report of a prepaid package. */
export type PayChannel = '1202' | '1203' | '1205' | '1207'

/** Pays for a report with WeChat, points or a prepaid package. */
export interface ReportPayment extends PointsAccess {
  appid: string
  orderNo: string
  orderSorce?: Id
  payType: PayChannel
  cardTicketNo: ''
  packageSign: string
}

export interface AliPayReport {
  localOrderNo: string
  cardTicketNo: ''
}

// Report packages

/** The kind of reports in a prepaid package. */
export const ReportPackageType = { maintenance: 1, accident: 2, insuranceClaim: 3 } as const

/** Who can use a prepaid package. */
export const PackageOwner = { user: 0, institution: 1, store: 2 } as const
export type PackageOwner = CodeOf<typeof PackageOwner>

export interface ReportPackageTab {
  packageTypeName: string
  packageList: ReportPackage[]
}

export interface ReportPackage {
  packageCode: string
  /** One of the codes in `ReportPackageType`. */
  packageType: number
  packageName: string
  /** Reduced price in 元. The original price and the saved amount are in 元, too. */
  packageDisCountPrice: number
  packageOriginalPrice: number
  packageRetrenchPrice: number
  packageUsedCount: number
  packageDisRate: number
}

export interface PackageOrder {
  packageCode: string
  packageType: number
  /** If the owner is a store, `subId` is its id. */
  buyType: PackageOwner
  groupId?: Id
  regionId: ''
  subId: Id
  memberId?: Id
  payType: PayChannel
  notify_url: ''
  appid: string
}

export interface PackageUseQuery {
  groupId?: Id
  regionId: Id[]
  /** Ids of the stores. */
  subId: Id[]
  memberId?: Id
  packageType: Id
  buyType: null
  localOrderNo: string
}

export interface PackageUse {
  residueDegreeCount: number
  /** Signature that is sent to pay with one report of the package. */
  packageSign: string
}
