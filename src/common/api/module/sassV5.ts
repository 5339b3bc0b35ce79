/*
 * Declares the calls to a second server, whose base address comes from the settings instead of the
 * `erp-` paths that the neighbouring modules use. They cover car model lookup, VINs and plates,
 * the points account, and payments for reports, transport orders and packages. A car is found step
 * by step: a brand id gives its series, and a series id gives its years and models. The payment
 * calls mostly come in pairs, one returning parameters for WeChat and one for Alipay.
 */
import type { BrandGroup } from '@/common/api/types/brandModel'
import type { Id } from '@/common/api/types/common'
import { settings } from '@/settings'
import { post, scopeOnly } from '../endpoint'
import type { IdFields } from '../types/common'
import type {
  AliPayParameters,
  AliPayReport,
  VehicleLicense,
  KeywordModel,
  LegacyPageQuery,
  VehicleLicensePhoto,
  ModelsResponse,
  ModelQuery,
  ModelYear,
  PackageOrder,
  PackageUse,
  PackageUseQuery,
  PlateArea,
  PointsAccess,
  PointsAccount,
  PointsSpending,
  PointsRecharge,
  RechargeOrder,
  ReportPackageTab,
  ReportPayment,
  SeriesGroup,
  VinDecoding,
  WxPayParameters,
} from '../types/sassV5'

/**
 * The setting must end in a slash, because `api` is appended directly: a base of `host/` gives
 * `host/api`, but `host` would give `hostapi`. The value is built once, when the module loads, so
 * a later change to the setting has no effect here.
 */
const api = `${settings.sassV5}api`

// Car models

export const getListFirstCharValues = post<void, BrandGroup[]>(
  `${api}/PublicCarData/GetListFirstCharValues`,
  scopeOnly,
)
/**
 * A flat list of ids and names, where getListFirstCharValues returns the brands in groups.
 */
export const GetCarBrandList = post<void, { id: Id; name: string }[]>(
  `${api}/PublicCarData/GetCarBrandList`,
  scopeOnly,
)
export const getCatalogAndCarSeriesByBrandID = post<IdFields<'brandID'>, SeriesGroup[]>(
  `${api}/PublicCarData/GetCatalogAndCarSeriesByBrandID`,
)
/**
 * The key is `seriesID` here but `seriesId` in getCarModelBySeriesIDAndYearMobile, so a request
 * object for one doesn't fit the other.
 */
export const getCarYearModelListAPP = post<IdFields<'seriesID'>, ModelYear[]>(
  `${api}/PublicData/GetCarYearModelListAPP`,
)
/** Returns the car models of a series, grouped by year. */
export const getCarModelBySeriesIDAndYearMobile = post<IdFields<'seriesId'>, Omit<SeriesGroup, 'groupId'>[]>(
  `${api}/PublicCarData/GetCarModelBySeriesIDAndYearMobile`,
)
export const getCarModelsModelListAPP = post<ModelQuery, ModelsResponse>(
  `${api}/PublicData/GetCarModelsModelListAPP`,
)
export const GetModelListByKeywords = post<{ keyWord: string }, KeywordModel[]>(
  `${api}/PublicData/GetModelListByKeywords`,
)

// VINs, license plates and vehicle licenses

export const getResolveVIN = post<{ vin: string }, VinDecoding>(`${api}/ResolveVIN/ResolveVIN`)
export const getPlageBelongPlace = post<{ plateNumber: string }, PlateArea>(
  `${api}/PublicData/GetPlageBelongPlace`,
)
/**
 * Both `data` and `item` can be absent from the response, so callers must check each before they
 * read the license.
 */
export const getOCRDriving = post<VehicleLicensePhoto, { data?: { item?: VehicleLicense } }>(
  `${api}/File/OCRDriving`,
)

// The points account

export const getMemberShipByMemberShipID = post<PointsAccess, PointsAccount>(
  `${api}/Pay/GetMemberShipByMemberShipID`,
)
export const getPointConsumeAndRecharge = post<LegacyPageQuery & { memberShipID?: Id }, PointsRecharge[]>(
  `${api}/Member/GetPointConsumeAndRecharge`,
)
/**
 * The member is passed as `memberID`, whereas getPointConsumeAndRecharge expects `memberShipID`.
 * This call returns what was spent and that one what was recharged.
 */
export const getConsumeRecordsModelByMemberID = post<
  LegacyPageQuery & { memberID?: Id; startSize: 0 },
  PointsSpending[]
>(`${api}/Pay/GetConsumeRecordsModelByMemberID`)
/**
 * WeChat needs the `appid` on top of the order; the Alipay call below takes the order alone.
 */
export const pointTrechargeCreateOrder = post<RechargeOrder & { appid: string }, WxPayParameters>(
  `${api}/Pay/PointTrechargeCreateOrder`,
)
export const aliPayPointTrechargeUnifiedOrderAPP = post<RechargeOrder, AliPayParameters>(
  `${api}/Pay/AliPayPointTrechargeUnifiedOrderAPP`,
)

// Payment of vehicle-history reports. The response is only used to open WeChat or Alipay.

export const getUnionOrderStrByOrderNo = post<ReportPayment & { queryType: 0 }, WxPayParameters>(
  `${api}/Pay/GetUnionOrderStrByOrderNo`,
)
export const getAliPayparmsByOrderNo = post<AliPayReport & { queryType: 0 }, AliPayParameters>(
  `${api}/Pay/GetAliPayparmsByOrderNo`,
)
export const getAccidentReportUnionOrderStrByOrderNo = post<
  ReportPayment & { servicePriceNO: string },
  WxPayParameters
>(`${api}/Pay/GetAccidentReportUnionOrderStrByOrderNo`)
export const getAccidentReportAliPayparmsByOrderNo = post<
  AliPayReport & { servicePriceNO: string },
  AliPayParameters
>(`${api}/Pay/GetAccidentReportAliPayparmsByOrderNo`)
/**
 * Returns WeChat parameters, despite "Point" in the name.
 */
export const CXPayForPointWXPay = post<ReportPayment & { servicePriceNO: '' }, WxPayParameters>(
  `${api}/Pay/GetRivIzoReportUnionOrderStrByOrderNo`,
)
export const CXPayForALiPay = post<AliPayReport & { servicePriceNO: '' }, AliPayParameters>(
  `${api}/Pay/GetRivIzoReportAliPayparmsByOrderNo`,
)

// Transport orders

export const AJWLPayForPoint = post<{ localOrderNo: string }>(`${api}/Pay/AJWLPayForPoint`)
/**
 * The parameters sit one level deeper than in the report payments: read `wxPayParms` here and
 * `aliPayParms` in the Alipay call.
 */
export const AJWLPayForWxPay = post<{ localOrderNo: string; appid: string }, { wxPayParms: WxPayParameters }>(
  `${api}/Pay/AJWLPayForWxPay`,
)
export const AJWLPayForAliPay = post<{ localOrderNo: string }, { aliPayParms: AliPayParameters }>(
  `${api}/Pay/AJWLPayForAliPay`,
)

// Report packages

export const GetProductPackageListToApp = post<void, ReportPackageTab[]>(
  `${api}/ServicePackage/GetProductPackageListToApp`,
  scopeOnly,
)
/**
 * One response type serves both ways to pay, so both fields are optional. Check that the one for
 * the chosen way is present before opening the payment.
 */
export const CreateProductPackageOrder = post<
  { param: PackageOrder },
  { aliPayData?: AliPayParameters; wxPayData?: WxPayParameters }
>(`${api}/ServicePackage/CreateProductPackageOrder`)
export const GetPackageTokenByMemberId = post<{ param: PackageUseQuery }, PackageUse>(
  `${api}/Pay/GetPackageTokenByMemberId`,
)
