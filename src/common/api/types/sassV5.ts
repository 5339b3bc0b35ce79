import type { Id } from '@/store'
import type { Value } from './common'

export interface GetOCRDrivingParams {
  path?: Value
  operationalSource?: Value
  groupID?: Id
}

export interface GetResolveVINParams {
  vin?: Value
}

export interface GetPlageBelongPlaceParams {
  plateNumber?: Value
}

export interface GetCarModelsModelListAPPParams {
  year?: Value
  carSeries?: Value
  modelsQuery?: object
  pl?: Value
  bsx?: Value
  door?: Value
  seat?: Value
  structure?: Value
  drivingMode?: Value
}

export interface GetMemberShipByMemberShipIDParams {
  memberShipID?: Id
  deductMethod?: Value
  authCode?: Value
}

export interface GetPointConsumeAndRechargeParams {
  memberShipID?: Id
  pageNo?: number
  pageSize?: number
}

export interface GetConsumeRecordsModelByMemberIDParams {
  memberID?: Id
  pageNo?: number
  pageSize?: number
  startSize?: Value
}

export interface PointTrechargeCreateOrderParams {
  total_fee?: Value
  memberShipID?: Id
  orderNo?: Value
  orderSorce?: Value
  appid?: Value
}

export interface AliPayPointTrechargeUnifiedOrderAPPParams {
  pointTrechargeCreateOrder?: Value
  appid?: Value
}

export interface GetUnionOrderStrByOrderNoParams {
  appid?: Value
  orderNo?: Value
  memberShipID?: Id
  orderSorce?: Value
  payType?: Value
  cardTicketNo?: Value
  queryType?: Value
  packageSign?: Value
  deductMethod?: Value
  authCode?: Value
}

export interface GetAliPayparmsByOrderNoParams {
  localOrderNo?: Value
  cardTicketNo?: Value
  queryType?: Value
}

export interface GetAccidentReportUnionOrderStrByOrderNoParams {
  getUnionOrderStrByOrderNo?: Value
  servicePriceNO?: Value
  queryType?: Value
}

export interface GetAccidentReportAliPayparmsByOrderNoParams {
  localOrderNo?: Value
  servicePriceNO?: Value
  cardTicketNo?: Value
}

export interface AJWLPayForPointParams {
  localOrderNo?: Value
}

export interface AJWLPayForWxPayParams {
  localOrderNo?: Value
  appid?: Value
}

export interface AJWLPayForAliPayParams {
  localOrderNo?: Value
}

export interface CXPayForPointWXPayParams {
  getAccidentReportUnionOrderStrByOrderNo?: Value
  servicePriceNO?: Value
}

export interface CXPayForALiPayParams {
  localOrderNo?: Value
  servicePriceNO?: Value
  cardTicketNo?: Value
}

export interface CreateProductPackageOrderParams {
  param?: Value
  packageCode?: Value
  packageType?: Value
  buyType?: Value
  groupId?: Id
  regionId?: Id
  subId?: Id
  memberId?: Id
  payType?: Value
  notify_url?: Value
  appid?: Value
}

export interface GetPackageTokenByMemberIdParams {
  param?: Value
  groupId?: Id
  regionId?: Id
  subId?: Id
  memberId?: Id
  packageType?: Value
  buyType?: Value
  localOrderNo?: Value
}

export interface GetModelListByKeywordsParams {
  keyWord?: Value
}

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
}

export interface PlatePlace {
  provinceCode: Id
  provinceName: string
  cityCode: Id
  cityName: string
  /** 1 where the purchase of cars is restricted. */
  isXGCS?: number
}

/** A driving licence as read from its photo. */
export interface DrivingLicence {
  name?: string
  cardno?: string
  useCharacte?: string
  registerDate?: string
  vin?: string
  [field: string]: unknown
}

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

export interface CatalogueModel {
  modelID: Id
  modelName: string
  /** New-car price in 万. */
  guidancePrice?: number
  keyConfiguration?: string
}

/** The models of a year with the choices that narrow them down ("plConfig" and five others). */
export interface ModelAnswer {
  carModelsCount?: number
  carModelsList?: CatalogueModel[]
  [config: `${string}Config`]: { name: string }[] | undefined
}

export interface KeywordModel {
  groupName: string
  brandId: Id
  brandName: string
  seriesId: Id
  seriesName: string
}
