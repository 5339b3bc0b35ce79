import { requestGet, requestPost, type ResponseEnvelope } from '../request'
import { settings } from '@/settings'
import { del, fillPath, form, get, pathOnly, post, put, scopeOnly, silent } from '../endpoint'
import type { Id } from '@/store'
import type {
  BlurBackgroundParams,
  CarDetail,
  CarForm,
  CarListRow,
  CarMoreInfo,
  CarScrapSetParams,
  CheckRiskReportParams,
  DetectionOrderParams,
  GetBusinessListParams,
  GetCarListParams,
  GetListVehicleQuotationPricesListParams,
  GetMoreVehicleShareInfoParams,
  GetNamesByKeywordsParams,
  GetQrCodeParams,
  GetRemoteDetectionParams,
  GetSameParagraphVehicleParams,
  GetShareInfoParams,
  GetShareVehicleInfoParams,
  GetSharedListParams,
  GetThirdSyncListParams,
  GetVehicleOperateLogParams,
  GetVehicleQuotationPricesParams,
  GetVideoEncryptionParams,
  GetVisitingCardVehicleParams,
  GetvehicleLabelListParams,
  GetvehicleTransferDetailParams,
  InOutStockParams,
  MajorAccident,
  PlateCoverParams,
  PlateTemplate,
  PreviewVehicleFinanceProductsParams,
  PutOnVehicleParams,
  QueryMajorAccidentParams,
  QuickInOutStockParams,
  SaveAuthenticationParams,
  SaveCarVideoParams,
  SaveCostParams,
  SaveReadinessParams,
  SaveRemarkParams,
  SaveVehicleCloseParams,
  SaveVehicleLabelParams,
  ThirdSyncPutOffParams,
  ThirdSyncPutOnParams,
  UpdateShareSucceedParams,
  UpdateVideoSubTitlesParams,
  VideoSignature,
  VideoUpload,
} from '../types/carManage'
import type { By, ById, ListData, OpenRecord } from '../types/common'

export const getSameParagraphVehicle = post<GetSameParagraphVehicleParams, OpenRecord>(
  'erp-manage-vehicle/vehicle/getSameParagraphVehicle',
)
export const getCarList = post<GetCarListParams, CarListRow[]>('erp-manage-vehicle/vehicle/app/getPage')
export const getCarDetail = get<ById, CarDetail>('erp-manage-vehicle/vehicle/app/getDetails/{id}', pathOnly)
export const saveVehicle = post<CarForm, Id>('erp-manage-vehicle/vehicle/app/saveVehicle')
export const getFormCarDetail = get<ById, CarForm>('erp-manage-vehicle/vehicle/app/getById/{id}', pathOnly)
export const updateMoreInfo = put<CarMoreInfo>('erp-manage-vehicle/vehicle/app/updateMoreInfo')
export const getMoreInfo = get<ById, CarMoreInfo>('erp-manage-vehicle/vehicle/app/getMoreInfo/{id}', pathOnly)
/** A price that needs the user's word ("A0413", "A0414") arrives with the whole answer around the envelope. */
export const saveSalePricing = (params: object) =>
  requestPost('erp-manage-vehicle/salePricing/save', params) as Promise<
    ResponseEnvelope | { statusCode: number; data: ResponseEnvelope }
  >
export const saveRemark = post<SaveRemarkParams, OpenRecord>(
  'erp-manage-vehicle/vehicleOverdueRemark/saveRemark',
)
export const getOverdueRemarkList = get<ById, OpenRecord>(
  'erp-manage-vehicle/vehicleOverdueRemark/getList/{id}',
  pathOnly,
)
export const getByVehicleId = get<ById, OpenRecord>(
  'erp-manage-vehicle/vehicleReadiness/getByVehicleId/{id}',
  silent,
  scopeOnly,
)
export const getEditInfoById = get<ById, OpenRecord>(
  'erp-manage-vehicle/vehicleReadiness/getEditInfoById/{id}',
  pathOnly,
)
export const saveReadiness = post<SaveReadinessParams, OpenRecord>(
  'erp-manage-vehicle/vehicleReadiness/saveReadiness',
)
export const detectionOrder = post<DetectionOrderParams, OpenRecord>('erp-manage-vehicle/CBSDetection/order')
export const deleteRecordList = del<ById>('erp-manage-vehicle/vehicleReadiness/delete/{id}', form)
export const getRecordByVehicleId = post<ById, OpenRecord>(
  'erp-manage-vehicle/CBSDetection/getRecordByVehicleId/{id}',
  pathOnly,
)
export const saveCost = post<SaveCostParams>('erp-manage-vehicle/vehicleCost/saveCost')
export const getCostListByVehicleId = get<ById, OpenRecord>(
  'erp-manage-vehicle/vehicleCost/getByVehicleId/{id}/1',
  pathOnly,
)
export const getCostEditInfoById = get<ById, OpenRecord>(
  'erp-manage-vehicle/vehicleCost/getEditInfoById/{id}',
  pathOnly,
)
export const vehicleCostDelete = del<ById>('erp-manage-vehicle/vehicleCost/delete/{id}', pathOnly)
export const getVideoId = get<void, { data: Id }>('erp-manage-vehicle/CarVideo/getVideoId', pathOnly, silent)
export const getVideoEncryption = post<GetVideoEncryptionParams, VideoSignature>(
  'erp-manage-vehicle/CarVideo/getVideoEncryption',
  silent,
)
export const saveCarVideo = post<SaveCarVideoParams, OpenRecord>('erp-manage-vehicle/CarVideo/save')
export const deleteCarVideo = put<Partial<By<'id' | 'videoId'>>>('erp-manage-vehicle/CarVideo/delete')
export const createUploadVideo = (params: VideoSignature & object) =>
  signed<VideoUpload>('api/File/CreateUploadVideo', { ...params, hideLoading: true })
export const getPlayInfo = (params: VideoSignature & { videoId: string }) =>
  signed<{ playInfoList?: { playURL?: string }[] }>('api/File/GetPlayInfo', params)
export const getVideoPlayAuth = post<Partial<By<'videoId'>>, OpenRecord>(
  `${settings.videoUrl}api/File/GetVideoPlayAuth`,
)
export const getSubTitleLanguage = post<void, OpenRecord>(
  `${settings.videoUrl}api/Notify/GetSubTitleLanguage`,
  pathOnly,
)
export const updateVideoSubTitles = post<UpdateVideoSubTitlesParams, OpenRecord>(
  `${settings.videoUrl}api/Notify/UpdateVideoSubTitles`,
)
export const saveAuthentication = post<SaveAuthenticationParams, OpenRecord>(
  'erp-manage-vehicle/vehicle/authentication',
)
export const getAuthentication = get<ById, OpenRecord>(
  'erp-manage-vehicle/vehicle/getAuthentication/{id}',
  pathOnly,
)
export const revokeAuthentication = del<ById, OpenRecord>(
  'erp-manage-vehicle/vehicle/revokeAuthentication/{id}',
  pathOnly,
)
export const deleteVehicleLabel = del<ById, OpenRecord>(
  'erp-manage-vehicle/vehicleLabelSet/delete/{id}',
  pathOnly,
)
export const saveVehicleLabel = post<SaveVehicleLabelParams, OpenRecord>(
  'erp-manage-vehicle/vehicleLabelSet/save',
)
export const getvehicleLabelList = post<GetvehicleLabelListParams, OpenRecord>(
  'erp-manage-vehicle/vehicleLabelSet/getList/{type}',
  pathOnly,
)
export const getVehicleOperateLog = get<GetVehicleOperateLogParams, OpenRecord[]>(
  'erp-manage-vehicle/vehicleOperateLog/pageList',
)
export const quickMoveStock = post<Partial<By<'storeId' | 'vehicleId'>>, OpenRecord>(
  'erp-manage-vehicle/vehicle/quickMoveStock',
)
export const quickInOutStock = post<QuickInOutStockParams, OpenRecord>(
  'erp-manage-vehicle/vehicle/quickInOutStock',
)
export const carScrapSet = post<CarScrapSetParams>('erp-manage-vehicle/vehicle/scrapSet')
export const getVehicleCostDetail = get<ById, OpenRecord>(
  'erp-manage-vehicle/vehicle/getVehicleCostDetail/{id}',
  pathOnly,
)
export const getBusinessList = post<GetBusinessListParams, OpenRecord[]>(
  'erp-manage-vehicle/vehicle/getBusinessOpportunity',
)
export const getVehiclePutOn = get<ById, OpenRecord>(
  'erp-manage-vehicle/Ecommerce/getVehiclePutOn/{id}',
  pathOnly,
)
export const putOnVehicle = post<PutOnVehicleParams, OpenRecord>('erp-manage-vehicle/Ecommerce/putOnVehicle')
export const putOffVehicle = post<ById, OpenRecord>(
  'erp-manage-vehicle/Ecommerce/putOffVehicle/{id}',
  pathOnly,
)
export const getvehicleTransferDetail = post<GetvehicleTransferDetailParams, OpenRecord>(
  'erp-manage-vehicle/vehicleTransfer/getDetails/{id}/{type}',
  pathOnly,
)
export const saveTransfer = post<object>('erp-manage-vehicle/vehicleTransfer/saveTransfer')
export const getEditById = post<ById, OpenRecord>(
  'erp-manage-vehicle/vehicleTransfer/getEditById/{id}',
  pathOnly,
)
export const deleteOverdueRemark = del<ById>('erp-manage-vehicle/vehicleOverdueRemark/delete/{id}', pathOnly)
export const getSalePricing = get<ById, OpenRecord>(
  'erp-manage-vehicle/salePricing/getSalePricing/{id}',
  pathOnly,
)
export const getOnlyPerms = ({ id, type }: ById & { type: string }) => {
  const place = type === 'vehicle' ? 'erp-manage-vehicle/vehicle' : 'erp-manage-ticket/v1/tickets'
  return requestGet<string[]>(fillPath(`${place}/getOnlyPerms/{id}`, { id }))
}
export const getPurchaseReturnDetail = get<ById, OpenRecord>(
  'erp-manage-vehicle/purchaseReturn/app/getDetails/{id}',
  form,
)
export const purchaseReturn = post<object>('erp-manage-vehicle/purchaseReturn/app/purchaseReturn')
export const saveVehicleClose = post<SaveVehicleCloseParams, OpenRecord>(
  'erp-manage-vehicle/vehicleClose/save',
)
export const getVehicleClose = post<ById, OpenRecord>(
  'erp-manage-vehicle/vehicleClose/getDetail/{id}',
  pathOnly,
)
export const inOutStock = post<InOutStockParams, OpenRecord>('erp-manage-vehicle/vehicle/inOutStock')
export const getShareInfo = get<GetShareInfoParams, OpenRecord>('erp-manage-vehicle/share/getShareInfo')
export const getVisitingCardVehicle = post<GetVisitingCardVehicleParams, OpenRecord[]>(
  'erp-manage-vehicle/vehicle/getVisitingCardVehicle',
)
export const getShareVehicleInfo = get<GetShareVehicleInfoParams, OpenRecord>(
  'erp-manage-vehicle/share/getShareVehicleInfo',
  form,
)
export const getMoreVehicleShareInfo = get<GetMoreVehicleShareInfoParams, OpenRecord>(
  'erp-manage-vehicle/share/getMoreVehicleShareInfo',
  form,
)
export const updateShareSucceed = put<UpdateShareSucceedParams, OpenRecord>(
  'erp-manage-vehicle/share/shareSucceed',
  silent,
)
export const getVehicleListShareInfo = post<object, OpenRecord>(
  'erp-manage-vehicle/share/getVehicleListShareInfo',
)
export const getQrCode = post<GetQrCodeParams, OpenRecord>('erp-manage-vehicle/share/getQrCode')
export const returnStock = put<By<'vehicleId'>, OpenRecord>(
  'erp-manage-vehicle/vehicle/{vehicleId}/returnStock',
  form,
)
export const getSharedList = post<GetSharedListParams, ListData>('erp-manage-vehicle/vehicle/shared/pageList')
export const getVehicleListCommonShareInfo = post<object, OpenRecord>(
  'erp-manage-vehicle/share/getVehicleListCommonShareInfo',
)
export const saveVehicleQuotationPrices = post<object, OpenRecord>(
  'erp-manage-vehicle/vehicleQuotationPrices/save',
)
export const getListVehicleQuotationPricesList = post<GetListVehicleQuotationPricesListParams, OpenRecord[]>(
  'erp-manage-vehicle/vehicleQuotationPrices/listVehicleQuotationPricesList',
)
export const getVehicleQuotationPrices = get<GetVehicleQuotationPricesParams, OpenRecord>(
  'erp-manage-vehicle/vehicleQuotationPrices/{id}',
)
export const getThirdSyncList = post<GetThirdSyncListParams, OpenRecord[]>(
  'erp-manage-vehicle/vehiclePublishPlatform/getAppSelectPage',
)
export const getThirdSyncUpDetail = get<ById, OpenRecord>(
  'erp-manage-vehicle/vehiclePublishPlatform/getAppDetails/{id}',
)
export const getPublishPlatform = get<ById, OpenRecord>(
  'erp-manage-vehicle/vehiclePublishPlatform/getPublishPlatform/{id}',
  form,
)
export const thirdSyncPutOn = post<ThirdSyncPutOnParams, OpenRecord>(
  'erp-manage-vehicle/vehiclePublishPlatform/putOn',
)
export const thirdSyncPutOff = post<ThirdSyncPutOffParams, OpenRecord>(
  'erp-manage-vehicle/vehiclePublishPlatform/putOff',
)
export const getDetectionForm = get<ById, OpenRecord>(
  'erp-manage-vehicle/vehicle/{id}/detectionForm',
  pathOnly,
)
export const applyRemoteDetection = post<object>('erp-manage-vehicle/remoteDetection/apply')
export const getRemoteDetection = post<GetRemoteDetectionParams, ListData>(
  'erp-manage-vehicle/remoteDetection/{vehicleId}/records',
  form,
)
export const getVehicleFinanceProducts = get<By<'vehicleId'>, OpenRecord>(
  'erp-manage-vehicle/vehicleFinanceProducts/{vehicleId}/formData',
  form,
)
export const saveVehicleFinanceProducts = post<object>('erp-manage-vehicle/vehicleFinanceProducts/save')
export const previewVehicleFinanceProducts = post<PreviewVehicleFinanceProductsParams, OpenRecord>(
  'erp-manage-vehicle/vehicleFinanceProducts/preview',
)
export const getCargrossProfitDetail = get<By<'vehicleId'>, OpenRecord>(
  'erp-manage-vehicle/vehicle/{vehicleId}/grossProfitDetail',
  form,
)
export const getNamesByKeywords = get<GetNamesByKeywordsParams, OpenRecord>(
  'erp-manage-vehicle/vehicle/getNamesByKeywords',
  form,
  silent,
)
export const getPlateTemplateList = get<object, PlateTemplate[]>(
  'erp-manage-vehicle/plateCover/templates/list',
  form,
)
export const plateCover = post<PlateCoverParams, OpenRecord>('erp-manage-vehicle/plateCover')
export const blurBackground = put<BlurBackgroundParams, OpenRecord>(
  'erp-manage-vehicle/vehicle/blurBackground',
)
export const checkRiskReport = get<CheckRiskReportParams, boolean>(
  'erp-manage-vehicle/vehicle/checkRiskReport',
)
export const queryMajorAccident = get<QueryMajorAccidentParams, MajorAccident>(
  'erp-manage-vehicle/vehicle/queryMajorAccident',
)
export const querySalePricing = get<ById, OpenRecord>(
  'erp-manage-vehicle/salePricing/vehicleId/{id}/records',
  pathOnly,
)
export const querySalePricingProcessDetail = get<By<'approvalId'>, OpenRecord>(
  'erp-manage-approval/v1/approvalBusinesses/{approvalId}/processDetail',
  pathOnly,
)
export const setVehicleSalePrice = post<ById, OpenRecord>(
  'erp-manage-vehicle/salePricing/vehicleId/{id}/apply',
  pathOnly,
)

/** A call to the video service, whose signature travels in the headers. */
function signed<Data>(path: string, { appId, time, guid, sign, ...params }: VideoSignature & OpenRecord) {
  return requestPost<Data>(settings.videoUrl + path, { ...params, header: { appId, time, guid, sign } })
}
