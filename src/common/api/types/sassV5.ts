import type { Id, ExtensibleRecord } from './common'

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
  /** The id of the series. */
  carSeries: Id
  modelsQuery: Partial<Record<ModelFilter, string>>
}

/** The models of a year with the choices that narrow them down. */
export interface ModelsResponse extends Partial<Record<`${ModelFilter}Config`, { name: string }[]>> {
  carModelsCount?: number
  carModelsList?: CatalogModel[]
}

export interface CatalogModel {
  modelID: Id
  modelName: string
  /** New-car price in 万. */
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

// What identifies a car

/** What a VIN says about its car; without `modelID` the user picks the model. */
export interface VinDecoding {
  brandID?: Id
  brandName?: string
  seriesID?: Id
  /** The series' name. */
  carSession?: string
  year?: string | number
  modelID?: Id
  modelName?: string
  /** Brand, series and model as one name. */
  carName?: string
}

export interface PlateArea {
  provinceCode: Id
  provinceName: string
  cityCode: Id
  cityName: string
  /** 1 where the purchase of cars is restricted. */
  isXGCS?: number
}

export interface VehicleLicensePhoto {
  path: string
  /** 2 Android, 3 iPhone. */
  operationalSource: 2 | 3
  groupID: Id
}

/** A driving licence as read from its photo. */
export interface VehicleLicense extends ExtensibleRecord {
  name?: string
  cardno?: string
  useCharacte?: string
  registerDate?: string
  vin?: string
}

// The points account

/** Whose account, and by what right it is used. */
export interface PointsAccess {
  memberShipID?: Id
  deductMethod: Id
  authCode: string
}

export interface PointsAccount extends ExtensibleRecord {
  /** The balance. */
  currentPoint?: number
}

export interface LegacyPageQuery {
  /** From 1. */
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
  /** In 元. */
  total_fee: number
  memberShipID?: Id
  orderNo: ''
  orderSorce?: Id
}

// Payments

/** What WeChat needs to open a payment. */
export type WxPayParameters = Record<
  'appid' | 'mch_id' | 'nonce_str' | 'packageParms' | 'prepay_id' | 'sign' | 'timestamp',
  string
>

/** What Alipay needs. */
export interface AliPayParameters {
  orderStr: string
}

/** "1202" WeChat, "1203" Alipay, "1205" points, "1207" one use of a package. */
export type PayChannel = '1202' | '1203' | '1205' | '1207'

/** Pays for a report by WeChat, points or package. */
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

// Packages of reports

export interface ReportPackageTab {
  packageTypeName: string
  packageList: ReportPackage[]
}

export interface ReportPackage {
  packageCode: string
  /** 1 maintenance, 2 accidents, 3 insurance claims. */
  packageType: number
  packageName: string
  /** In 元, as the two others. */
  packageDisCountPrice: number
  packageOriginalPrice: number
  packageRetrenchPrice: number
  packageUsedCount: number
  packageDisRate: number
}

export interface PackageOrder {
  packageCode: string
  packageType: number
  /** 0 for the user, 1 the institution, 2 the store `subId`. */
  buyType: 0 | 1 | 2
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
  /** The stores. */
  subId: Id[]
  memberId?: Id
  packageType: Id
  buyType: null
  localOrderNo: string
}

export interface PackageUse {
  residueDegreeCount: number
  /** Pays with one use. */
  packageSign: string
}
