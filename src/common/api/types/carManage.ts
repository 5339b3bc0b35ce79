import type { BrandModelChoice } from './brandModel'
import type { ConfigItem } from './carDetectionManage'
import type {
  FormNumber,
  CodeOf,
  IdFields,
  Id,
  ExtensibleRecord,
  PageQuery,
  PeriodQuery,
  Area,
  RecordTabQuery,
  ScopeQuery,
} from './common'
import type { CustomerInfo } from './customerManage'
import type { StoredFile } from './fileManage'
import type { FinancePeriod } from './system'

/** How the dealer got a car. */
export const PurchaseType = { consignment: '04' } as const
/** The `purchaseTypeSecond` of a car that its seller gave for another car. */
export const tradeInTypes: readonly unknown[] = ['0101', '0102']

export const SellingType = { retail: 0, wholesale: 1 } as const
export type SellingType = CodeOf<typeof SellingType>

/** Higher codes mean that the car has a price. */
export const PricingStatus = { unpriced: 0, inApproval: 1 } as const
/** Of a `salePricingStatus`. Not the codes of `PricingStatus`. */
export const SalePricingStatus = { inApproval: 2 } as const

export const SaleStatus = { sold: 2 } as const

/** Whether a purchase or a sale has been registered with the authorities. */
export const TransferStatus = { notStarted: 0, done: 1 } as const

/** Who has certified a car. The server may send the codes as texts. */
export const CarCertification = { none: 0, manufacturer: 1, institution: 2 } as const
export type CarCertification = CodeOf<typeof CarCertification>

export const AuctionInspection = { running: 2 } as const

/** What every record of a car says of it. */
interface Car extends ExtensibleRecord {
  id: Id
  name: string
  firstImage?: string
  vin?: string
  plate?: string
  registrationDate?: string
  /** In km. */
  drivenDistance?: number
  /** A `PurchaseType`. */
  purchaseType?: string
  /** A `SellingType`. */
  suggestedSellingType?: number
  /** A `PricingStatus`. */
  pricingStatus?: number
  /** In days. */
  storageAge?: number
}

/** A car in a list. Prices are in 万. */
export interface CarListRow extends Car {
  suggestedSellingPrice?: number
  finallySellingType?: number
  detectColorCode?: string
  /** The columns of the view, drawn below the row's own facts. */
  dynamicDataList?: { fieldTitle: string; fieldValue: unknown }[]
  /** The same, to be laid over the row. */
  fixedDataList?: { fieldName: string; fieldValue: unknown }[]
}

/** A stock car with everything its detail shows. Prices are texts made by the service. */
export interface CarDetail extends Car {
  brandId?: Id
  brandName?: string
  seriesId?: Id
  seriesName?: string
  modelId?: Id
  storeId?: Id
  /** Where the plate was issued, and where the car stands. */
  plateProvinceId?: Id
  provinceId?: Id
  provinceName?: string
  plateCityId?: Id
  plateCityName?: string
  cityId?: Id
  auctionDetectLeveCode?: string
  detectionReportUrl?: string
  images?: { imgUrl: string; coveredImgUrl?: string; isVehicleImg?: boolean }[]
  video?: CarVideo | null
  vehicleStatusArray?: string[]
  vehicleQuotationCount?: number
  /** In 元. */
  suggestedSellingPriceDollar?: FormNumber
  specialLoanPriceDollar?: FormNumber
  newCarGuidePriceDollar?: FormNumber
  /** A `SaleStatus`. */
  saleStatus?: number
  /** A `SalePricingStatus`. */
  salePricingStatus?: number
  /** 1 on the shelf of the online shop. */
  putOnStatus?: number
  athmPublishStatus?: number
  /** A `CarCertification`. */
  authenticationStatus?: string | number
  /** "A" to "E"; "W" or empty before the inspection. The same for `auctionDetectLeveCode`. */
  evaluateDetectResultCode?: string
  /** An `AuctionInspection`. */
  auctionDetection?: number
  detectionOrderStatus?: number | boolean
  showFinancialPlan?: boolean | number
  /** First payment in 万, monthly payment in 元. */
  financialPlan?: { financeProductId?: Id; firstPayment?: number; monthlyPayment?: number } | null
  lastVehicleOverdueRemark?: OverdueRemark | null
  /** 1 was returned to its seller, 2 has records of it. */
  isViewPurchaseRecord?: number
  scrapStatus?: number
  checkConfigs?: ChosenConfigs[]
  /** Who owned the car before. */
  customerId?: Id
  /** A `TransferStatus`. */
  purchaseTransferStatus?: number
  /** A `TransferStatus`. */
  saleTransferStatus?: number
  /** 0 before the first servicing. */
  reconditioningStatus?: number
  exteriorColorCode?: string
  chairColorCode?: string
  /** The actions that the service allows this user on this car. */
  perms?: string[]
}

export interface ChosenConfigs {
  code: 'standard' | 'optional'
  key: string
  itemList: { modelConfigItemName: string }[]
}

/** A photo in its slot. */
export interface CarPhoto extends ExtensibleRecord {
  id?: Id
  code: string
  typeCode: string
  url: string
  /** Before it was smeared or cut. */
  originalUrl?: string
  /** The copy with the plate covered. */
  coveredImgUrl?: string
  /** The copy with the background blurred. */
  blurredBackgroundUrl?: string
}

export interface CarVideo {
  id: Id
  videoId: string
  coverUrl: string
  videoUrl?: string
  vehicleId?: Id
}

/** The car form; saved whole, with the fields that no control shows. */
export interface CarForm extends ExtensibleRecord, Partial<BrandModelChoice> {
  id?: Id
  carName?: string
  vin: string
  plate: string
  plateProvinceId?: Id
  plateProvinceName?: string
  plateCityId?: Id
  plateCityName?: string
  isRestrictedCity?: number
  registrationDate?: string
  natureOfuse?: Id
  isUsedToRent?: number
  drivenDistance?: FormNumber
  exteriorColorId?: Id
  emissionStd?: Id
  purchaseDate?: string
  storeId: Id
  storeName?: string
  purchasePrice?: FormNumber
  /** 0: the price is only shown. */
  isEditPurchasePrice?: number
  purchaseType?: Id
  purchaseTypeSecond?: Id
  /** The car that was taken in exchange. */
  isOffsetPrice?: number
  replaceBrandName?: string
  replaceSeriesName?: string
  replaceModelName?: string
  replaceSubsidy?: FormNumber
  njValidityPeriod?: string
  jqxValidityPeriod?: string
  syxValidityPeriod?: string
  purchaseTax?: Id
  certificateStatus?: Id
  certificateChangeRecordList?: Id[] | null
  transfersCount?: FormNumber
  violationDeduction?: FormNumber
  violationFine?: FormNumber
  productionDate?: string
  remark?: string
  configs: { configItemList?: ConfigItem[] }
  modelConfigIsEntering?: boolean | number
  /** Lies in `customerInfo` too, where the service reads it. */
  customerPhone?: string
  carImgList: CarPhoto[]
  licenseImgList: CarPhoto[]
  otherImgList: CarPhoto[]
  imageDeleteIds: Id[]
  video: CarVideo
  moreInfo: CarMoreInfo
  customerInfo: CustomerInfo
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
  keyCount?: FormNumber
  isHaveTools?: number
  isHaveUseIllustrate?: number
  isMaintenanceStrategy?: number
}

/** The `secondQueryType` of a `SameModelQuery`. */
export const SameModelKind = { onSale: 1, sold: 2 } as const

export interface SameModelQuery extends ScopeQuery, PageQuery {
  vehicleId?: Id
  /** Of a work order's car. */
  vin?: string
  brandName?: string
  seriesName?: string
  provinceId?: Id
  cityId?: Id
  /** 2 the whole group, 3 the store. */
  firstQueryType: number
  /** A `SameModelKind`. */
  secondQueryType: number
}

export interface SameModelCars {
  pageList?: CarListRow[]
  inStockCount: number
  soldCount: number
}

/** A customer who has looked at the car. */
export interface CarOpportunity extends ExtensibleRecord {
  userId: Id
  avatar?: string
  name?: string
  gradeCode?: string
  isFollow?: boolean | number
  isConvertClue?: number
  perms?: string[]
}

export interface CarOpportunityQuery extends RecordTabQuery<'vehicleId'>, PeriodQuery {
  level: 'A' | 'B' | 'C' | 'D' | null
  order?: string
  orderBy?: string
}

// Prices, in 元

interface Prices {
  /** A `SellingType`. */
  suggestedSellingType?: number | null
  suggestedSellingPrice?: FormNumber
  startingPrice?: FormNumber
  reservePrice?: FormNumber
  managerLimitPrice?: FormNumber
  consultantLimitPrice?: FormNumber
  specialLoanPrice?: FormNumber
  remark?: string
}

/** The pricing form; saved whole, with the fields that no control shows. */
export interface SalePricing extends Prices, Area, ExtensibleRecord {
  vehicleId: Id
  storageAge?: number
  purchasePrice?: number
  perms?: string[]
  sameCarStatInfo?: SameModelStatistics
}

/** How cars of the same model sell, and the car itself as the guide price asks for it. */
export interface SameModelStatistics extends ExtensibleRecord, Partial<BrandModelChoice> {
  onSaleNum: number
  soldNum: number
  priceRange: string
  registrationDate?: string
  plateProvinceId?: Id
  plateProvinceName?: string
  plateCityId?: Id
  plateCityName?: string
  drivenDistance?: number
}

export interface SalePricingRecord extends Prices, ExtensibleRecord {
  /** 0 in approval, 1 priced, -1 rejected. */
  status: number
  approvalId?: Id
  suggestedSellingTypeName?: string
  applyUser?: string
  applyTime?: string
  operator?: string
  operateTime?: string
}

// Costs and servicing, in 元

export interface CostItem {
  dicParentCode: Id
  dicParentName: string
  dicGroupCode: Id
  dicGroupName: string
  amount: FormNumber
}

export interface CostForm {
  id?: Id
  vehicleId: Id
  /** 1 a cost of a car. */
  type: 1
  item: CostItem[]
  remark: string
  imageList: StoredFile[]
  imageDeleteIds: Id[]
}

export interface CostRecord {
  id: Id
  vehicleId: Id
  item: CostItem[]
  remark: string
  imageList?: string[]
  createUser: string
  createTime: string
}

export interface CostBreakdown {
  /** In 万. */
  totalCost: number
  firstItemList: { title: string; price: number; secondItemList: { title: string; price: number }[] }[]
}

/** Texts made by the service, "*" for what the user may not see. */
export interface GrossProfit {
  totalGrossProfit?: string
  totalIncome?: string
  totalCost?: string
  incomeList?: GrossProfitLine[]
  costList?: GrossProfitLine[]
}

interface GrossProfitLine {
  label: string
  value: string
  children?: GrossProfitLine[]
}

export interface ReconditioningItem extends ExtensibleRecord {
  itemId: Id
  itemName: string
  cost: FormNumber
  workingHours: FormNumber
  remark: string
}

export interface ReconditioningRecord {
  id?: Id
  itemList: ReconditioningItem[]
  createUser?: string
  createTime?: string
}

// Inspections by others

export interface InspectionOrder extends Area {
  vehicleId: Id
  detailedAddress: string
  contactName: string
  contactPhone: string
  expectTime: string
  cityInfo?: object
}

export interface InspectionOrderRecord {
  createTime: string
  title: string
  fieldItems?: { label: string; value: string }[]
}

export interface RemoteInspectionRecord {
  createTime: string
  title: string
  /** 1 in progress, 3 rejected. */
  status: number
  statusName: string
  /** With a `url` the item opens a report. */
  items: { label: string; value: string; url?: string }[]
}

/** The request for an inspection from photos; sent whole. */
export interface RemoteInspectionForm extends ExtensibleRecord {
  id: Id
  vin?: string
  brandName?: string
  seriesName?: string
  year?: Id
  modelName?: string
  /** Made of the four above. */
  carName?: string
  plate?: string
  plateProvinceName?: string
  plateCityName?: string
  productionDate?: string
  registrationDate?: string
  drivenDistance?: FormNumber
  exteriorColorId?: Id
  chairColor?: Id
  natureOfuse?: Id
  carownerstype?: Id
  emissionStd?: Id
  keyCount?: FormNumber
  isUsedToRent?: number
  njValidityPeriod?: string
  jqxValidityPeriod?: string
  certificateChangeRecordList?: Id[] | null
  transfersCount?: FormNumber
  transferStatus?: Id
  summary?: string
  maintenanceReportUrl?: string
  accidentReportUrl?: string
  claimReportUrl?: string
  carImgList: CarPhoto[]
  licenseImgList: CarPhoto[]
  imageDeleteIds?: Id[]
  video?: CarVideo | null
}

export interface MajorAccident {
  isMajorAccident: boolean | number
  orderNo?: string
}

// Video service

export interface VideoSignature {
  appId: string
  time: string
  guid: string
  sign: string
}

export interface NewVideo {
  carId: Id
  groupId?: Id
  videoId: string
  coverUrl: string
  videoType: string
}

export interface VideoUpload {
  uploadAuth: string
  uploadAddress: string
  videoId: string
}

export interface VideoPlay {
  playAuth?: string
  subTitlesUrl?: string
  videoMeta?: { coverURL?: string; videoId?: string }
}

// Certificates, labels and the online shop

export interface CarTag {
  id?: Id
  name: string
  /** The same text as the name. */
  labelKey?: string
  /** "JGRZ" for certificates, "SPB" for the store's own in the shop, "XCB" for the shop's. */
  type: string
  isSelected: 0 | 1
}

export interface CarCertificationForm {
  /** A `CarCertification`. */
  authenticationStatus: string | number
  images: StoredFile[] | null
  labelList: CarTag[] | null
}

/** A car in the online shop. */
export interface ShopListing {
  carImgList: CarPhoto[]
  afterSalesImg: Partial<CarPhoto> | null
  video: CarVideo | null
  labelList: CarTag[]
  vehicleDescribe?: string
  /** "1,2,3,4,5,6,7" once all areas are inspected. */
  assessDetectionStatus?: string
}

// Transfers, returns, the end of a case

export const TransferType = { purchase: 1, sale: 2 } as const

export interface Transfer {
  id?: Id
  vehicleId: Id
  /** A `TransferType`. */
  type: number
  transferUser: string
  transferTime: string
  transferCost: FormNumber
  agentCost: FormNumber
  isSignatureConfirm: boolean | number
  isSignatureConfirmName?: string
  isConfirmVehicle: boolean | number
  isConfirmVehicleName?: string
  materialImgList: CarPhoto[]
  remark: string
  imageDeleteIds?: Id[]
}

/** The transfers of a car, each absent before it was recorded. */
export interface Transfers {
  purchaseDetails: Transfer | null
  saleDetails: Transfer | null
  perms?: string[]
}

export interface PurchaseReturn extends ExtensibleRecord {
  isNeedApproval?: boolean
  storeName?: string
}

export interface PurchaseReturnForm {
  vehicleId: Id
  applyer: string
  vehicleProblemID: Id
  vehicleProblems: string
  reason: string
  remark: string
  /** Who breaks the contract: 1 the buyer, 2 the seller. */
  defaulting: number | ''
  paymentAmount: FormNumber
  defaultingAmount: FormNumber
  returnDate: string
}

export interface OverdueRemark {
  id?: Id
  vehicleId?: Id
  expectedSellDate?: string
  remark?: string
}

interface ClosingDates {
  closeDate: string
  tradingInvoiceDate: string
  extractArchivesDate: string
  registrationFileScanDate: string
  obsolescenceCertificateReclaimDate: string
  remark: string
}

export interface CaseClosingForm extends ClosingDates {
  vehicleId: Id
  saleOrderId: Id
  isDataReview: boolean | number
  images: StoredFile[]
  imageDeleteIds: Id[]
}

export interface CaseClosing extends ClosingDates {
  isDataReviewName: string
  images: string[]
}

// Sharing

export interface ShareQuery extends ScopeQuery, PeriodQuery {
  businessId?: Id
  /** 1 a car, 2 a business card, 3 the store's mini program, 6 a quotation, 11 a ranking, or a report. */
  businessType: Id
}

export interface ShareInfo extends ExtensibleRecord {
  shareId: Id
  /** Who shares, and his store. */
  nickname?: string
  sharerPhone?: string
  storeName?: string
  storeAddress?: string
  /** The picture of a mini-program card, and a code that is ready to print. */
  coverImage?: string
  arcodeUrl?: string
  h5ShareInfo?: { url: string; title: string | null; content: string | null; imageUrl: string }
  /** The mini program, a page of it and its kind of release. */
  originalId: string
  pagePath: string
  miniProgramType: number
  templateList?: ShareTemplate[]
}

/** How the shared images are made. */
export const ShareTemplateType = { photoGrid: 1, topic: 2, creativePoster: 3, collage: 4 } as const

export interface ShareTemplate extends ExtensibleRecord {
  id: Id
  /** A `ShareTemplateType`. */
  type: number
  name: string
  url?: string
  /** The elements of the poster, as JSON. */
  locationJson?: string
  /** How many photos a spliced poster shows. */
  pictureCount?: number
}

/** A car as posters and share cards print it. */
export interface SharedCar extends Car {
  images?: string[]
}

export interface BusinessCardCarQuery extends PageQuery, IdFields<'userId'> {
  isAdvisor?: number
  storeId?: Id
}

export interface ShareReport {
  shareId: Id
  /** The channel: "wx", "wxpyq", "qywx", "bc", "fz", "dy" or "ks". */
  path: string
  templateId: Id
  templateType: Id
}

export interface QrCodeQuery {
  busId: Id
  /** 1 a car, 4 several, 5 a topic, 6 a list. */
  busType: number
  qrCodeType: 'wx' | 'dy'
}

export interface QuotationRow extends ExtensibleRecord {
  id: Id
  code?: string
  customerName?: string
  customerPhone?: string
  avatarUrl?: string
  validDays: number
  totalPayment: number
  mortgageDownPayment: number
  isVoided: boolean | number
  creator?: string
  quotationDate?: string
}

/** A kind of insurance: its name is saved as `name` and read as `typeName`. */
export interface QuotationInsurance {
  name?: string
  typeName?: string
  type: Id
  groupCode?: string
  /** What is asked for beside the name: an amount in 万, or a text. */
  model?: 'number' | 'other'
  typeVal?: string
}

/** What a car costs a customer, in 元. */
export interface Quotation extends ExtensibleRecord {
  id?: Id
  code?: string
  vehicleId: Id
  vehicleName?: string
  vin?: string
  firstImage?: string
  quotationDate?: string
  validDays?: FormNumber
  customerId?: Id
  customerName?: string
  customerPhone?: string
  leadSource?: Id
  leadSourceName?: string
  vehiclePrice?: FormNumber
  comprehensiveServiceFee?: FormNumber
  newCarGuidePrice?: FormNumber
  loanPurchasePrice?: FormNumber
  loanProduct?: string
  /** In months. */
  loanTerm?: FormNumber
  firstPaymentAmount?: FormNumber
  /** In percent. */
  monthlyInterestRate?: FormNumber
  monthlyPaymentAmount?: FormNumber
  consultingServiceFee?: FormNumber
  insuranceAmount?: FormNumber
  insuranceList: QuotationInsurance[]
  extendedWarrantyYear?: FormNumber
  extendedWarrantyFee?: FormNumber
  extendedWarrantyOther?: string
  extendedWarrantyOtherFee?: FormNumber
  decorationFee?: FormNumber
  /** The car that the customer gives in return. */
  replacementVehicleName?: string
  usedCarValuation?: FormNumber
  totalPayment?: FormNumber
  mortgageDownPayment?: FormNumber
  creator?: string
  storeName?: string
}

// Outside listing platforms

export interface ThirdSyncDetail extends Car {
  images?: string[]
  video?: CarVideo | null
  vehicleStatusArray?: string[]
  saleStatus?: number
  perms?: string[]
  /** What the listing platform was last told, and how it took it. */
  qczjPublishInfo?: {
    /** By the fields of `ThirdSyncForm`. */
    qczjPublishAttach?: Record<string, number | string | null> | null
    carDescription?: string
    publishDate?: string
    publishStatusName?: string
    publishUser?: string
    offShelfDate?: string
    errorMessage?: string
  } | null
}

export interface PublishPlatform {
  publishPlatformInfoID: Id
  platformName: string
  target: unknown
  isPublish: number
  isOffPublish: number
  isUnPublishMessage?: string
  platformUserModelList?: { userID: Id; userName: string }[] | null
}

/** A platform with the accounts that take part. */
export interface ChosenPlatform {
  publishPlatformInfoID: Id
  platformName: string
  target: unknown
  otherParams: { key: Id; value: string }[]
}

export interface ThirdSyncForm {
  vehicleId: Id
  carDescription: string
  publishPlatFormList: ChosenPlatform[]
  qczjPublishParam: Record<string, number | string | null>
}

// Finance plan

/** What a loan for the car costs; saved whole. */
export interface CarFinancePlan extends ExtensibleRecord {
  vehicleId: Id
  financeProductId: Id
  financeProductName: string
  /** In 万, as the first payment and the loan. */
  sellingPrice: FormNumber
  /** In percent. */
  firstPaymentRatio: FormNumber
  firstPayment: FormNumber
  loanAmount: FormNumber
  /** In months. */
  mortgagePeriods: FormNumber
  /** In 元. */
  monthlyPayment: FormNumber
  periodList: FinancePeriod[]
}

export interface FinancePreview extends ExtensibleRecord {
  firstImage?: string
  periodList: { periodName: string; monthlyPayment: number }[]
}

export interface FinancePreviewQuery {
  vehicleId: Id
  financeProductId: Id
  /** In percent. */
  firstPaymentRatio: FormNumber
  mortgagePeriods: FormNumber
  /** In 万. */
  sellingPrice: FormNumber
}

// Photos

export interface PlateTemplate {
  id: Id
  previewImageUrl: string
}

export interface PlateCoverForm {
  vehicleId: Id
  coverTemplateId: Id
  coverImgUrl: string
  imgList: { code: string; originalImgUrl: string }[]
}

export interface BlurredPhoto {
  vehicleFileCode: string
  blurredBackgroundImgUrl: string
}
