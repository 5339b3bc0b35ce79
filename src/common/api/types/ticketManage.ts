import type { BrandModelChoice } from './brandModel'
import type { ConfigItem } from './carDetectionManage'
import type { CarPhoto, ChosenConfigs } from './carManage'
import type { FormNumber, CodeOf, FollowedUpRecord, FollowUpForm, Id, ExtensibleRecord } from './common'
import type { CustomerInfo } from './customerManage'

/** The server may send these codes as texts. */
export const TicketStatus = { open: 1, inReview: 2, deal: 3, defeated: 4, closed: 5 } as const
export type TicketStatus = CodeOf<typeof TicketStatus>

export const ValuationStatus = { valued: 1 } as const
export const QuotationStatus = { quoted: 1 } as const

export interface TicketRow extends ExtensibleRecord {
  id: Id
  status: TicketStatus | number
  carImageUrl?: string
  isConsignment?: boolean | number
  /** 1 valued, at `valuationPrice` 万. */
  valuationStatus?: number
  valuationPrice?: number
  quotationStatus?: boolean | number
  overdueDays?: number | null
}

/** A valuation work order. */
export interface Ticket extends FollowedUpRecord {
  status: TicketStatus | number
  customerId?: Id
  purchaseLeadId?: Id
  vehicleId?: Id
  isConsignment?: number
  /** 1 once the data of the car is complete. */
  infoCompletionStatus?: number
  /** "1,2,3,4,5,6,7" once all areas are inspected. */
  assessDetectionStatus?: string
  showValuatedTip?: boolean
  /** 1 valued, at `valuationPrice` 元. */
  valuationStatus?: number
  valuationPrice?: number
  /** 1 quoted, at `quotationPrice` 万. */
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
  /** "未上牌" for a car without one. */
  plate?: string
  registrationDate?: string
  drivenDistance?: number
  brandId?: Id
  brandName?: string
  seriesId?: Id
  seriesName?: string
  modelId?: Id
  modelName?: string
  /** Where cars of the same model are compared. */
  provinceId?: Id
  cityId?: Id
  plateProvinceId?: Id
  provinceName?: string
  plateCityId?: Id
  plateCityName?: string
  /** A colour value, for a swatch. */
  exteriorColorCode?: string
  carImageList?: string[]
  checkConfigs?: ChosenConfigs[]
  certificateChangeRecordList?: string[]
}

/** The form of a work order; saved whole, with the fields that no control shows. */
export interface TicketForm extends ExtensibleRecord, Partial<BrandModelChoice> {
  id?: Id
  vin: string
  /** The whole name of the model that the VIN stands for. */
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
  /** 0 or 1; null was not answered. */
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
  /** What the customer asks, in 元. */
  mentalPrice?: FormNumber
  provider?: string
  /** Where the lead came from. */
  sourceStoreId?: Id
  sourceStoreName?: string
  sourceCode?: Id
  storeId?: Id
  storeName?: string
  followerId?: Id
  followerName?: string
  valuationTime?: string
  remark?: string
  /** Lies in `customerInfo` too, where the service reads it. */
  customerPhone?: string
  carImgList: CarPhoto[]
  licenseImgList: CarPhoto[]
  otherImgList: CarPhoto[]
  imageDeleteIds: Id[]
  customerInfo: CustomerInfo
}

/** Whatever the outcome, all of it is sent. */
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
  /** Prices are in 元. */
  purchasePrice: FormNumber
  purchaseDate: string
  purchaseTypeSecond: Id
  purchaseType: Id
  isOffsetPayment: number | null
  replacementSubsidy?: FormNumber
  /** What the car was valued at. */
  valuationPrice: FormNumber
}

/** A dealer's offer, in 万. */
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

export interface ValuationForm {
  ticketId: Id
  /** 1 a valuation, 2 a purchase price. */
  type: Id
  /** In 元. */
  valuationPrice: FormNumber
  remark: string
}

/** An offer to the owner, in 万. */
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
  /** In 元. */
  quotationPrice: FormNumber
  validityPeriod: string
  highlightConfigs: string[]
  remark: string
}

export interface ConsignmentForm {
  id: Id
  /** In 元. */
  consignmentPrice: FormNumber
  beginDate: string
  remark: string
}
