import type { BrandModelChoice } from './brandModel'
import type { CarListRow } from './carManage'
import type {
  FormNumber,
  CodeOf,
  FollowedUpRecord,
  FollowUpForm,
  Id,
  ExtensibleRecord,
  PageQuery,
  ScopeQuery,
} from './common'
import type { CustomerInfo } from './customerManage'

export const LeadStatus = { open: 1, inReview: 2, deal: 3, defeated: 4, closed: 5 } as const
export type LeadStatus = CodeOf<typeof LeadStatus>

export interface LeadRow extends ExtensibleRecord {
  id: Id
  status: LeadStatus | number
  isImportant?: boolean | number
  avatarUrl?: string
  customerName?: string
  customerPhoneNumber?: string
  overdueDays?: number | null
}

/** What the customer of a purchase lead sells. */
export interface OfferedCar {
  carTypeName?: string
  brandModel?: string
  mileage?: number | null
  plateNumber?: string
  licensingDate?: string
  carBodyColor?: string
  carBodyName?: string
  /** In 万. */
  expectedPrice?: number | null
  remark?: string
}

/** What the customer of a sales lead looks for. */
export interface WantedCar {
  budget?: string
  paymentMethodName?: string
  carTypeName?: string
  customerIntention?: string
  attentionCarList?: CarListRow[] | null
  expectedBuyTime?: string
  intentionDescription?: string
  focusPointList?: string[] | null
  licensingDate?: string
  carBodyColorList?: { color?: string; name: string }[] | null
  mileageList?: string[] | null
  gearboxList?: string[] | null
  emissionStandardList?: string[] | null
}

/** A purchase lead. */
export interface PurchaseLead extends FollowedUpRecord, OfferedCar {
  purchaseLeadSn?: string
  customerInfo?: CustomerInfo | null
  sourceName?: string
  provider?: string
  /** In 元. */
  commission?: number | null
}

export interface SaleLead extends PurchaseLead, WantedCar {
  saleLeadSn?: string
  customerId?: Id
}

/** The form of a purchase lead; saved whole, and updating the lead that its `id` names. */
export interface PurchaseLeadForm extends ExtensibleRecord, Partial<BrandModelChoice> {
  id?: Id
  source?: Id
  provider?: string
  regionId?: Id
  regionName?: string
  storeId?: Id
  storeName?: string
  followerId?: Id
  /** Sales leads keep the name in the second. */
  follower?: string
  followerName?: string
  commission?: FormNumber
  customerInfo: CustomerInfo
  intentionLevel?: Id
  /** What is offered. */
  carType?: Id
  mileage?: FormNumber
  plateNumber?: string
  licensingDate?: string
  carBodyType?: Id
  carBodyColor?: Id
  expectedPrice?: FormNumber
  remark?: string
}

/** The same for a sales lead. Code "999" in a list of wishes is any. */
export interface SaleLeadForm extends PurchaseLeadForm {
  /** In 元. */
  budgetBegin?: FormNumber
  budgetEnd?: FormNumber
  paymentMethod?: Id
  customerIntention?: string
  expectedBuyTime?: string
  intentionDescription?: string
  /** Code "0" is another one, told in `focusPointOther`. */
  focusPointList?: Id[]
  focusPointOther?: string
  carBodyColorList?: Id[]
  mileageList?: Id[]
  gearboxList?: Id[]
  emissionStandardList?: Id[]
  attentionCarList: CarListRow[]
  attentionCarIdList: Id[]
}

/** What was agreed with the customer of a lead, and when to ask again. */
export interface LeadFollowUpForm extends FollowUpForm {
  followupType?: Id
  /** 1 yes, 0 no. */
  isToShop?: number
  intentionLevel?: Id
  actualFollowupTime?: string
  nextFollowupTime?: string
  regionId?: Id
  regionName?: string
  storeId?: Id
  storeName?: string
  content?: string
}

/** With status 3 the offer goes to an appraiser. */
export interface PurchaseLeadFollowUpForm extends LeadFollowUpForm {
  purchaseLeadId: Id
  isDistribute?: number
  appraiserId?: Id
  appraiserName?: string
}

/** With status 3 a car is sold. */
export interface SaleLeadFollowUpForm extends LeadFollowUpForm {
  saleLeadId: Id
  attentionCarList: CarListRow[]
  attentionCarIdList: Id[]
  dealCarId?: Id
  salePrice?: FormNumber
  saleDate?: string
}

/** The filter of the picker for stock cars; empty fields don't restrict. */
export interface StockCarFilter extends ScopeQuery, Partial<BrandModelChoice> {
  regionName?: string
  storeName?: string
  /** In years. */
  carAgeStart?: string
  carAgeEnd?: string
  carTypeId?: Id
  /** In km. */
  drivenDistanceStart?: string
  drivenDistanceEnd?: string
  emissionStd?: Id
  exteriorColorId?: Id
  /** In 万. */
  suggestedSellingPriceStart?: string
  suggestedSellingPriceEnd?: string
}

export interface StockCarQuery extends StockCarFilter, PageQuery {
  keywords?: string
  queryType?: number
  /** 1 cars that a customer is interested in, 2 the car of a deal. */
  type: Id
  /** 1 the usual order, 2 by price, 3 by age, 4 by mileage; `orderBy` is the direction. */
  orderName?: number
  orderBy?: 'asc' | 'desc'
}
