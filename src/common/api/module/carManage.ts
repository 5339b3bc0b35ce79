import type { Id } from '@/common/api/types/common'
import { settings } from '@/settings'
import { del, asForm, get, pathOnly, post, put, scopeOnly, hideLoading } from '../endpoint'
import { requestPost, type RequestOptions, type ResponseEnvelope } from '../request'
import type { ApprovalProcess } from '../types/approvalManage'
import type {
  BlurredPhoto,
  BusinessCardCar,
  BusinessCardCarQuery,
  CarDetail,
  CarFinancePlan,
  CarForm,
  CarListRow,
  CarMoreInfo,
  CarOpportunity,
  CarOpportunityQuery,
  CarVideo,
  CarsShareType,
  CaseClosing,
  CaseClosingForm,
  CarCertificationForm,
  CostBreakdown,
  CostForm,
  CostRecord,
  FinancePreview,
  FinancePreviewQuery,
  GrossProfit,
  InspectionOrder,
  InspectionOrderRecord,
  CarTag,
  MajorAccident,
  NewVideo,
  OverdueRemark,
  PlateCoverForm,
  PlateTemplate,
  PublishPlatform,
  PurchaseReturn,
  PurchaseReturnForm,
  QrCodeQuery,
  Quotation,
  QuotationRow,
  RemoteInspectionForm,
  RemoteInspectionRecord,
  SalePricing,
  SalePricingRecord,
  SameModelCars,
  SameModelQuery,
  ReconditioningRecord,
  ShareInfo,
  ShareQuery,
  ShareReport,
  SharedCarResponse,
  SharedStockCar,
  ShopListing,
  ThirdSyncDetail,
  ThirdSyncForm,
  ThirdSyncRow,
  Transfer,
  Transfers,
  VideoPlay,
  VideoSignature,
  VideoUpload,
} from '../types/carManage'
import type {
  IdFields,
  WithId,
  ListData,
  ConfigurableListQuery,
  FilterValues,
  LogRow,
  RecordTabQuery,
} from '../types/common'

// Records of cars

export const getCarList = post<ConfigurableListQuery, CarListRow[]>('erp-manage-vehicle/vehicle/app/getPage')
export const getCarDetail = get<WithId, CarDetail>('erp-manage-vehicle/vehicle/app/getDetails/{id}', pathOnly)
export const getFormCarDetail = get<WithId, CarForm>('erp-manage-vehicle/vehicle/app/getById/{id}', pathOnly)
export const saveVehicle = post<CarForm, Id>('erp-manage-vehicle/vehicle/app/saveVehicle')
export const getMoreInfo = get<WithId, CarMoreInfo>(
  'erp-manage-vehicle/vehicle/app/getMoreInfo/{id}',
  pathOnly,
)
export const updateMoreInfo = put<CarMoreInfo>('erp-manage-vehicle/vehicle/app/updateMoreInfo')
export const getSameParagraphVehicle = post<SameModelQuery, SameModelCars>(
  'erp-manage-vehicle/vehicle/getSameParagraphVehicle',
)
/** Suggests car names while the user types. `extraInfo` contains the parts of the names to highlight. */
export const getNamesByKeywords = get<{ keywords: string }, string[]>(
  'erp-manage-vehicle/vehicle/getNamesByKeywords',
  asForm,
  hideLoading,
)
export const getVehicleOperateLog = get<RecordTabQuery<'vehicleId'>, LogRow[]>(
  'erp-manage-vehicle/vehicleOperateLog/pageList',
)
export const getBusinessList = post<CarOpportunityQuery, CarOpportunity[]>(
  'erp-manage-vehicle/vehicle/getBusinessOpportunity',
)
/** Loads the user's permissions for a car (type "vehicle") or a ticket (any other type). */
export const getOnlyPerms = get<WithId & { type: string }, string[]>(
  ({ type }) =>
    type === 'vehicle'
      ? 'erp-manage-vehicle/vehicle/getOnlyPerms/{id}'
      : 'erp-manage-ticket/v1/tickets/getOnlyPerms/{id}',
  pathOnly,
)

// Moving a car into stock, out of stock, or to another store

export const inOutStock = post<IdFields<'vehicleId'> & { type: 'in' }>(
  'erp-manage-vehicle/vehicle/inOutStock',
)
export const quickInOutStock = post<IdFields<'vehicleId'> & { type: 'in' | 'out' }>(
  'erp-manage-vehicle/vehicle/quickInOutStock',
)
export const quickMoveStock = post<IdFields<'vehicleId' | 'storeId'>>(
  'erp-manage-vehicle/vehicle/quickMoveStock',
)
export const returnStock = put<IdFields<'vehicleId'>>(
  'erp-manage-vehicle/vehicle/{vehicleId}/returnStock',
  asForm,
)
export const carScrapSet = post<IdFields<'vehicleId'> & { status: 0 | 1 }>(
  'erp-manage-vehicle/vehicle/scrapSet',
)

// Prices of a car

export const getSalePricing = get<WithId, SalePricing>(
  'erp-manage-vehicle/salePricing/getSalePricing/{id}',
  pathOnly,
)
/**
 * Saves the prices of a car. If the server warns about the prices, `getWarning` returns the warning from the
 * response.
 */
export const saveSalePricing = (params: SalePricing & { isSurePricing: 0 | 1 }) =>
  requestPost('erp-manage-vehicle/salePricing/save', params) as Promise<
    ResponseEnvelope | { statusCode: number; data: ResponseEnvelope }
  >
export const querySalePricing = get<WithId, SalePricingRecord[]>(
  'erp-manage-vehicle/salePricing/vehicleId/{id}/records',
  pathOnly,
)
export const querySalePricingProcessDetail = get<IdFields<'approvalId'>, ApprovalProcess>(
  'erp-manage-approval/v1/approvalBusinesses/{approvalId}/processDetail',
  pathOnly,
)
export const setVehicleSalePrice = post<WithId>(
  'erp-manage-vehicle/salePricing/vehicleId/{id}/apply',
  pathOnly,
)

// Costs and reconditioning

export const getCostListByVehicleId = get<WithId, CostRecord[]>(
  'erp-manage-vehicle/vehicleCost/getByVehicleId/{id}/1',
  pathOnly,
)
export const getCostEditInfoById = get<WithId, CostForm>(
  'erp-manage-vehicle/vehicleCost/getEditInfoById/{id}',
  pathOnly,
)
export const saveCost = post<CostForm>('erp-manage-vehicle/vehicleCost/saveCost')
export const vehicleCostDelete = del<WithId>('erp-manage-vehicle/vehicleCost/delete/{id}', pathOnly)
export const getVehicleCostDetail = get<WithId, CostBreakdown>(
  'erp-manage-vehicle/vehicle/getVehicleCostDetail/{id}',
  pathOnly,
)
export const getCargrossProfitDetail = get<IdFields<'vehicleId'>, GrossProfit>(
  'erp-manage-vehicle/vehicle/{vehicleId}/grossProfitDetail',
  asForm,
)
export const getByVehicleId = get<WithId, { recordList?: ReconditioningRecord[]; perms?: string[] }>(
  'erp-manage-vehicle/vehicleReadiness/getByVehicleId/{id}',
  hideLoading,
  scopeOnly,
)
export const getEditInfoById = get<WithId, ReconditioningRecord>(
  'erp-manage-vehicle/vehicleReadiness/getEditInfoById/{id}',
  pathOnly,
)
export const saveReadiness = post<IdFields<'vehicleId'> & ReconditioningRecord>(
  'erp-manage-vehicle/vehicleReadiness/saveReadiness',
)
/** Deletes reconditioning records. Several ids are joined by commas. */
export const deleteRecordList = del<WithId>('erp-manage-vehicle/vehicleReadiness/delete/{id}', asForm)

// Inspections by an external company

export const detectionOrder = post<InspectionOrder>('erp-manage-vehicle/CBSDetection/order')
export const getRecordByVehicleId = post<WithId, InspectionOrderRecord[]>(
  'erp-manage-vehicle/CBSDetection/getRecordByVehicleId/{id}',
  pathOnly,
)
export const getDetectionForm = get<WithId, RemoteInspectionForm>(
  'erp-manage-vehicle/vehicle/{id}/detectionForm',
  pathOnly,
)
export const applyRemoteDetection = post<RemoteInspectionForm>('erp-manage-vehicle/remoteDetection/apply')
export const getRemoteDetection = post<RecordTabQuery<'vehicleId'>, ListData<RemoteInspectionRecord>>(
  'erp-manage-vehicle/remoteDetection/{vehicleId}/records',
  asForm,
)
/** Returns false if a vehicle-history report contains a risk. */
export const checkRiskReport = get<{ VIN: string }, boolean>('erp-manage-vehicle/vehicle/checkRiskReport')
export const queryMajorAccident = get<{ VIN: string }, MajorAccident>(
  'erp-manage-vehicle/vehicle/queryMajorAccident',
)

// Certifications, tags and the online shop

export const getAuthentication = get<WithId, CarCertificationForm>(
  'erp-manage-vehicle/vehicle/getAuthentication/{id}',
  pathOnly,
)
export const saveAuthentication = post<
  CarCertificationForm & IdFields<'vehicleId'> & { imageDeleteIds: Id[] }
>('erp-manage-vehicle/vehicle/authentication')
export const revokeAuthentication = del<WithId>(
  'erp-manage-vehicle/vehicle/revokeAuthentication/{id}',
  pathOnly,
)
export const getvehicleLabelList = post<{ type: string }, CarTag[]>(
  'erp-manage-vehicle/vehicleLabelSet/getList/{type}',
  pathOnly,
)
export const saveVehicleLabel = post<CarTag>('erp-manage-vehicle/vehicleLabelSet/save')
export const deleteVehicleLabel = del<WithId>('erp-manage-vehicle/vehicleLabelSet/delete/{id}', pathOnly)
export const getVehiclePutOn = get<WithId, ShopListing>(
  'erp-manage-vehicle/Ecommerce/getVehiclePutOn/{id}',
  pathOnly,
)
export const putOnVehicle = post<ShopListing & IdFields<'vehicleId'> & { imageDeleteIds: Id[] }>(
  'erp-manage-vehicle/Ecommerce/putOnVehicle',
)
export const putOffVehicle = post<WithId>('erp-manage-vehicle/Ecommerce/putOffVehicle/{id}', pathOnly)

// Registration to a new owner, returned cars, and case closing

export const getvehicleTransferDetail = post<WithId & { type: number | string }, Transfers>(
  'erp-manage-vehicle/vehicleTransfer/getDetails/{id}/{type}',
  pathOnly,
)
export const getEditById = post<WithId, Transfer>(
  'erp-manage-vehicle/vehicleTransfer/getEditById/{id}',
  pathOnly,
)
export const saveTransfer = post<Transfer>('erp-manage-vehicle/vehicleTransfer/saveTransfer')
export const getPurchaseReturnDetail = get<WithId, PurchaseReturn>(
  'erp-manage-vehicle/purchaseReturn/app/getDetails/{id}',
  asForm,
)
export const purchaseReturn = post<PurchaseReturnForm>('erp-manage-vehicle/purchaseReturn/app/purchaseReturn')
export const getOverdueRemarkList = get<WithId, OverdueRemark[]>(
  'erp-manage-vehicle/vehicleOverdueRemark/getList/{id}',
  pathOnly,
)
export const saveRemark = post<OverdueRemark>('erp-manage-vehicle/vehicleOverdueRemark/saveRemark')
export const deleteOverdueRemark = del<WithId>(
  'erp-manage-vehicle/vehicleOverdueRemark/delete/{id}',
  pathOnly,
)
export const getVehicleClose = post<WithId, CaseClosing>(
  'erp-manage-vehicle/vehicleClose/getDetail/{id}',
  pathOnly,
)
export const saveVehicleClose = post<CaseClosingForm>('erp-manage-vehicle/vehicleClose/save')

// Sharing cars with customers, and quotations

export const getShareInfo = get<ShareQuery, ShareInfo>('erp-manage-vehicle/share/getShareInfo')
export const getShareVehicleInfo = get<{ vehicleIds: Id | Id[] }, SharedCarResponse[]>(
  'erp-manage-vehicle/share/getShareVehicleInfo',
  asForm,
)
/** Loads the texts, links and templates that are needed to share several cars at once. */
export const getMoreVehicleShareInfo = get<{ vehicleIds: Id[]; type: CarsShareType }, ShareInfo>(
  'erp-manage-vehicle/share/getMoreVehicleShareInfo',
  asForm,
)
export const getVehicleListShareInfo = post<FilterValues, ShareInfo>(
  'erp-manage-vehicle/share/getVehicleListShareInfo',
)
export const getVehicleListCommonShareInfo = post<FilterValues, ShareInfo>(
  'erp-manage-vehicle/share/getVehicleListCommonShareInfo',
)
export const getQrCode = post<QrCodeQuery, string>('erp-manage-vehicle/share/getQrCode')
export const updateShareSucceed = put<ShareReport>('erp-manage-vehicle/share/shareSucceed', hideLoading)
export const getVisitingCardVehicle = post<BusinessCardCarQuery, BusinessCardCar[]>(
  'erp-manage-vehicle/vehicle/getVisitingCardVehicle',
)
export const getSharedList = post<ConfigurableListQuery, ListData<SharedStockCar>>(
  'erp-manage-vehicle/vehicle/shared/pageList',
)
export const getListVehicleQuotationPricesList = post<RecordTabQuery<'vehicleId'>, QuotationRow[]>(
  'erp-manage-vehicle/vehicleQuotationPrices/listVehicleQuotationPricesList',
)
export const getVehicleQuotationPrices = get<WithId & { type: 'app' }, Quotation>(
  'erp-manage-vehicle/vehicleQuotationPrices/{id}',
)
export const saveVehicleQuotationPrices = post<Quotation, Id>(
  'erp-manage-vehicle/vehicleQuotationPrices/save',
)

// External listing platforms

export const getThirdSyncList = post<ConfigurableListQuery, ThirdSyncRow[]>(
  'erp-manage-vehicle/vehiclePublishPlatform/getAppSelectPage',
)
export const getThirdSyncUpDetail = get<WithId, ThirdSyncDetail>(
  'erp-manage-vehicle/vehiclePublishPlatform/getAppDetails/{id}',
)
export const getPublishPlatform = get<WithId, PublishPlatform[]>(
  'erp-manage-vehicle/vehiclePublishPlatform/getPublishPlatform/{id}',
  asForm,
)
export const thirdSyncPutOn = post<ThirdSyncForm>('erp-manage-vehicle/vehiclePublishPlatform/putOn')
export const thirdSyncPutOff = post<Pick<ThirdSyncForm, 'vehicleId' | 'publishPlatFormList'>>(
  'erp-manage-vehicle/vehiclePublishPlatform/putOff',
)

// Loans for buyers of a car

export const getVehicleFinanceProducts = get<IdFields<'vehicleId'>, CarFinancePlan>(
  'erp-manage-vehicle/vehicleFinanceProducts/{vehicleId}/formData',
  asForm,
)
export const saveVehicleFinanceProducts = post<CarFinancePlan>(
  'erp-manage-vehicle/vehicleFinanceProducts/save',
)
export const previewVehicleFinanceProducts = post<FinancePreviewQuery, FinancePreview>(
  'erp-manage-vehicle/vehicleFinanceProducts/preview',
)

// Editing of car photos

export const getPlateTemplateList = get<void, PlateTemplate[]>(
  'erp-manage-vehicle/plateCover/templates/list',
  asForm,
)
export const plateCover = post<PlateCoverForm, { code: string; coveredImgUrl: string }[]>(
  'erp-manage-vehicle/plateCover',
)
export const blurBackground = put<
  IdFields<'vehicleId'> & { vehicleFileCode: string; originalImgUrl: string },
  BlurredPhoto
>('erp-manage-vehicle/vehicle/blurBackground')

// Videos. The video server requires a signature in the headers of some requests.

export const getVideoId = get<void, { data: Id }>(
  'erp-manage-vehicle/CarVideo/getVideoId',
  pathOnly,
  hideLoading,
)
export const getVideoEncryption = post<{ appId?: string; appSecret?: string; body: string }, VideoSignature>(
  'erp-manage-vehicle/CarVideo/getVideoEncryption',
  hideLoading,
)
export const createUploadVideo = (params: VideoSignature & NewVideo) =>
  requestWithSignature<VideoUpload>('api/File/CreateUploadVideo', { ...params, hideLoading: true })
export const getPlayInfo = (params: VideoSignature & { videoId: string }) =>
  requestWithSignature<{ playInfoList?: { playURL?: string }[] }>('api/File/GetPlayInfo', params)
export const saveCarVideo = post<CarVideo & IdFields<'businessId'>>('erp-manage-vehicle/CarVideo/save')
export const deleteCarVideo = put<IdFields<'id' | 'videoId'>>('erp-manage-vehicle/CarVideo/delete')
export const getVideoPlayAuth = post<{ videoId: string }, VideoPlay>(
  `${settings.videoUrl}api/File/GetVideoPlayAuth`,
)
export const getSubTitleLanguage = post<void, { languageCode: string; languageName: string }[]>(
  `${settings.videoUrl}api/Notify/GetSubTitleLanguage`,
  pathOnly,
)
export const updateVideoSubTitles = post<{ videoId: string; languageCode: string }>(
  `${settings.videoUrl}api/Notify/UpdateVideoSubTitles`,
)

/** Sends a request to the video server, with the signature in its headers. */
function requestWithSignature<Data>(
  path: string,
  { appId, time, guid, sign, ...params }: VideoSignature & RequestOptions,
) {
  return requestPost<Data>(settings.videoUrl + path, { ...params, header: { appId, time, guid, sign } })
}
