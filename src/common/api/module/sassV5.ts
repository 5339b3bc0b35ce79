import { settings } from '@/settings'
import { post } from '../endpoint'
import type { BrandGroup } from '@/store'
import type { By, OpenRecord } from '../types/common'
import type {
  AJWLPayForAliPayParams,
  AJWLPayForPointParams,
  AJWLPayForWxPayParams,
  AliPayPointTrechargeUnifiedOrderAPPParams,
  CXPayForALiPayParams,
  CXPayForPointWXPayParams,
  CreateProductPackageOrderParams,
  DrivingLicence,
  GetAccidentReportAliPayparmsByOrderNoParams,
  GetAccidentReportUnionOrderStrByOrderNoParams,
  GetAliPayparmsByOrderNoParams,
  GetCarModelsModelListAPPParams,
  GetConsumeRecordsModelByMemberIDParams,
  GetMemberShipByMemberShipIDParams,
  GetModelListByKeywordsParams,
  GetOCRDrivingParams,
  GetPackageTokenByMemberIdParams,
  GetPlageBelongPlaceParams,
  GetPointConsumeAndRechargeParams,
  GetResolveVINParams,
  GetUnionOrderStrByOrderNoParams,
  PlatePlace,
  PointTrechargeCreateOrderParams,
  VinDecoding,
  SeriesGroup,
  ModelYear,
  ModelAnswer,
  KeywordModel,
} from '../types/sassV5'

export const getOCRDriving = post<GetOCRDrivingParams, { data?: { item?: DrivingLicence } }>(
  `${settings.sassV5}api/File/OCRDriving`,
)
export const getResolveVIN = post<GetResolveVINParams, VinDecoding | null>(
  `${settings.sassV5}api/ResolveVIN/ResolveVIN`,
)
export const getPlageBelongPlace = post<GetPlageBelongPlaceParams, PlatePlace | null>(
  `${settings.sassV5}api/PublicData/GetPlageBelongPlace`,
)
export const getListFirstCharValues = post<object, BrandGroup[]>(
  `${settings.sassV5}api/PublicCarData/GetListFirstCharValues`,
)
export const getCatalogAndCarSeriesByBrandID = post<Partial<By<'brandID'>>, SeriesGroup[]>(
  `${settings.sassV5}api/PublicCarData/GetCatalogAndCarSeriesByBrandID`,
)
export const getCarYearModelListAPP = post<Partial<By<'seriesID'>>, ModelYear[]>(
  `${settings.sassV5}api/PublicData/GetCarYearModelListAPP`,
)
export const getCarModelBySeriesIDAndYearMobile = post<Partial<By<'seriesId'>>, OpenRecord>(
  `${settings.sassV5}api/PublicCarData/GetCarModelBySeriesIDAndYearMobile`,
)
export const getCarModelsModelListAPP = post<GetCarModelsModelListAPPParams, ModelAnswer>(
  `${settings.sassV5}api/PublicData/GetCarModelsModelListAPP`,
)
export const getMemberShipByMemberShipID = post<GetMemberShipByMemberShipIDParams, OpenRecord>(
  `${settings.sassV5}api/Pay/GetMemberShipByMemberShipID`,
)
export const getPointConsumeAndRecharge = post<GetPointConsumeAndRechargeParams, OpenRecord[]>(
  `${settings.sassV5}api/Member/GetPointConsumeAndRecharge`,
)
export const getConsumeRecordsModelByMemberID = post<GetConsumeRecordsModelByMemberIDParams, OpenRecord[]>(
  `${settings.sassV5}api/Pay/GetConsumeRecordsModelByMemberID`,
)
export const pointTrechargeCreateOrder = post<PointTrechargeCreateOrderParams, OpenRecord>(
  `${settings.sassV5}api/Pay/PointTrechargeCreateOrder`,
)
export const aliPayPointTrechargeUnifiedOrderAPP = post<
  AliPayPointTrechargeUnifiedOrderAPPParams,
  OpenRecord
>(`${settings.sassV5}api/Pay/AliPayPointTrechargeUnifiedOrderAPP`)
export const getUnionOrderStrByOrderNo = post<GetUnionOrderStrByOrderNoParams, OpenRecord>(
  `${settings.sassV5}api/Pay/GetUnionOrderStrByOrderNo`,
)
export const getAliPayparmsByOrderNo = post<GetAliPayparmsByOrderNoParams, OpenRecord>(
  `${settings.sassV5}api/Pay/GetAliPayparmsByOrderNo`,
)
export const getAccidentReportUnionOrderStrByOrderNo = post<
  GetAccidentReportUnionOrderStrByOrderNoParams,
  OpenRecord
>(`${settings.sassV5}api/Pay/GetAccidentReportUnionOrderStrByOrderNo`)
export const getAccidentReportAliPayparmsByOrderNo = post<
  GetAccidentReportAliPayparmsByOrderNoParams,
  OpenRecord
>(`${settings.sassV5}api/Pay/GetAccidentReportAliPayparmsByOrderNo`)
export const AJWLPayForPoint = post<AJWLPayForPointParams>(`${settings.sassV5}api/Pay/AJWLPayForPoint`)
export const AJWLPayForWxPay = post<AJWLPayForWxPayParams, OpenRecord>(
  `${settings.sassV5}api/Pay/AJWLPayForWxPay`,
)
export const AJWLPayForAliPay = post<AJWLPayForAliPayParams, OpenRecord>(
  `${settings.sassV5}api/Pay/AJWLPayForAliPay`,
)
export const CXPayForPointWXPay = post<CXPayForPointWXPayParams, OpenRecord>(
  `${settings.sassV5}api/Pay/GetRivIzoReportUnionOrderStrByOrderNo`,
)
export const CXPayForALiPay = post<CXPayForALiPayParams, OpenRecord>(
  `${settings.sassV5}api/Pay/GetRivIzoReportAliPayparmsByOrderNo`,
)
export const GetProductPackageListToApp = post<object, OpenRecord>(
  `${settings.sassV5}api/ServicePackage/GetProductPackageListToApp`,
)
export const CreateProductPackageOrder = post<CreateProductPackageOrderParams, OpenRecord>(
  `${settings.sassV5}api/ServicePackage/CreateProductPackageOrder`,
)
export const GetPackageTokenByMemberId = post<GetPackageTokenByMemberIdParams, OpenRecord>(
  `${settings.sassV5}api/Pay/GetPackageTokenByMemberId`,
)
export const GetModelListByKeywords = post<GetModelListByKeywordsParams, KeywordModel[]>(
  `${settings.sassV5}api/PublicData/GetModelListByKeywords`,
)
export const GetCarBrandList = post<object, OpenRecord>(`${settings.sassV5}api/PublicCarData/GetCarBrandList`)
