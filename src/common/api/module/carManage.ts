import type { Id } from '@/common/api/types/common'
import { settings } from '@/settings'
import { del, form, get, pathOnly, post, put, scopeOnly, silent } from '../endpoint'
import { requestPost, type RequestControl, type ResponseEnvelope } from '../request'
import type {
  BlurredPhoto,
  BusinessCardCarQuery,
  CarDetail,
  CarFinancePlan,
  CarForm,
  CarListRow,
  CarMoreInfo,
  CarOpportunity,
  CarOpportunityQuery,
  CarVideo,
  CaseClosing,
  CaseClosingForm,
  Certificate,
  CostBreakdown,
  CostForm,
  CostRecord,
  FinancePreview,
  FinancePreviewQuery,
  GrossProfit,
  InspectionOrder,
  InspectionOrderRecord,
  Label,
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
  ServicingRecord,
  ShareInfo,
  ShareQuery,
  ShareReport,
  SharedCar,
  ShopListing,
  ThirdSyncDetail,
  ThirdSyncForm,
  Transfer,
  Transfers,
  VideoPlay,
  VideoSignature,
  VideoUpload,
} from '../types/carManage'
import type { By, ById, ListData, ListViewQuery, LogRow, OpenRecord, RecordTabQuery } from '../types/common'

// Cars

export const getCarList = post<ListViewQuery, CarListRow[]>('erp-manage-vehicle/vehicle/app/getPage')
export const getCarDetail = get<ById, CarDetail>('erp-manage-vehicle/vehicle/app/getDetails/{id}', pathOnly)
export const getFormCarDetail = get<ById, CarForm>('erp-manage-vehicle/vehicle/app/getById/{id}', pathOnly)
export const saveVehicle = post<CarForm, Id>('erp-manage-vehicle/vehicle/app/saveVehicle')
export const getMoreInfo = get<ById, CarMoreInfo>('erp-manage-vehicle/vehicle/app/getMoreInfo/{id}', pathOnly)
export const updateMoreInfo = put<CarMoreInfo>('erp-manage-vehicle/vehicle/app/updateMoreInfo')
export const getSameParagraphVehicle = post<SameModelQuery, SameModelCars>(
  'erp-manage-vehicle/vehicle/getSameParagraphVehicle',
)
/** Names to suggest while the user types; `extraInfo` holds the words to highlight in them. */
export const getNamesByKeywords = get<{ keywords: string }, string[]>(
  'erp-manage-vehicle/vehicle/getNamesByKeywords',
  form,
  silent,
)
export const getVehicleOperateLog = get<RecordTabQuery<'vehicleId'>, LogRow[]>(
  'erp-manage-vehicle/vehicleOperateLog/pageList',
)
export const getBusinessList = post<CarOpportunityQuery, CarOpportunity[]>(
  'erp-manage-vehicle/vehicle/getBusinessOpportunity',
)
/** The user's permissions on a car; any other type than "vehicle" is a valuation work order. */
export const getOnlyPerms = get<ById & { type: string }, string[]>(
  ({ type }) =>
    type === 'vehicle'
      ? 'erp-manage-vehicle/vehicle/getOnlyPerms/{id}'
      : 'erp-manage-ticket/v1/tickets/getOnlyPerms/{id}',
  pathOnly,
)

// In and out of stock

export const inOutStock = post<By<'vehicleId'> & { type: 'in' }>('erp-manage-vehicle/vehicle/inOutStock')
export const quickInOutStock = post<By<'vehicleId'> & { type: 'in' | 'out' }>(
  'erp-manage-vehicle/vehicle/quickInOutStock',
)
export const quickMoveStock = post<By<'vehicleId' | 'storeId'>>('erp-manage-vehicle/vehicle/quickMoveStock')
export const returnStock = put<By<'vehicleId'>>('erp-manage-vehicle/vehicle/{vehicleId}/returnStock', form)
export const carScrapSet = post<By<'vehicleId'> & { status: 0 | 1 }>('erp-manage-vehicle/vehicle/scrapSet')

// Prices

export const getSalePricing = get<ById, SalePricing>(
  'erp-manage-vehicle/salePricing/getSalePricing/{id}',
  pathOnly,
)
/** A price that needs the user's word ("A0413", "A0414") arrives with the whole answer around the envelope. */
export const saveSalePricing = (params: SalePricing & { isSurePricing: 0 | 1 }) =>
  requestPost('erp-manage-vehicle/salePricing/save', params) as Promise<
    ResponseEnvelope | { statusCode: number; data: ResponseEnvelope }
  >
export const querySalePricing = get<ById, SalePricingRecord[]>(
  'erp-manage-vehicle/salePricing/vehicleId/{id}/records',
  pathOnly,
)
export const querySalePricingProcessDetail = get<By<'approvalId'>, OpenRecord>(
  'erp-manage-approval/v1/approvalBusinesses/{approvalId}/processDetail',
  pathOnly,
)
export const setVehicleSalePrice = post<ById>('erp-manage-vehicle/salePricing/vehicleId/{id}/apply', pathOnly)

// Costs and servicing

export const getCostListByVehicleId = get<ById, CostRecord[]>(
  'erp-manage-vehicle/vehicleCost/getByVehicleId/{id}/1',
  pathOnly,
)
export const getCostEditInfoById = get<ById, CostForm>(
  'erp-manage-vehicle/vehicleCost/getEditInfoById/{id}',
  pathOnly,
)
export const saveCost = post<CostForm>('erp-manage-vehicle/vehicleCost/saveCost')
export const vehicleCostDelete = del<ById>('erp-manage-vehicle/vehicleCost/delete/{id}', pathOnly)
export const getVehicleCostDetail = get<ById, CostBreakdown>(
  'erp-manage-vehicle/vehicle/getVehicleCostDetail/{id}',
  pathOnly,
)
export const getCargrossProfitDetail = get<By<'vehicleId'>, GrossProfit>(
  'erp-manage-vehicle/vehicle/{vehicleId}/grossProfitDetail',
  form,
)
export const getByVehicleId = get<ById, { recordList?: ServicingRecord[]; perms?: string[] }>(
  'erp-manage-vehicle/vehicleReadiness/getByVehicleId/{id}',
  silent,
  scopeOnly,
)
export const getEditInfoById = get<ById, ServicingRecord>(
  'erp-manage-vehicle/vehicleReadiness/getEditInfoById/{id}',
  pathOnly,
)
export const saveReadiness = post<By<'vehicleId'> & ServicingRecord>(
  'erp-manage-vehicle/vehicleReadiness/saveReadiness',
)
/** Several ids are joined by commas. */
export const deleteRecordList = del<ById>('erp-manage-vehicle/vehicleReadiness/delete/{id}', form)

// Inspections by others

export const detectionOrder = post<InspectionOrder>('erp-manage-vehicle/CBSDetection/order')
export const getRecordByVehicleId = post<ById, InspectionOrderRecord[]>(
  'erp-manage-vehicle/CBSDetection/getRecordByVehicleId/{id}',
  pathOnly,
)
export const getDetectionForm = get<ById, RemoteInspectionForm>(
  'erp-manage-vehicle/vehicle/{id}/detectionForm',
  pathOnly,
)
export const applyRemoteDetection = post<RemoteInspectionForm>('erp-manage-vehicle/remoteDetection/apply')
export const getRemoteDetection = post<RecordTabQuery<'vehicleId'>, ListData<RemoteInspectionRecord>>(
  'erp-manage-vehicle/remoteDetection/{vehicleId}/records',
  form,
)
/** False when a report knows of a risk. */
export const checkRiskReport = get<{ VIN: string }, boolean>('erp-manage-vehicle/vehicle/checkRiskReport')
export const queryMajorAccident = get<{ VIN: string }, MajorAccident>(
  'erp-manage-vehicle/vehicle/queryMajorAccident',
)

// Certificates, labels and the online shop

export const getAuthentication = get<ById, Certificate>(
  'erp-manage-vehicle/vehicle/getAuthentication/{id}',
  pathOnly,
)
export const saveAuthentication = post<Certificate & By<'vehicleId'> & { imageDeleteIds: Id[] }>(
  'erp-manage-vehicle/vehicle/authentication',
)
export const revokeAuthentication = del<ById>(
  'erp-manage-vehicle/vehicle/revokeAuthentication/{id}',
  pathOnly,
)
export const getvehicleLabelList = post<{ type: string }, Label[]>(
  'erp-manage-vehicle/vehicleLabelSet/getList/{type}',
  pathOnly,
)
export const saveVehicleLabel = post<Label>('erp-manage-vehicle/vehicleLabelSet/save')
export const deleteVehicleLabel = del<ById>('erp-manage-vehicle/vehicleLabelSet/delete/{id}', pathOnly)
export const getVehiclePutOn = get<ById, ShopListing>(
  'erp-manage-vehicle/Ecommerce/getVehiclePutOn/{id}',
  pathOnly,
)
export const putOnVehicle = post<ShopListing & By<'vehicleId'> & { imageDeleteIds: Id[] }>(
  'erp-manage-vehicle/Ecommerce/putOnVehicle',
)
export const putOffVehicle = post<ById>('erp-manage-vehicle/Ecommerce/putOffVehicle/{id}', pathOnly)

// Transfers, returns, the end of a case

export const getvehicleTransferDetail = post<ById & { type: number | string }, Transfers>(
  'erp-manage-vehicle/vehicleTransfer/getDetails/{id}/{type}',
  pathOnly,
)
export const getEditById = post<ById, Transfer>(
  'erp-manage-vehicle/vehicleTransfer/getEditById/{id}',
  pathOnly,
)
export const saveTransfer = post<Transfer>('erp-manage-vehicle/vehicleTransfer/saveTransfer')
export const getPurchaseReturnDetail = get<ById, PurchaseReturn>(
  'erp-manage-vehicle/purchaseReturn/app/getDetails/{id}',
  form,
)
export const purchaseReturn = post<PurchaseReturnForm>('erp-manage-vehicle/purchaseReturn/app/purchaseReturn')
export const getOverdueRemarkList = get<ById, OverdueRemark[]>(
  'erp-manage-vehicle/vehicleOverdueRemark/getList/{id}',
  pathOnly,
)
export const saveRemark = post<OverdueRemark>('erp-manage-vehicle/vehicleOverdueRemark/saveRemark')
export const deleteOverdueRemark = del<ById>('erp-manage-vehicle/vehicleOverdueRemark/delete/{id}', pathOnly)
export const getVehicleClose = post<ById, CaseClosing>(
  'erp-manage-vehicle/vehicleClose/getDetail/{id}',
  pathOnly,
)
export const saveVehicleClose = post<CaseClosingForm>('erp-manage-vehicle/vehicleClose/save')

// Sharing and quotations

export const getShareInfo = get<ShareQuery, ShareInfo>('erp-manage-vehicle/share/getShareInfo')
export const getShareVehicleInfo = get<{ vehicleIds: Id | Id[] }, SharedCar[]>(
  'erp-manage-vehicle/share/getShareVehicleInfo',
  form,
)
/** Type 1 is for links, pictures and the mini program, 2 for the poster of a topic. */
export const getMoreVehicleShareInfo = get<{ vehicleIds: Id[]; type: 1 | 2 }, ShareInfo>(
  'erp-manage-vehicle/share/getMoreVehicleShareInfo',
  form,
)
export const getVehicleListShareInfo = post<object, ShareInfo>(
  'erp-manage-vehicle/share/getVehicleListShareInfo',
)
export const getVehicleListCommonShareInfo = post<object, ShareInfo>(
  'erp-manage-vehicle/share/getVehicleListCommonShareInfo',
)
export const getQrCode = post<QrCodeQuery, string>('erp-manage-vehicle/share/getQrCode')
export const updateShareSucceed = put<ShareReport>('erp-manage-vehicle/share/shareSucceed', silent)
export const getVisitingCardVehicle = post<BusinessCardCarQuery, CarListRow[]>(
  'erp-manage-vehicle/vehicle/getVisitingCardVehicle',
)
export const getSharedList = post<ListViewQuery, ListData<CarListRow>>(
  'erp-manage-vehicle/vehicle/shared/pageList',
)
export const getListVehicleQuotationPricesList = post<RecordTabQuery<'vehicleId'>, QuotationRow[]>(
  'erp-manage-vehicle/vehicleQuotationPrices/listVehicleQuotationPricesList',
)
export const getVehicleQuotationPrices = get<ById & { type: 'app' }, Quotation>(
  'erp-manage-vehicle/vehicleQuotationPrices/{id}',
)
export const saveVehicleQuotationPrices = post<Quotation, Id>(
  'erp-manage-vehicle/vehicleQuotationPrices/save',
)

// Outside listing platforms

export const getThirdSyncList = post<ListViewQuery, CarListRow[]>(
  'erp-manage-vehicle/vehiclePublishPlatform/getAppSelectPage',
)
export const getThirdSyncUpDetail = get<ById, ThirdSyncDetail>(
  'erp-manage-vehicle/vehiclePublishPlatform/getAppDetails/{id}',
)
export const getPublishPlatform = get<ById, PublishPlatform[]>(
  'erp-manage-vehicle/vehiclePublishPlatform/getPublishPlatform/{id}',
  form,
)
export const thirdSyncPutOn = post<ThirdSyncForm>('erp-manage-vehicle/vehiclePublishPlatform/putOn')
export const thirdSyncPutOff = post<Pick<ThirdSyncForm, 'vehicleId' | 'publishPlatFormList'>>(
  'erp-manage-vehicle/vehiclePublishPlatform/putOff',
)

// Finance plan

export const getVehicleFinanceProducts = get<By<'vehicleId'>, CarFinancePlan>(
  'erp-manage-vehicle/vehicleFinanceProducts/{vehicleId}/formData',
  form,
)
export const saveVehicleFinanceProducts = post<CarFinancePlan>(
  'erp-manage-vehicle/vehicleFinanceProducts/save',
)
export const previewVehicleFinanceProducts = post<FinancePreviewQuery, FinancePreview>(
  'erp-manage-vehicle/vehicleFinanceProducts/preview',
)

// Photos

export const getPlateTemplateList = get<void, PlateTemplate[]>(
  'erp-manage-vehicle/plateCover/templates/list',
  form,
)
export const plateCover = post<PlateCoverForm, { code: string; coveredImgUrl: string }[]>(
  'erp-manage-vehicle/plateCover',
)
export const blurBackground = put<
  By<'vehicleId'> & { vehicleFileCode: string; originalImgUrl: string },
  BlurredPhoto
>('erp-manage-vehicle/vehicle/blurBackground')

// Videos. The video service checks a signature, which travels in the headers.

export const getVideoId = get<void, { data: Id }>('erp-manage-vehicle/CarVideo/getVideoId', pathOnly, silent)
export const getVideoEncryption = post<{ appId?: string; appSecret?: string; body: string }, VideoSignature>(
  'erp-manage-vehicle/CarVideo/getVideoEncryption',
  silent,
)
export const createUploadVideo = (params: VideoSignature & NewVideo) =>
  signed<VideoUpload>('api/File/CreateUploadVideo', { ...params, hideLoading: true })
export const getPlayInfo = (params: VideoSignature & { videoId: string }) =>
  signed<{ playInfoList?: { playURL?: string }[] }>('api/File/GetPlayInfo', params)
export const saveCarVideo = post<CarVideo & By<'businessId'>>('erp-manage-vehicle/CarVideo/save')
export const deleteCarVideo = put<By<'id' | 'videoId'>>('erp-manage-vehicle/CarVideo/delete')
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

function signed<Data>(path: string, { appId, time, guid, sign, ...params }: VideoSignature & RequestControl) {
  return requestPost<Data>(settings.videoUrl + path, { ...params, header: { appId, time, guid, sign } })
}
