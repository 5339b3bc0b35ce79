import { post, type Fields } from '../endpoint'
import { settings } from '@/settings'

export const getOCRDriving = post<Fields<'path' | 'operationalSource' | 'groupID'>>(
  `${settings.sassV5}api/File/OCRDriving`,
)
export const getResolveVIN = post<Fields<'vin'>>(`${settings.sassV5}api/ResolveVIN/ResolveVIN`)
export const getPlageBelongPlace = post<Fields<'plateNumber'>>(
  `${settings.sassV5}api/PublicData/GetPlageBelongPlace`,
)
export const getListFirstCharValues = post<object>(
  `${settings.sassV5}api/PublicCarData/GetListFirstCharValues`,
)
export const getCatalogAndCarSeriesByBrandID = post<Fields<'brandID'>>(
  `${settings.sassV5}api/PublicCarData/GetCatalogAndCarSeriesByBrandID`,
)
export const getCarYearModelListAPP = post<Fields<'seriesID'>>(
  `${settings.sassV5}api/PublicData/GetCarYearModelListAPP`,
)
export const getCarModelBySeriesIDAndYearMobile = post<Fields<'seriesId'>>(
  `${settings.sassV5}api/PublicCarData/GetCarModelBySeriesIDAndYearMobile`,
)
export const getCarModelsModelListAPP = post<
  Fields<'year' | 'carSeries' | 'modelsQuery' | 'pl' | 'bsx' | 'door' | 'seat' | 'structure' | 'drivingMode'>
>(`${settings.sassV5}api/PublicData/GetCarModelsModelListAPP`)
export const getMemberShipByMemberShipID = post<Fields<'memberShipID' | 'deductMethod' | 'authCode'>>(
  `${settings.sassV5}api/Pay/GetMemberShipByMemberShipID`,
)
export const getPointConsumeAndRecharge = post<Fields<'memberShipID' | 'pageNo' | 'pageSize'>>(
  `${settings.sassV5}api/Member/GetPointConsumeAndRecharge`,
)
export const getConsumeRecordsModelByMemberID = post<
  Fields<'memberID' | 'pageNo' | 'pageSize' | 'startSize'>
>(`${settings.sassV5}api/Pay/GetConsumeRecordsModelByMemberID`)
export const pointTrechargeCreateOrder = post<
  Fields<'total_fee' | 'memberShipID' | 'orderNo' | 'orderSorce' | 'appid'>
>(`${settings.sassV5}api/Pay/PointTrechargeCreateOrder`)
export const aliPayPointTrechargeUnifiedOrderAPP = post<Fields<'pointTrechargeCreateOrder' | 'appid'>>(
  `${settings.sassV5}api/Pay/AliPayPointTrechargeUnifiedOrderAPP`,
)
export const getUnionOrderStrByOrderNo = post<
  Fields<
    | 'appid'
    | 'orderNo'
    | 'memberShipID'
    | 'orderSorce'
    | 'payType'
    | 'cardTicketNo'
    | 'queryType'
    | 'packageSign'
    | 'deductMethod'
    | 'authCode'
  >
>(`${settings.sassV5}api/Pay/GetUnionOrderStrByOrderNo`)
export const getAliPayparmsByOrderNo = post<Fields<'localOrderNo' | 'cardTicketNo' | 'queryType'>>(
  `${settings.sassV5}api/Pay/GetAliPayparmsByOrderNo`,
)
export const getAccidentReportUnionOrderStrByOrderNo = post<
  Fields<'getUnionOrderStrByOrderNo' | 'servicePriceNO' | 'queryType'>
>(`${settings.sassV5}api/Pay/GetAccidentReportUnionOrderStrByOrderNo`)
export const getAccidentReportAliPayparmsByOrderNo = post<
  Fields<'localOrderNo' | 'servicePriceNO' | 'cardTicketNo'>
>(`${settings.sassV5}api/Pay/GetAccidentReportAliPayparmsByOrderNo`)
export const AJWLPayForPoint = post<Fields<'localOrderNo'>>(`${settings.sassV5}api/Pay/AJWLPayForPoint`)
export const AJWLPayForWxPay = post<Fields<'localOrderNo' | 'appid'>>(
  `${settings.sassV5}api/Pay/AJWLPayForWxPay`,
)
export const AJWLPayForAliPay = post<Fields<'localOrderNo'>>(`${settings.sassV5}api/Pay/AJWLPayForAliPay`)
export const CXPayForPointWXPay = post<Fields<'getAccidentReportUnionOrderStrByOrderNo' | 'servicePriceNO'>>(
  `${settings.sassV5}api/Pay/GetRivIzoReportUnionOrderStrByOrderNo`,
)
export const CXPayForALiPay = post<Fields<'localOrderNo' | 'servicePriceNO' | 'cardTicketNo'>>(
  `${settings.sassV5}api/Pay/GetRivIzoReportAliPayparmsByOrderNo`,
)
export const GetProductPackageListToApp = post<object>(
  `${settings.sassV5}api/ServicePackage/GetProductPackageListToApp`,
)
export const CreateProductPackageOrder = post<
  Fields<
    | 'param'
    | 'packageCode'
    | 'packageType'
    | 'buyType'
    | 'groupId'
    | 'regionId'
    | 'subId'
    | 'memberId'
    | 'payType'
    | 'notify_url'
    | 'appid'
  >
>(`${settings.sassV5}api/ServicePackage/CreateProductPackageOrder`)
export const GetPackageTokenByMemberId = post<
  Fields<'param' | 'groupId' | 'regionId' | 'subId' | 'memberId' | 'packageType' | 'buyType' | 'localOrderNo'>
>(`${settings.sassV5}api/Pay/GetPackageTokenByMemberId`)
export const GetModelListByKeywords = post<Fields<'keyWord'>>(
  `${settings.sassV5}api/PublicData/GetModelListByKeywords`,
)
export const GetCarBrandList = post<object>(`${settings.sassV5}api/PublicCarData/GetCarBrandList`)
