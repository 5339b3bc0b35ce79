import type { BrandModelChoice } from './brandModel'
import type { ConfigItem } from './carDetectionManage'
import type {
  FormNumber,
  CodeOf,
  IdFields,
  Id,
  CreationInfo,
  PageQuery,
  PeriodQuery,
  Area,
  RecordTabQuery,
  ScopeQuery,
} from './common'
import type { CustomerInfo } from './customerManage'
import type { StoredFile } from './fileManage'
import type { CarReturn } from './orderManage'
import type { FinancePeriod } from './system'

/** How the dealer has got a car. With a consignment, the dealer sells the car for its owner. */
export const PurchaseType = { consignment: '04' } as const
/** The values of `purchaseTypeSecond` for a trade-in: the seller has taken another car in return. */
export const tradeInTypes: readonly unknown[] = ['0101', '0102']

export const SellingType = { retail: 0, wholesale: 1 } as const
export type SellingType = CodeOf<typeof SellingType>

/** The `pricingStatus` of a car. Higher codes mean that the car has a price. */
export const PricingStatus = { unpriced: 0, inApproval: 1 } as const
/** The `salePricingStatus` of a car. The codes differ from those of `PricingStatus`. */
export const SalePricingStatus = { inApproval: 2 } as const

export const SaleStatus = { sold: 2 } as const

/** Whether the dealer has given a car back to its seller, and whether there are records about this. */
export const PurchaseReturnStatus = { returned: 1, returnedWithRecords: 2 } as const

/** Whether the car has been registered to its new owner after a purchase or a sale. */
export const TransferStatus = { notStarted: 0, done: 1 } as const

/** Who has certified a car. The server may send the codes as strings. */
export const CarCertification = { none: 0, manufacturer: 1, institution: 2 } as const
export type CarCertification = CodeOf<typeof CarCertification>

export const AuctionInspection = { running: 2 } as const

/** The fields that all records of the dealer's cars have. */
interface Car {
  id: Id
  name: string
  firstImage?: string
  plate?: string
  registrationDate?: string
  /** Mileage in km. */
  drivenDistance?: number
}

/** The fields that both the lists of stock cars and the detail screens use. */
export interface StockCar extends Car {
  vin?: string
  /** One of the codes in `PurchaseType`. */
  purchaseType?: string
  /** One of the codes in `SellingType`. */
  suggestedSellingType?: number
}

// Cars in lists. Prices are in 万.

/** A stock car in a list whose columns the institution has configured. */
export interface StockCarRow extends StockCar, CreationInfo {
  /** One of the codes in `PricingStatus`. */
  pricingStatus?: number
  suggestedSellingPrice?: number
  stockStatusName?: string
  saleStatusName?: string
  /** "已上架" if the car is published in the online shop. */
  putOnStatusName?: string
  /** Empty if the car isn't sold by auction. */
  gavelryAuctionStatusName?: string
  /** Number of days that the car has been in stock. */
  storageAge?: number
  /** The columns of the view. They are shown below the fixed part of the row. */
  dynamicDataList?: { fieldTitle: string; fieldValue: unknown }[]
  /** Columns of the view that replace fields of the row with the same name. */
  fixedDataList?: { fieldName: string; fieldValue: unknown }[]
}

/** A car in the list of stock cars. */
export interface CarListRow extends StockCarRow {
  stockStoreName?: string
  /** How often customers have viewed the car. */
  browseCount?: number
}

/** A car in the list of cars that can be published on listing platforms. */
export interface ThirdSyncRow extends StockCarRow {
  storeName?: string
}

/** A car in the shared stock, which contains the cars of all stores of the institution. */
export interface SharedStockCar extends StockCar, CreationInfo {
  suggestedSellingPrice?: number
  /** Number of days that the car has been in stock. */
  stockAge?: number
  storeName?: string
}

/** A stock car that a customer may buy. */
export interface CarOfInterest extends Car {
  vin?: string
  /** One of the codes in `SellingType`. */
  suggestedSellingType?: number
  suggestedSellingTypeName?: string
  /** Null if the car has no price yet. */
  suggestedSellingPrice?: number | null
  /** Number of days that the car has been in stock. */
  storageAge?: number
  storeId?: Id
  storeName?: string
  /** Only for a car that the customer has bought. */
  saleDate?: string
}

/** A car that the staff can recommend to a customer. */
export interface RecommendedCar extends Car {
  suggestedSellingPrice?: number
}

/** A car on the business card of a staff member. */
export interface BusinessCardCar extends Car {
  suggestedSellingPrice?: number
  newCarGuidePrice?: number
}

// Cars on detail screens

/**
 * The fields that the two detail screens of a stock car have in common: the general screen, and the screen for listing
 * platforms.
 */
export interface CarRecord extends StockCar, CreationInfo {
  storeName?: string
  /** Number of days that the car has been in stock. */
  storageAge?: number
  /** The texts of all statuses, such as "在库" and "未售". */
  vehicleStatusArray?: string[]
  /** The user's permissions for this car. */
  perms?: string[]

  video?: CarVideo | null
  imagesDescribe?: string

  /** One of the codes in `SaleStatus`. */
  saleStatus?: number
  /** One of the codes in `PricingStatus`. */
  pricingStatus?: number
  /** The prices are formatted texts in 万, with or without the unit: "12.5万" or "12.5". */
  suggestedSellingPrice?: string
  sellingPrice?: string

  /** Province and city of the license plate. */
  belongPlace?: string
  productionDate?: string
  natureOfuseName?: string
  isUsedToRentName?: string
  emissionStdName?: string
  exteriorColorName?: string
  /** CSS value of the color. */
  exteriorColorCode?: string
  chairColorName?: string
  /** CSS value of the color. */
  chairColorCode?: string
  keyCount?: number

  /** Model code in the documents of the car, such as "SVW71810". */
  brandModelNumber?: string
  busTypeName?: string
  scrapDate?: string
  isChangeStopwatchName?: string
  ownersTypeName?: string
  isHaveToolsName?: string
  isHaveUseIllustrateName?: string
  isMaintenanceStrategyName?: string
  isOffsetPriceName?: string
  /** Subsidy of the manufacturer for a trade-in, in 元. */
  replaceSubsidy?: number
  jqxValidityPeriod?: string
}

/** A stock car with all data of its detail screen. */
export interface CarDetail extends CarRecord {
  brandId?: Id
  brandName?: string
  seriesId?: Id
  seriesName?: string
  year?: string
  modelId?: Id
  regionId?: Id
  regionName?: string
  storeId?: Id
  /** Province of the license plate. `provinceId` is the province where the car is. */
  plateProvinceId?: Id
  provinceId?: Id
  provinceName?: string
  plateCityId?: Id
  plateCityName?: string
  cityId?: Id
  images?: CarDetailPhoto[]
  remark?: string
  /** How often customers have viewed the car. */
  browseCount?: number
  /** How many customers have marked the car as interesting. */
  attentionCount?: number
  vehicleQuotationCount?: number

  /** Further prices as formatted texts. `newCarPriceStr` is the price of a new car of the same model. */
  newCarPriceStr?: string
  retailPrice?: string
  startingPrice?: string
  reservePrice?: string
  /** The only price for which 0 doesn't mean "not set". */
  fixedPrice?: string | number
  managerLimitPrice?: string
  consultantLimitPrice?: string
  specialLoanPrice?: string
  purchasePrice?: string
  derivativeCost?: string
  totalCost?: string
  /** Price of a new car in 万. */
  newCarGuidePrice?: number
  /** The following three prices are in 元. */
  suggestedSellingPriceDollar?: FormNumber
  specialLoanPriceDollar?: FormNumber
  newCarGuidePriceDollar?: FormNumber

  /** One of the codes in `SalePricingStatus`. */
  salePricingStatus?: number
  /** 1 if the car is published in the online shop. */
  putOnStatus?: number
  /** 1 if the car is published on 汽车之家. */
  athmPublishStatus?: number
  scrapStatus?: number
  /** One of the codes in `CarCertification`. */
  authenticationStatus?: string | number
  authenticationStatusName?: string
  /** Result of the inspection: "A" is the best, "E" the worst. "W" or empty if the car has not been inspected. */
  evaluateDetectResultCode?: string
  evaluateDetectResult?: string
  /** Result of the inspection for the auction. "W" or empty if the car has not been inspected. */
  auctionDetectLeveCode?: string
  auctionDetectLeve?: string
  /** URL of the report about the inspection for the auction. */
  detectionReportUrl?: string
  /** One of the codes in `AuctionInspection`. */
  auctionDetection?: number
  detectionOrderStatus?: number | boolean

  /** URLs of the vehicle-history reports that the dealer has bought. */
  maintenanceReportUrl?: string
  accidentReportUrl?: string
  rivIzoReportUrl?: string
  /** URL of the photo of the vehicle license. */
  drivingLicenseFrontUrl?: string
  /** One of the codes in `ReportSource`. */
  sourceType?: number | null

  showFinancialPlan?: boolean | number
  /** An example of a loan for this car. `firstPayment` is in 万, `monthlyPayment` in 元. */
  financialPlan?: { financeProductId?: Id; firstPayment?: number; monthlyPayment?: number } | null
  lastVehicleOverdueRemark?: OverdueRemark | null
  /** One of the codes in `PurchaseReturnStatus`, or 0 if the car was not returned. */
  isViewPurchaseRecord?: number
  purchaseReturnReason?: string

  purchaseTypeName?: string
  purchaseDate?: string
  /** Id of the customer who has sold the car to the dealer. */
  customerId?: Id
  /** One of the codes in `TransferStatus`. */
  purchaseTransferStatus?: number
  purchaseTransferId?: Id
  /** One of the codes in `TransferStatus`. */
  saleTransferStatus?: number
  saleTransferId?: Id
  /** 0 if the car has not been reconditioned yet. */
  reconditioningStatus?: number
  reconditioningStatusName?: string
  checkConfigs?: ChosenConfigs[]

  njValidityPeriod?: string
  syxValidityPeriod?: string
  purchaseTaxName?: string
  certificateStatusName?: string
  /** The names of all changes in the registration certificate. */
  certificateRecordName?: string
  violationDeduction?: number
  /** Fine in 元. */
  violationFine?: number
}

/** A photo on the detail screen of a car. `code` and `name` are those of its slot in the form. */
export interface CarDetailPhoto {
  code: string
  name?: string
  imgUrl: string
  /** URL of a copy on which the license plate is covered. */
  coveredImgUrl?: string
  /** URL of a copy with a blurred background. */
  blurredBackgroundUrl?: string
  /** Whether the photo shows the car. Otherwise it shows a document. */
  isVehicleImg?: boolean
}

export interface ChosenConfigs {
  code: 'standard' | 'optional'
  key: string
  itemList: { modelConfigItemName: string }[]
}

// Photos, videos and the form of a car

/** A photo of a car or document. `code` and `typeCode` name the slot of the form to which it belongs. */
export interface CarPhoto {
  id?: Id
  code: string
  typeCode: string
  url: string
  /** URL of the photo before the user has edited it. */
  originalUrl?: string
  /** URL of a copy on which the license plate is covered. */
  coveredImgUrl?: string
  /** URL of a copy with a blurred background. */
  blurredBackgroundUrl?: string
}

export interface CarVideo {
  id: Id
  videoId: string
  coverUrl: string
  videoUrl?: string
  vehicleId?: Id
}

/**
 * The fields for a trade-in (置换), which the forms of cars and purchase orders share. The seller takes another car in
 * return. The `replace…` fields describe that car.
 */
export interface TradeInForm {
  purchaseTypeSecond?: Id
  isOffsetPrice?: number
  replaceBrandId?: Id
  replaceBrandName?: string
  replaceSeriesId?: Id
  replaceSeriesName?: string
  replaceYear?: string
  replaceModelId?: Id
  replaceModelName?: string
  replaceSubsidy?: FormNumber
}

/**
 * The form of a car. It is saved completely, including fields that this type doesn't declare.
 * Amounts are in 元, the mileage is in km.
 */
export interface CarForm extends Partial<BrandModelChoice>, TradeInForm {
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
  /** The form doesn't show the next three fields, but saves them. */
  exteriorColorCode?: string
  sourceCode?: Id
  valuationTime?: string
  emissionStd?: Id
  purchaseDate?: string
  storeId: Id
  storeName?: string
  purchasePrice?: FormNumber
  /** 0 if the user can't change the purchase price. */
  isEditPurchasePrice?: number
  purchaseType?: Id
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
  /** Copy of `customerInfo.phone`. The server reads the phone number from `customerInfo`. */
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

// Same-model cars, and customers who have viewed a car

/** Whether a search for same-model cars returns cars that are for sale or cars that were sold. */
export const SameModelKind = { onSale: 1, sold: 2 } as const

export interface SameModelQuery extends ScopeQuery, PageQuery {
  vehicleId?: Id
  /** VIN of the car of a ticket, which has no `vehicleId`. */
  vin?: string
  brandName?: string
  seriesName?: string
  provinceId?: Id
  cityId?: Id
  /** 2: cars of the whole institution, 3: cars of the store. */
  firstQueryType: number
  /** One of the codes in `SameModelKind`. */
  secondQueryType: number
}

/** A car of the same model as another one. The user compares their prices. */
export interface SameModelCar {
  name?: string
  firstImage?: string
  cityName?: string
  registrationDate?: string
  /** Mileage in km. For a car of another dealer it is in 万公里. */
  drivenDistance?: number
  exteriorColorName?: string
  regionName?: string
  storeName?: string
  /** Grade of the inspection, from "A" to "E". Other codes mean that there is no grade. */
  detectColorCode?: string
  detectResult?: string
  enterStockDate?: string
  suggestedSellingTypeName?: string
  suggestedSellingPrice?: number
  /** The next three fields describe the sale of a sold car. `finallySellingType` is 16 for retail, 17 for wholesale. */
  sellingDate?: string
  sellingPrice?: number
  finallySellingType?: number
}

export interface SameModelCars {
  pageList?: SameModelCar[]
  inStockCount: number
  soldCount: number
}

/** A customer who has viewed the shared car. */
export interface CarOpportunity {
  userId: Id
  avatar?: string
  name?: string
  mobile?: string
  gradeCode?: string
  /** How often the customer has viewed this car, and cars of the same model. */
  browseThisTypeTimes?: number
  browseSameTypeTimes?: number
  lastBrowseTime?: string
  /** Where the customer has seen the car. */
  sourceName?: string
  /** Whether the customer has marked the car as interesting. */
  isFollow?: boolean | number
  /** 1 if the customer was converted to a sales lead. */
  isConvertClue?: number
  perms?: string[]
}

export interface CarOpportunityQuery extends RecordTabQuery<'vehicleId'>, PeriodQuery {
  level: 'A' | 'B' | 'C' | 'D' | null
  order?: string
  orderBy?: string
}

// Prices of a car, in 元

interface Prices {
  /** One of the codes in `SellingType`. */
  suggestedSellingType?: number | null
  suggestedSellingPrice?: FormNumber
  startingPrice?: FormNumber
  reservePrice?: FormNumber
  managerLimitPrice?: FormNumber
  consultantLimitPrice?: FormNumber
  specialLoanPrice?: FormNumber
  remark?: string
}

/**
 * The form in which the user sets the prices of a car. It is saved completely, including fields that this type doesn't
 * declare.
 */
export interface SalePricing extends Prices, Area {
  vehicleId: Id
  storageAge?: number
  purchasePrice?: number
  perms?: string[]
  /** The priced car, and statistics about cars of the same model. */
  sameCarStatInfo?: GuidePriceCar & SameModelStatistics
}

/** The data of a car on which its guide price depends. */
export interface GuidePriceCar extends Partial<BrandModelChoice> {
  registrationDate?: string
  /** Province of the license plate. Some records have its name in `provinceName`. */
  plateProvinceId?: Id
  plateProvinceName?: string
  provinceName?: string
  plateCityId?: Id
  plateCityName?: string
  /** Mileage in km. */
  drivenDistance?: number
}

/** The number and prices of same-model cars. */
export interface SameModelStatistics {
  onSaleNum: number
  soldNum: number
  priceRange: string
}

export interface SalePricingRecord extends Prices {
  /** 0: in approval, 1: the price is valid, -1: rejected. */
  status: number
  approvalId?: Id
  suggestedSellingTypeName?: string
  applyUser?: string
  applyTime?: string
  operator?: string
  operateTime?: string
}

// Costs and reconditioning. Amounts are in 元.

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
  /** 1 means that the cost belongs to a car. */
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
  /** Sum of all costs in 万. */
  totalCost: number
  firstItemList: { title: string; price: number; secondItemList: { title: string; price: number }[] }[]
}

/**
 * The gross profit of a car. The server sends formatted amounts, and "*" for amounts that the user isn't allowed to
 * see.
 */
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

export interface ReconditioningItem {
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

// Inspections by an external company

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
  /** 1: in progress, 3: rejected. */
  status: number
  statusName: string
  /** Rows with label and value. A row with a `url` opens a report. */
  items: { label: string; value: string; url?: string }[]
}

/**
 * The form that requests an inspection based on photos. It is sent completely, including fields that this type doesn't
 * declare.
 * The mileage is in km.
 */
export interface RemoteInspectionForm {
  id: Id
  vin?: string
  brandName?: string
  seriesName?: string
  year?: Id
  modelName?: string
  /** Brand, series, year and model in one string. */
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

// Requests to the video server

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

// Certifications, tags and the online shop

export interface CarTag {
  id?: Id
  name: string
  /** Copy of `name`. */
  labelKey?: string
  /**
   * "JGRZ": tag of a certification. "SPB": tag that the store has created for the online shop. "XCB": default tag of
   * the shop.
   */
  type: string
  isSelected: 0 | 1
}

export interface CarCertificationForm {
  /** One of the codes in `CarCertification`. */
  authenticationStatus: string | number
  images: StoredFile[] | null
  labelList: CarTag[] | null
}

/** A car in the online shop. */
export interface ShopListing {
  /** `name` is the name of the slot, such as "左前45度". */
  carImgList: (CarPhoto & { name?: string })[]
  afterSalesImg: Partial<CarPhoto> | null
  video: CarVideo | null
  labelList: CarTag[]
  vehicleDescribe?: string
  /** Ids of the inspected areas, joined by commas. "1,2,3,4,5,6,7" means that the inspection is complete. */
  assessDetectionStatus?: string
}

// Registration to a new owner, returned cars, and case closing

export const TransferType = { purchase: 1, sale: 2 } as const

export interface Transfer {
  id?: Id
  vehicleId: Id
  /** One of the codes in `TransferType`. */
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

/** The transfers of a car after its purchase and its sale. Null if a transfer has not been recorded yet. */
export interface Transfers {
  purchaseDetails: Transfer | null
  saleDetails: Transfer | null
  perms?: string[]
}

/** A bought car that the dealer returns to its seller. Prices are in 元. */
export interface PurchaseReturn extends CarReturn {
  purchasePrice?: number
  purchaseDate?: string
  purchaseTypeName?: string
  /** The staff member who has bought the car. */
  followUser?: string
  purchaseReturnStatusName?: string
}

export interface PurchaseReturnForm {
  vehicleId: Id
  applyer: string
  vehicleProblemID: Id
  vehicleProblems: string
  reason: string
  remark: string
  /** Who has broken the contract. 1: the buyer, 2: the seller. */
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

// Sharing cars with customers, and quotations

/**
 * What the user shares with a customer. Vehicle-history reports have different codes for stock cars and for tickets.
 */
export const SharedSubject = {
  car: 1,
  businessCard: 2,
  store: 3,
  quotation: 6,
  carMaintenanceReport: 7,
  carAccidentReport: 8,
  ticketMaintenanceReport: 9,
  ticketAccidentReport: 10,
  sharingRanking: 11,
  inspectionReport: 13,
  ticketClaimReport: 14,
  carClaimReport: 15,
} as const

export interface ShareQuery extends ScopeQuery, PeriodQuery {
  businessId?: Id
  /** One of the codes in `SharedSubject`. */
  businessType: Id
}

/** How several cars are shared: as links, images or mini program, or as the poster of a topic. */
export const CarsShareType = { cars: 1, topic: 2 } as const
export type CarsShareType = CodeOf<typeof CarsShareType>

/** The data of a share. Posters can show all of its fields, including those that this type doesn't declare. */
export interface ShareInfo {
  shareId: Id
  /** Name of the staff member who shares. The next three fields are their phone number and their store. */
  nickname?: string
  sharerPhone?: string
  storeName?: string
  storeAddress?: string
  /** Image on the card that is sent in WeChat. */
  coverImage?: string
  /** URL of an image with the QR code. */
  arcodeUrl?: string
  h5ShareInfo?: { url: string; title: string | null; content: string | null; imageUrl: string }
  /** Id of the mini program that a tap on the card opens. */
  originalId: string
  pagePath: string
  /** 0: published version, 1: test version, 2: preview version. */
  miniProgramType: number
  templateList?: ShareTemplate[]
}

/** The kind of image that is created from a template. */
export const ShareTemplateType = { photoGrid: 1, topic: 2, creativePoster: 3, collage: 4 } as const

export interface ShareTemplate {
  id: Id
  /** One of the codes in `ShareTemplateType`. */
  type: number
  name: string
  url?: string
  /** The elements of the poster as JSON. */
  locationJson?: string
  /** Number of photos on a collage. */
  pictureCount?: number
  /** CSS properties for the list of cars on the poster of a topic. */
  colourCode?: string
}

/**
 * A car that the user shares. The server sends prices in 万 and the mileage in km as numbers. `filterCarInfo` converts
 * them to texts with units, such as "12.5万", and adds `brandSeriesYear`.
 */
export interface SharedCar {
  id?: Id
  name?: string
  brandName?: string | null
  seriesName?: string | null
  year?: string | number | null
  /** Brand, series and year in one string. */
  brandSeriesYear?: string
  firstImage?: string
  /** Objects instead of URLs if the user shares the car from its detail screen. */
  images?: string[] | { imgUrl: string; coveredImgUrl?: string }[]
  plate?: string
  registrationDate?: string | null
  drivenDistance?: FormNumber | null
  suggestedSellingPrice?: FormNumber | null
  newCarGuidePrice?: FormNumber | null
}

/** A shared car as the server returns it, with the URLs of all its photos. */
export interface SharedCarResponse extends SharedCar {
  images?: string[]
}

export interface BusinessCardCarQuery extends PageQuery, IdFields<'userId'> {
  isAdvisor?: number
  storeId?: Id
}

export interface ShareReport {
  shareId: Id
  /**
   * How the user has shared: "wx" (WeChat), "wxpyq" (WeChat Moments), "qywx" (WeCom), "bc" (saved), "fz" (copied),
   * "dy" (Douyin) or "ks" (Kuaishou).
   */
  path: string
  templateId: Id
  templateType: Id
}

/** What a QR code opens. */
export const QrCodeTarget = { car: 1, severalCars: 4, topic: 5, carList: 6 } as const

export interface QrCodeQuery {
  busId: Id
  /** One of the codes in `QrCodeTarget`. */
  busType: number
  qrCodeType: 'wx' | 'dy'
}

/** A quotation in a list. Amounts are in 元. */
export interface QuotationRow {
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

/**
 * An insurance in a quotation. Its name is in `name` when the app saves it, and in `typeName` when the server returns
 * it.
 */
export interface QuotationInsurance {
  name?: string
  typeName?: string
  type: Id
  groupCode?: string
  /** What the user must enter for this insurance. "number": an amount in 万, "other": a text. */
  model?: 'number' | 'other'
  typeVal?: string
}

/** The price of a car for a customer, with loan, insurance and services. Amounts are in 元. */
export interface Quotation {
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
  /** Length of the loan in months. */
  loanTerm?: FormNumber
  firstPaymentAmount?: FormNumber
  /** Monthly interest rate in percent. */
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
  /** Name of the customer's own car, which the dealer takes as a part of the payment. */
  replacementVehicleName?: string
  usedCarValuation?: FormNumber
  totalPayment?: FormNumber
  mortgageDownPayment?: FormNumber
  creator?: string
  storeName?: string
}

// External listing platforms

export interface ThirdSyncDetail extends CarRecord {
  images?: string[]
  /** The latest upload of this car to the listing platform, and its result. */
  qczjPublishInfo?: {
    /** The uploaded values. The keys are those of `qczjPublishParam` in `ThirdSyncForm`. */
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

/** A listing platform on which the car is published, with the accounts that the user has selected. */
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

// Loans for buyers of a car

/**
 * The loan that the dealer offers for a car. The form saves the complete record, including fields that this type doesn't
 * declare.
 */
export interface CarFinancePlan {
  vehicleId: Id
  financeProductId: Id
  financeProductName: string
  /** Price of the car in 万. The first payment and the loan amount are in 万, too. */
  sellingPrice: FormNumber
  /** First payment in percent of the price. */
  firstPaymentRatio: FormNumber
  firstPayment: FormNumber
  loanAmount: FormNumber
  /** Length of the loan in months. */
  mortgagePeriods: FormNumber
  /** Monthly payment in 元. */
  monthlyPayment: FormNumber
  periodList: FinancePeriod[]
}

/** The loan for a car, as the server has calculated it. Prices are in 万. */
export interface FinancePreview {
  /** Name of the car. */
  name?: string
  firstImage?: string
  plateCityName?: string
  registrationDate?: string
  /** Mileage in 万公里. */
  drivenDistance?: number
  /** Price of a new car of the same model, with its unit. */
  newCarPriceStr?: string
  sellingPrice?: number
  firstPayment?: number
  loanAmount?: number
  /** `monthlyPayment` contains its unit. */
  periodList: { periodName: string; monthlyPayment: string }[]
}

export interface FinancePreviewQuery {
  vehicleId: Id
  financeProductId: Id
  /** First payment in percent of the price. */
  firstPaymentRatio: FormNumber
  mortgagePeriods: FormNumber
  /** Price of the car in 万. */
  sellingPrice: FormNumber
}

// Editing of car photos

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
