import type { BrandModelChoice } from './brandModel'
import type { ConfigItem } from './carDetectionManage'
import type { CarPhoto, ChosenConfigs } from './carManage'
import type { FormNumber, CodeOf, FollowedUpRecord, FollowUpForm, Id, ExtensibleRecord } from './common'
import type { CustomerInfo } from './customerManage'

/** The status of a ticket. The server may send the codes as strings. */
export const TicketStatus = { open: 1, inReview: 2, deal: 3, defeated: 4, closed: 5 } as const
export type TicketStatus = CodeOf<typeof TicketStatus>

export const ValuationStatus = { valued: 1 } as const
export const QuotationStatus = { quoted: 1 } as const

export interface TicketRow extends ExtensibleRecord {
  id: Id
  status: TicketStatus | number
  carImageUrl?: string
  isConsignment?: boolean | number
  /** One of the codes in `ValuationStatus`. If the car has been valued, `valuationPrice` is in 万. */
  valuationStatus?: number
  valuationPrice?: number
  quotationStatus?: boolean | number
  overdueDays?: number | null
}

/** A car that the dealer may buy, with its customer, its valuation and its quotation. */
export interface Ticket extends FollowedUpRecord {
  status: TicketStatus | number
  customerId?: Id
  purchaseLeadId?: Id
  vehicleId?: Id
  isConsignment?: number
  /** 1 if the data of the car is complete. */
  infoCompletionStatus?: number
  /** Ids of the inspected areas, joined by commas. "1,2,3,4,5,6,7" means that the inspection is complete. */
  assessDetectionStatus?: string
  showValuatedTip?: boolean
  /** One of the codes in `ValuationStatus`. If the car has been valued, `valuationPrice` is in 元. */
  valuationStatus?: number
  valuationPrice?: number
  /** One of the codes in `QuotationStatus`. If the customer got a quotation, `quotationPrice` is in 万. */
  quotationStatus?: number
  quotationPrice?: number
  customerName?: string
  customerPhone?: string
  wxNumber?: string
  avatarUrl?: string
  ticketSn?: string
  firstImage?: string
  drivingLicenseFrontUrl?: string
  carName?: string
  vin?: string
  /** The license plate, or "未上牌" if the car has none. */
  plate?: string
  registrationDate?: string
  drivenDistance?: number
  brandId?: Id
  brandName?: string
  seriesId?: Id
  seriesName?: string
  modelId?: Id
  modelName?: string
  /** Area in which same-model cars are searched. */
  provinceId?: Id
  cityId?: Id
  plateProvinceId?: Id
  provinceName?: string
  plateCityId?: Id
  plateCityName?: string
  /** The CSS color of the car body. */
  exteriorColorCode?: string
  carImageList?: string[]
  checkConfigs?: ChosenConfigs[]
  certificateChangeRecordList?: string[]
}

/** The form of a ticket. It is saved completely, including the fields that the form doesn't show. */
export interface TicketForm extends ExtensibleRecord, Partial<BrandModelChoice> {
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
  registrationDate?: string
  productionDate?: string
  drivenDistance?: FormNumber
  natureOfuse?: Id
  /** 0: no, 1: yes, null: the user has not chosen yet. */
  isEverRented?: number | null
  exteriorColorId?: Id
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
  replacementSubsidy?: FormNumber
  /** Price in 元 at which the car was valued. */
  valuationPrice: FormNumber
}

/** The price in 万 that another dealer would pay for the car. */
export interface Inquiry {
  bidder: string
  avatarUrl?: string
  bidPrice: number
  phoneNumber: string
  quotationTime: string
  createUser: string
  createTime: string
}

export interface Valuation {
  remark: string
  createUser: string
  createTime: string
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
export interface TicketQuotation {
  quotationPrice: number
  validityPeriod: string
  highlightConfigList?: string[]
  remark: string
  createUser: string
  createTime: string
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
