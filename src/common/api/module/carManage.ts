import { del, form, get, pathOnly, post, put, scopeOnly, silent, type Fields } from '../endpoint'
import { settings } from '@/settings'

export const getSameParagraphVehicle = post<
  Fields<
    | 'vehicleId'
    | 'vin'
    | 'brandName'
    | 'seriesName'
    | 'firstQueryType'
    | 'secondQueryType'
    | 'storeId'
    | 'provinceId'
    | 'cityId'
    | 'pageNum'
    | 'pageSize'
  >
>('erp-manage-vehicle/vehicle/getSameParagraphVehicle')
export const getCarList = post<
  Fields<
    | 'listId'
    | 'storeId'
    | 'regionId'
    | 'pageNum'
    | 'pageSize'
    | 'order'
    | 'orderBy'
    | 'keywords'
    | 'disableSegment'
  >
>('erp-manage-vehicle/vehicle/app/getPage')
export const getCarDetail = get<Fields<'id'>>('erp-manage-vehicle/vehicle/app/getDetails/{id}', pathOnly)
export const saveVehicle = post<Fields<'id'>>('erp-manage-vehicle/vehicle/app/saveVehicle')
export const getFormCarDetail = get<Fields<'id'>>('erp-manage-vehicle/vehicle/app/getById/{id}', pathOnly)
export const updateMoreInfo = put<object>('erp-manage-vehicle/vehicle/app/updateMoreInfo')
export const getMoreInfo = get<Fields<'id'>>('erp-manage-vehicle/vehicle/app/getMoreInfo/{id}', pathOnly)
export const saveSalePricing = post<Fields<'isSurePricing'>>('erp-manage-vehicle/salePricing/save')
export const saveRemark = post<Fields<'id' | 'vehicleId' | 'expectedSellDate' | 'remark'>>(
  'erp-manage-vehicle/vehicleOverdueRemark/saveRemark',
)
export const getOverdueRemarkList = get<Fields<'id'>>(
  'erp-manage-vehicle/vehicleOverdueRemark/getList/{id}',
  pathOnly,
)
export const getByVehicleId = get<Fields<'id'>>(
  'erp-manage-vehicle/vehicleReadiness/getByVehicleId/{id}',
  silent,
  scopeOnly,
)
export const getEditInfoById = get<Fields<'id'>>(
  'erp-manage-vehicle/vehicleReadiness/getEditInfoById/{id}',
  pathOnly,
)
export const saveReadiness = post<Fields<'id' | 'itemList' | 'vehicleId'>>(
  'erp-manage-vehicle/vehicleReadiness/saveReadiness',
)
export const detectionOrder = post<
  Fields<
    | 'provinceId'
    | 'provinceName'
    | 'cityId'
    | 'cityName'
    | 'areaId'
    | 'areaName'
    | 'contactName'
    | 'contactPhone'
    | 'detailedAddress'
    | 'expectTime'
    | 'vehicleId'
    | 'cityInfo'
  >
>('erp-manage-vehicle/CBSDetection/order')
export const deleteRecordList = del<Fields<'id'>>('erp-manage-vehicle/vehicleReadiness/delete/{id}', form)
export const getRecordByVehicleId = post<Fields<'id'>>(
  'erp-manage-vehicle/CBSDetection/getRecordByVehicleId/{id}',
  pathOnly,
)
export const saveCost = post<
  Fields<'id' | 'item' | 'remark' | 'type' | 'vehicleId' | 'imageList' | 'imageDeleteIds'>
>('erp-manage-vehicle/vehicleCost/saveCost')
export const getCostListByVehicleId = get<Fields<'id'>>(
  'erp-manage-vehicle/vehicleCost/getByVehicleId/{id}/1',
  pathOnly,
)
export const getCostEditInfoById = get<Fields<'id'>>(
  'erp-manage-vehicle/vehicleCost/getEditInfoById/{id}',
  pathOnly,
)
export const vehicleCostDelete = del<Fields<'id'>>('erp-manage-vehicle/vehicleCost/delete/{id}', pathOnly)
export const getVideoId = get<void>('erp-manage-vehicle/CarVideo/getVideoId', pathOnly, silent)
export const getVideoEncryption = post<Fields<'appId' | 'appSecret' | 'body'>>(
  'erp-manage-vehicle/CarVideo/getVideoEncryption',
  silent,
)
export const saveCarVideo = post<Fields<'id' | 'businessId' | 'videoId' | 'videoUrl' | 'coverUrl'>>(
  'erp-manage-vehicle/CarVideo/save',
)
export const deleteCarVideo = put<Fields<'id' | 'videoId'>>('erp-manage-vehicle/CarVideo/delete')
export const createUploadVideo = post<
  Fields<'appId' | 'time' | 'guid' | 'sign' | 'carId' | 'groupId' | 'videoId' | 'coverUrl' | 'videoType'>
>(`${settings.videoUrl}api/File/CreateUploadVideo`, silent)
export const getPlayInfo = post<Fields<'appId' | 'time' | 'guid' | 'sign' | 'videoId'>>(
  `${settings.videoUrl}api/File/GetPlayInfo`,
)
export const getVideoPlayAuth = post<Fields<'videoId'>>(`${settings.videoUrl}api/File/GetVideoPlayAuth`)
export const getSubTitleLanguage = post<void>(`${settings.videoUrl}api/Notify/GetSubTitleLanguage`, pathOnly)
export const updateVideoSubTitles = post<Fields<'videoId' | 'languageCode'>>(
  `${settings.videoUrl}api/Notify/UpdateVideoSubTitles`,
)
export const saveAuthentication = post<
  Fields<'authenticationStatus' | 'images' | 'labelList' | 'vehicleId' | 'imageDeleteIds'>
>('erp-manage-vehicle/vehicle/authentication')
export const getAuthentication = get<Fields<'id'>>(
  'erp-manage-vehicle/vehicle/getAuthentication/{id}',
  pathOnly,
)
export const revokeAuthentication = del<Fields<'id'>>(
  'erp-manage-vehicle/vehicle/revokeAuthentication/{id}',
  pathOnly,
)
export const deleteVehicleLabel = del<Fields<'id'>>(
  'erp-manage-vehicle/vehicleLabelSet/delete/{id}',
  pathOnly,
)
export const saveVehicleLabel = post<Fields<'isSelected' | 'labelKey' | 'name' | 'type'>>(
  'erp-manage-vehicle/vehicleLabelSet/save',
)
export const getvehicleLabelList = post<Fields<'type'>>(
  'erp-manage-vehicle/vehicleLabelSet/getList/{type}',
  pathOnly,
)
export const getVehicleOperateLog = get<Fields<'pageNum' | 'pageSize' | 'vehicleId'>>(
  'erp-manage-vehicle/vehicleOperateLog/pageList',
)
export const quickMoveStock = post<Fields<'storeId' | 'vehicleId'>>(
  'erp-manage-vehicle/vehicle/quickMoveStock',
)
export const quickInOutStock = post<Fields<'type' | 'vehicleId'>>(
  'erp-manage-vehicle/vehicle/quickInOutStock',
)
export const carScrapSet = post<Fields<'status' | 'vehicleId'>>('erp-manage-vehicle/vehicle/scrapSet')
export const getVehicleCostDetail = get<Fields<'id'>>(
  'erp-manage-vehicle/vehicle/getVehicleCostDetail/{id}',
  pathOnly,
)
export const getBusinessList = post<
  Fields<'beginDate' | 'endDate' | 'level' | 'order' | 'orderBy' | 'pageNum' | 'pageSize' | 'vehicleId'>
>('erp-manage-vehicle/vehicle/getBusinessOpportunity')
export const getVehiclePutOn = get<Fields<'id'>>(
  'erp-manage-vehicle/Ecommerce/getVehiclePutOn/{id}',
  pathOnly,
)
export const putOnVehicle = post<
  Fields<
    | 'afterSalesImg'
    | 'carImgList'
    | 'labelList'
    | 'video'
    | 'vehicleDescribe'
    | 'vehicleId'
    | 'imageDeleteIds'
  >
>('erp-manage-vehicle/Ecommerce/putOnVehicle')
export const putOffVehicle = post<Fields<'id'>>('erp-manage-vehicle/Ecommerce/putOffVehicle/{id}', pathOnly)
export const getvehicleTransferDetail = post<Fields<'id' | 'type'>>(
  'erp-manage-vehicle/vehicleTransfer/getDetails/{id}/{type}',
  pathOnly,
)
export const saveTransfer = post<object>('erp-manage-vehicle/vehicleTransfer/saveTransfer')
export const getEditById = post<Fields<'id'>>('erp-manage-vehicle/vehicleTransfer/getEditById/{id}', pathOnly)
export const deleteOverdueRemark = del<Fields<'id'>>(
  'erp-manage-vehicle/vehicleOverdueRemark/delete/{id}',
  pathOnly,
)
export const getSalePricing = get<Fields<'id'>>(
  'erp-manage-vehicle/salePricing/getSalePricing/{id}',
  pathOnly,
)
export const getOnlyPerms = get<void>('by `type` (Data model)', pathOnly)
export const getPurchaseReturnDetail = get<Fields<'id'>>(
  'erp-manage-vehicle/purchaseReturn/app/getDetails/{id}',
  form,
)
export const purchaseReturn = post<object>('erp-manage-vehicle/purchaseReturn/app/purchaseReturn')
export const saveVehicleClose = post<
  Fields<
    | 'closeDate'
    | 'extractArchivesDate'
    | 'images'
    | 'isDataReview'
    | 'obsolescenceCertificateReclaimDate'
    | 'registrationFileScanDate'
    | 'remark'
    | 'tradingInvoiceDate'
    | 'vehicleId'
    | 'saleOrderId'
    | 'imageDeleteIds'
  >
>('erp-manage-vehicle/vehicleClose/save')
export const getVehicleClose = post<Fields<'id'>>('erp-manage-vehicle/vehicleClose/getDetail/{id}', pathOnly)
export const inOutStock = post<Fields<'type' | 'vehicleId'>>('erp-manage-vehicle/vehicle/inOutStock')
export const getShareInfo = get<
  Fields<'businessId' | 'businessType' | 'beginDate' | 'endDate' | 'storeId' | 'regionId'>
>('erp-manage-vehicle/share/getShareInfo')
export const getVisitingCardVehicle = post<
  Fields<'isAdvisor' | 'pageNum' | 'pageSize' | 'storeId' | 'userId'>
>('erp-manage-vehicle/vehicle/getVisitingCardVehicle')
export const getShareVehicleInfo = get<Fields<'vehicleIds'>>(
  'erp-manage-vehicle/share/getShareVehicleInfo',
  form,
)
export const getMoreVehicleShareInfo = get<Fields<'vehicleIds' | 'type'>>(
  'erp-manage-vehicle/share/getMoreVehicleShareInfo',
  form,
)
export const updateShareSucceed = put<Fields<'path' | 'shareId' | 'templateId' | 'templateType'>>(
  'erp-manage-vehicle/share/shareSucceed',
  silent,
)
export const getVehicleListShareInfo = post<object>('erp-manage-vehicle/share/getVehicleListShareInfo')
export const getQrCode = post<Fields<'busId' | 'busType' | 'qrCodeType'>>(
  'erp-manage-vehicle/share/getQrCode',
)
export const returnStock = put<Fields<'vehicleId'>>(
  'erp-manage-vehicle/vehicle/{vehicleId}/returnStock',
  form,
)
export const getSharedList = post<
  Fields<'pageNum' | 'pageSize' | 'regionId' | 'storeId' | 'order' | 'orderBy' | 'keywords'>
>('erp-manage-vehicle/vehicle/shared/pageList')
export const getVehicleListCommonShareInfo = post<object>(
  'erp-manage-vehicle/share/getVehicleListCommonShareInfo',
)
export const saveVehicleQuotationPrices = post<object>('erp-manage-vehicle/vehicleQuotationPrices/save')
export const getListVehicleQuotationPricesList = post<Fields<'pageNum' | 'pageSize' | 'vehicleId'>>(
  'erp-manage-vehicle/vehicleQuotationPrices/listVehicleQuotationPricesList',
)
export const getVehicleQuotationPrices = get<Fields<'id' | 'type'>>(
  'erp-manage-vehicle/vehicleQuotationPrices/{id}',
)
export const getThirdSyncList = post<
  Fields<'listId' | 'storeId' | 'regionId' | 'pageNum' | 'pageSize' | 'order' | 'orderBy'>
>('erp-manage-vehicle/vehiclePublishPlatform/getAppSelectPage')
export const getThirdSyncUpDetail = get<Fields<'id'>>(
  'erp-manage-vehicle/vehiclePublishPlatform/getAppDetails/{id}',
)
export const getPublishPlatform = get<Fields<'id'>>(
  'erp-manage-vehicle/vehiclePublishPlatform/getPublishPlatform/{id}',
  form,
)
export const thirdSyncPutOn = post<
  Fields<'carDescription' | 'publishPlatFormList' | 'qczjPublishParam' | 'vehicleId'>
>('erp-manage-vehicle/vehiclePublishPlatform/putOn')
export const thirdSyncPutOff = post<Fields<'publishPlatFormList' | 'vehicleId'>>(
  'erp-manage-vehicle/vehiclePublishPlatform/putOff',
)
export const getDetectionForm = get<Fields<'id'>>('erp-manage-vehicle/vehicle/{id}/detectionForm', pathOnly)
export const applyRemoteDetection = post<object>('erp-manage-vehicle/remoteDetection/apply')
export const getRemoteDetection = post<Fields<'vehicleId' | 'pageNum' | 'pageSize'>>(
  'erp-manage-vehicle/remoteDetection/{vehicleId}/records',
  form,
)
export const getVehicleFinanceProducts = get<Fields<'vehicleId'>>(
  'erp-manage-vehicle/vehicleFinanceProducts/{vehicleId}/formData',
  form,
)
export const saveVehicleFinanceProducts = post<object>('erp-manage-vehicle/vehicleFinanceProducts/save')
export const previewVehicleFinanceProducts = post<
  Fields<'financeProductId' | 'firstPaymentRatio' | 'mortgagePeriods' | 'sellingPrice' | 'vehicleId'>
>('erp-manage-vehicle/vehicleFinanceProducts/preview')
export const getCargrossProfitDetail = get<Fields<'vehicleId'>>(
  'erp-manage-vehicle/vehicle/{vehicleId}/grossProfitDetail',
  form,
)
export const getNamesByKeywords = get<Fields<'keywords'>>(
  'erp-manage-vehicle/vehicle/getNamesByKeywords',
  form,
  silent,
)
export const getPlateTemplateList = get<object>('erp-manage-vehicle/plateCover/templates/list', form)
export const plateCover = post<Fields<'coverImgUrl' | 'coverTemplateId' | 'imgList' | 'vehicleId'>>(
  'erp-manage-vehicle/plateCover',
)
export const blurBackground = put<Fields<'originalImgUrl' | 'vehicleFileCode' | 'vehicleId'>>(
  'erp-manage-vehicle/vehicle/blurBackground',
)
export const checkRiskReport = get<Fields<'VIN'>>('erp-manage-vehicle/vehicle/checkRiskReport')
export const queryMajorAccident = get<Fields<'VIN'>>('erp-manage-vehicle/vehicle/queryMajorAccident')
export const querySalePricing = get<Fields<'id'>>(
  'erp-manage-vehicle/salePricing/vehicleId/{id}/records',
  pathOnly,
)
export const querySalePricingProcessDetail = get<Fields<'approvalId'>>(
  'erp-manage-approval/v1/approvalBusinesses/{approvalId}/processDetail',
  pathOnly,
)
export const setVehicleSalePrice = post<Fields<'id'>>(
  'erp-manage-vehicle/salePricing/vehicleId/{id}/apply',
  pathOnly,
)
