import type { Id } from '@/store'
import type { Value } from './common'
import type { CustomerInfo } from './customerManage'

export interface GetSameParagraphVehicleParams {
  vehicleId?: Id
  vin?: Value
  brandName?: Value
  seriesName?: Value
  firstQueryType?: Value
  secondQueryType?: Value
  storeId?: Id
  provinceId?: Id
  cityId?: Id
  pageNum?: number
  pageSize?: number
}

export interface GetCarListParams {
  listId?: Id
  storeId?: Id
  regionId?: Id
  pageNum?: number
  pageSize?: number
  order?: Value
  orderBy?: Value
  keywords?: Value
  disableSegment?: Value
  [field: string]: unknown
}

export interface SaveRemarkParams {
  id?: Id
  vehicleId?: Id
  expectedSellDate?: Value
  remark?: Value
}

export interface SaveReadinessParams {
  id?: Id
  itemList?: unknown
  vehicleId?: Id
}

export interface DetectionOrderParams {
  provinceId?: Id
  provinceName?: Value
  cityId?: Id
  cityName?: Value
  areaId?: Id
  areaName?: Value
  contactName?: Value
  contactPhone?: Value
  detailedAddress?: Value
  expectTime?: Value
  vehicleId?: Id
  cityInfo?: Value
}

export interface SaveCostParams {
  id?: Id
  item?: unknown
  remark?: Value
  type?: Value
  vehicleId?: Id
  imageList?: unknown
  imageDeleteIds?: unknown
}

export interface GetVideoEncryptionParams {
  appId?: Id
  appSecret?: Value
  body?: Value
}

export interface SaveCarVideoParams {
  id?: Id
  businessId?: Id
  videoId?: Id
  videoUrl?: Value
  coverUrl?: Value
}

export interface UpdateVideoSubTitlesParams {
  videoId?: Id
  languageCode?: Value
}

export interface SaveAuthenticationParams {
  authenticationStatus?: Value
  images?: unknown
  labelList?: unknown
  vehicleId?: Id
  imageDeleteIds?: unknown
}

export interface SaveVehicleLabelParams {
  isSelected?: Value
  labelKey?: Value
  name?: Value
  type?: Value
}

export interface GetvehicleLabelListParams {
  type: Value
}

export interface GetVehicleOperateLogParams {
  pageNum?: number
  pageSize?: number
  vehicleId?: Id
}

export interface QuickInOutStockParams {
  type?: Value
  vehicleId?: Id
}

export interface CarScrapSetParams {
  status?: Value
  vehicleId?: Id
}

export interface GetBusinessListParams {
  beginDate?: Value
  endDate?: Value
  level?: Value
  order?: Value
  orderBy?: Value
  pageNum?: number
  pageSize?: number
  vehicleId?: Id
}

export interface PutOnVehicleParams {
  afterSalesImg?: Value
  carImgList?: unknown
  labelList?: unknown
  video?: Value
  vehicleDescribe?: Value
  vehicleId?: Id
  imageDeleteIds?: unknown
}

export interface GetvehicleTransferDetailParams {
  id: Id
  type: Value
}

export interface SaveVehicleCloseParams {
  closeDate?: Value
  extractArchivesDate?: Value
  images?: unknown
  isDataReview?: Value
  obsolescenceCertificateReclaimDate?: Value
  registrationFileScanDate?: Value
  remark?: Value
  tradingInvoiceDate?: Value
  vehicleId?: Id
  saleOrderId?: Id
  imageDeleteIds?: unknown
}

export interface InOutStockParams {
  type?: Value
  vehicleId?: Id
}

export interface GetShareInfoParams {
  businessId?: Id
  businessType?: Value
  beginDate?: Value
  endDate?: Value
  storeId?: Id
  regionId?: Id
}

export interface GetVisitingCardVehicleParams {
  isAdvisor?: Value
  pageNum?: number
  pageSize?: number
  storeId?: Id
  userId?: Id
}

export interface GetShareVehicleInfoParams {
  vehicleIds?: unknown
}

export interface GetMoreVehicleShareInfoParams {
  vehicleIds?: unknown
  type?: Value
}

export interface UpdateShareSucceedParams {
  path?: Value
  shareId?: Id
  templateId?: Id
  templateType?: Value
}

export interface GetQrCodeParams {
  busId?: Id
  busType?: Value
  qrCodeType?: Value
}

export interface GetSharedListParams {
  pageNum?: number
  pageSize?: number
  regionId?: Id
  storeId?: Id
  order?: Value
  orderBy?: Value
  keywords?: Value
  [field: string]: unknown
}

export interface GetListVehicleQuotationPricesListParams {
  pageNum?: number
  pageSize?: number
  vehicleId?: Id
}

export interface GetVehicleQuotationPricesParams {
  id: Id
  type?: Value
}

export interface GetThirdSyncListParams {
  listId?: Id
  storeId?: Id
  regionId?: Id
  pageNum?: number
  pageSize?: number
  order?: Value
  orderBy?: Value
  [field: string]: unknown
}

export interface ThirdSyncPutOnParams {
  carDescription?: Value
  publishPlatFormList?: unknown
  qczjPublishParam?: Value
  vehicleId?: Id
}

export interface ThirdSyncPutOffParams {
  publishPlatFormList?: unknown
  vehicleId?: Id
}

export interface GetRemoteDetectionParams {
  vehicleId: Id
  pageNum?: number
  pageSize?: number
}

export interface PreviewVehicleFinanceProductsParams {
  financeProductId?: Id
  firstPaymentRatio?: Value
  mortgagePeriods?: Value
  sellingPrice?: Value
  vehicleId?: Id
}

export interface GetNamesByKeywordsParams {
  keywords?: Value
}

export interface PlateCoverParams {
  coverImgUrl?: Value
  coverTemplateId?: Id
  imgList?: unknown
  vehicleId?: Id
}

export interface BlurBackgroundParams {
  originalImgUrl?: Value
  vehicleFileCode?: Value
  vehicleId?: Id
}

export interface CheckRiskReportParams {
  VIN?: Value
}

export interface QueryMajorAccidentParams {
  VIN?: Value
}

/** A car in a list, with the columns of the view beside it. */
export interface CarListRow {
  id: Id
  fixedDataList?: { fieldName: string; fieldValue: unknown }[]
  [field: string]: unknown
}

export interface CarVideo {
  id: Id
  videoId: string
  coverUrl: string
  videoUrl?: string
  vehicleId?: Id
}

/** A stock car with everything its detail shows. Prices are texts made by the service. */
export interface CarDetail {
  id: Id
  name: string
  vin?: string
  plate?: string
  registrationDate?: string
  drivenDistance?: number
  brandId?: Id
  brandName?: string
  seriesId?: Id
  seriesName?: string
  modelId?: Id
  storeId?: Id
  storeName?: string
  createTime?: string
  createUser?: string
  images?: { imgUrl: string; coveredImgUrl?: string; isVehicleImg?: boolean }[]
  imagesDescribe?: string
  video?: CarVideo | null
  purchaseType?: string
  suggestedSellingType?: number
  storageAge?: number
  browseCount?: number
  attentionCount?: number
  vehicleStatusArray?: string[]
  vehicleQuotationCount?: number
  remark?: string
  /** 2 sold. */
  saleStatus?: number
  /** 0 not priced, 1 pricing in approval, otherwise priced. */
  pricingStatus?: number
  /** 2 while a pricing approval runs. */
  salePricingStatus?: number
  putOnStatus?: number
  athmPublishStatus?: number
  authenticationStatus?: string | number
  authenticationStatusName?: string
  evaluateDetectResultCode?: string
  evaluateDetectResult?: string
  auctionDetectLeveCode?: string
  auctionDetectLeve?: string
  detectionReportUrl?: string
  auctionDetection?: number
  detectionOrderStatus?: number | boolean
  showFinancialPlan?: boolean | number
  financialPlan?: { financeProductId?: Id; firstPayment?: number; monthlyPayment?: number } | null
  lastVehicleOverdueRemark?: { id: Id; remark?: string; expectedSellDate?: string } | null
  isViewPurchaseRecord?: number
  purchaseReturnReason?: string
  scrapStatus?: number
  /** The actions that the service allows this user on this car. */
  perms?: string[]
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  [field: string]: any
}

/** A photo in its slot. */
export interface CarPhoto {
  id?: Id
  code: string
  typeCode: string
  url: string
  originalUrl?: string
  /** The copy with the plate covered. */
  coveredImgUrl?: string
  /** The copy with the background blurred. */
  blurredBackgroundUrl?: string
  [field: string]: unknown
}

/** The car form; saved whole, with the fields that no control shows. */
export interface CarForm {
  id?: Id
  carImgList: CarPhoto[]
  licenseImgList: CarPhoto[]
  otherImgList: CarPhoto[]
  imageDeleteIds: Id[]
  video: CarVideo
  moreInfo: CarMoreInfo
  customerInfo: CustomerInfo
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  [field: string]: any
}

export interface CarMoreInfo {
  id?: Id
  brandModelNumber?: string
  productionDate?: string
  busType?: Id
  scrapDate?: string
  isChangeStopwatch?: number
  ownersType?: number
  chairColor?: Id
  keyCount?: number | string
  isHaveTools?: number
  isHaveUseIllustrate?: number
  isMaintenanceStrategy?: number
}

export interface VideoSignature {
  appId: string
  time: string
  guid: string
  sign: string
}

export interface VideoUpload {
  uploadAuth: string
  uploadAddress: string
  videoId: string
}

export interface PlateTemplate {
  id: Id
  previewImageUrl: string
}

export interface MajorAccident {
  isMajorAccident: boolean | number
  orderNo?: string
}
