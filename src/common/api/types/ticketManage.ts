import type { BrandModelChoice } from './brandModel'
import type { ConfigItem } from './carDetectionManage'
import type { CarPhoto, ChosenConfigs } from './carManage'
import type {
  AreaWithCodes,
  CodeOf,
  CreationInfo,
  FollowedUpRecord,
  FollowedUpRecordRow,
  FollowUpForm,
  FormNumber,
  Id,
} from './common'
import type { CustomerInfo } from './customerManage'

/** The status of a ticket. The server may send the codes as strings. */
export const TicketStatus = { open: 1, inReview: 2, deal: 3, defeated: 4, closed: 5 } as const
export type TicketStatus = CodeOf<typeof TicketStatus>

export const ValuationStatus = { valued: 1 } as const
export const QuotationStatus = { quoted: 1 } as const

/** A ticket in a list. */
export interface TicketRow extends FollowedUpRecordRow {
  ticketSn?: string
  status: TicketStatus | number
  /** Intention level of the customer, such as "A". */
  ticketLevel?: string
  carName?: string
  carImageUrl?: string
  plateNumber?: string
  registrationDate?: string
  /** Mileage in km. */
  drivenDistance?: number
  isConsignment?: boolean | number
  /** Price in 元 that the customer expects. */
  mentalPrice?: number
  /** One of the codes in `ValuationStatus`. If the car has been valued, `valuationPrice` is in 万. */
  valuationStatus?: number
  valuationStatusName?: string
  valuationPrice?: number
  quotationStatus?: boolean | number
}

/** A car that the dealer may buy, with its customer, its valuation and its quotation. */
export interface Ticket extends FollowedUpRecord {
  ticketSn?: string
  status: TicketStatus | number
  isConsignment?: number
  purchaseLeadId?: Id
  /** Name of the person who has provided the lead. */
  provider?: string

  customerId?: Id
  customerName?: string
  customerPhone?: string
  wxNumber?: string
  avatarUrl?: string

  /** One of the codes in `ValuationStatus`. If the car has been valued, `valuationPrice` is in 元. */
  valuationStatus?: number
  valuationStatusName?: string
  valuationPrice?: number
  /** Whether the car was valued before. */
  showValuatedTip?: boolean
  /** The reference price (参考估价), which is shown without a unit. */
  referenceValuationPrice?: number
  /** One of the codes in `QuotationStatus`. If the customer got a quotation, `quotationPrice` is in 万. */
  quotationStatus?: number
  quotationPrice?: number
  quotationTime?: string

  /** 1 if the data of the car is complete. */
  infoCompletionStatus?: number
  /** Id of the stock car, if the dealer already has the car. */
  vehicleId?: Id
  carName?: string
  brandId?: Id
  brandName?: string
  seriesId?: Id
  seriesName?: string
  modelId?: Id
  modelName?: string
  firstImage?: string
  carImageList?: string[]
  /** Price of a new car of this model, such as "25.98万". */
  newCarPriceStr?: string
  vin?: string
  registrationDate?: string
  productionDate?: string
  /** Mileage in km. */
  drivenDistance?: number
  /** The CSS color of the car body. */
  exteriorColorCode?: string
  exteriorColorName?: string
  emissionStdName?: string
  natureOfuseName?: string
  isEverRentedName?: string
  /** One of the codes in `PurchaseType`. */
  purchaseType?: string
  checkConfigs?: ChosenConfigs[]

  /** The license plate, or "未上牌" if the car has none. The next five fields are its province and city. */
  plate?: string
  plateAddress?: string
  plateProvinceId?: Id
  provinceName?: string
  plateCityId?: Id
  plateCityName?: string
  /** Area in which same-model cars are searched. */
  provinceId?: Id
  cityId?: Id

  drivingLicenseFrontUrl?: string
  njValidityPeriod?: string
  jqxValidityPeriod?: string
  syxValidityPeriod?: string
  purchaseTaxStatusName?: string
  certificateStatusName?: string
  certificateChangeRecordList?: string[]

  /** Ids of the inspected areas, joined by commas. "1,2,3,4,5,6,7" means that the inspection is complete. */
  assessDetectionStatus?: string
  /** URLs of the vehicle-history reports that the dealer has bought. */
  maintenanceReportUrl?: string
  accidentReportUrl?: string
  rivIzoReportUrl?: string
}

/** The form of a ticket. It is saved completely, including fields that this type doesn't declare. */
export interface TicketForm extends Partial<BrandModelChoice> {
  id?: Id
  vin: string
  /** Full name of the car model to which the VIN belongs. */
  carName?: string
  configs?: { configItemList?: ConfigItem[] }
  modelConfigIsEntering?: boolean | number
  plate: string
  plateProvinceId?: Id
  plateProvinceName?: string
  plateCityId?: Id
  plateCityName?: string
  /** Copy of the province and city of the license plate. */
  cityInfo?: AreaWithCodes
  registrationDate?: string
  productionDate?: string
  /** Mileage in km. */
  drivenDistance?: FormNumber
  natureOfuse?: Id
  /** 0: no, 1: yes, null: the user has not chosen yet. */
  isEverRented?: number | null
  exteriorColorId?: Id
  exteriorColorCode?: string
  emissionStd?: Id
  njValidityPeriod?: string
  jqxValidityPeriod?: string
  syxValidityPeriod?: string
  purchaseTaxStatus?: Id
  certificateStatus?: Id
  certificateChangeRecordList?: Id[] | null
  transfersCount?: FormNumber
  /** Price in 元 that the customer wants to get. */
  mentalPrice?: FormNumber
  provider?: string
  /** Store and source of the lead from which the ticket was created. */
  sourceStoreId?: Id
  sourceStoreName?: string
  sourceCode?: Id
  storeId?: Id
  storeName?: string
  followerId?: Id
  followerName?: string
  valuationTime?: string
  remark?: string
  /** Copy of `customerInfo.phone`. The server reads the phone number from `customerInfo`. */
  customerPhone?: string
  /** Copy of the area in `customerInfo`. */
  customerCityInfo?: AreaWithCodes
  carImgList: CarPhoto[]
  licenseImgList: CarPhoto[]
  otherImgList: CarPhoto[]
  imageDeleteIds: Id[]
  customerInfo: CustomerInfo
}

/** The form of a follow-up of a ticket. The app sends all fields, including those that the form doesn't show. */
export interface TicketFollowUpForm extends FollowUpForm, Partial<BrandModelChoice> {
  ticketId: Id
  followupType: Id
  isToShop: number
  intentionLevel: Id
  followupTime: string
  nextFollowupTime: string
  content: string
  defeatReasonCode: Id
  priceReason: Id
  otherBrand: string
  otherReason: string
  defeatDescription: string
  /** Purchase price in 元. */
  purchasePrice: FormNumber
  purchaseDate: string
  purchaseTypeSecond: Id
  purchaseType: Id
  isOffsetPayment: number | null
  /** The manufacturer's subsidy in 元. */
  replacementSubsidy?: FormNumber
  /** Price in 元 at which the car was valued. */
  valuationPrice: FormNumber
}

/** The price in 万 that another dealer would pay for the car. */
export interface Inquiry extends CreationInfo {
  bidder: string
  avatarUrl?: string
  bidPrice: number
  phoneNumber: string
  quotationTime: string
}

export interface Valuation extends CreationInfo {
  remark: string
  avatarUrl?: string
}

/** The server keeps valuation requests (通知估价) and valuations (估价) in the same list. */
export const ValuationType = { request: 1, valuation: 2 } as const

export interface ValuationForm {
  ticketId: Id
  /** One of the codes in `ValuationType`. */
  type: Id
  /** Price in 元. */
  valuationPrice: FormNumber
  remark: string
}

/** The price in 万 that the dealer has offered to the owner of the car. */
export interface TicketQuotation extends CreationInfo {
  quotationPrice: number
  validityPeriod: string
  highlightConfigList?: string[]
  remark: string
}

export interface TicketQuotationForm {
  ticketId: Id
  /** Price in 元. */
  quotationPrice: FormNumber
  validityPeriod: string
  highlightConfigs: string[]
  remark: string
}

export interface ConsignmentForm {
  id: Id
  /** Price in 元. */
  consignmentPrice: FormNumber
  beginDate: string
  remark: string
}
