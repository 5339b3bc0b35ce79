import type { BrandModelChoice } from './brandModel'
import type { CarOfInterest } from './carManage'
import type {
  FormNumber,
  CodeOf,
  FollowedUpRecord,
  FollowedUpRecordRow,
  FollowUpForm,
  Id,
  PageQuery,
  ScopeQuery,
} from './common'
import type { CustomerInfo } from './customerManage'

export const LeadStatus = { open: 1, inReview: 2, deal: 3, defeated: 4, closed: 5 } as const
export type LeadStatus = CodeOf<typeof LeadStatus>

/** A lead in a list. */
export interface LeadRow extends FollowedUpRecordRow {
  status: LeadStatus | number
  avatarUrl?: string
  customerName?: string
  customerPhoneNumber?: string
  isImportant?: boolean | number
  /** Name of the customer's intention level. */
  intentionLevel?: string
  sourceName?: string
  carTypeName?: string
  /** Brand and series of the offered or wanted car. */
  brandModel?: string
  /** Price that the customer expects for their car. Only in purchase leads. */
  expectedPrice?: string
  /** Only in sales leads. */
  budget?: string
  /** Only in sales leads. */
  expectedBuyTime?: string
}

/** The car that the customer of a purchase lead wants to sell. */
export interface OfferedCar {
  carTypeName?: string
  brandModel?: string
  /** Mileage in km. */
  mileage?: number | null
  plateNumber?: string
  licensingDate?: string
  /** The color as a CSS value. Its name is in `carBodyName`. */
  carBodyColor?: string
  carBodyName?: string
  /** Price that the customer expects, in 万. */
  expectedPrice?: number | null
  remark?: string
}

/** The car that the customer of a sales lead wants to buy. */
export interface WantedCar {
  budget?: string
  paymentMethodName?: string
  carTypeName?: string
  customerIntention?: string
  attentionCarList?: CarOfInterest[] | null
  expectedBuyTime?: string
  intentionDescription?: string
  focusPointList?: string[] | null
  licensingDate?: string
  carBodyColorList?: { color?: string; name: string }[] | null
  mileageList?: string[] | null
  gearboxList?: string[] | null
  emissionStandardList?: string[] | null
}

/** The data that purchase leads and sales leads have in common. */
export interface Lead extends FollowedUpRecord {
  customerInfo?: CustomerInfo | null
  sourceName?: string
  /** Name of the person who has provided the lead. */
  provider?: string
}

/** A customer who wants to sell a car to the dealer. */
export interface PurchaseLead extends Lead, OfferedCar {
  purchaseLeadSn?: string
  /** Commission in 元 for the person who has provided the lead. */
  commission?: number | null
}

/** A customer who wants to buy a car from the dealer. */
export interface SaleLead extends Lead, WantedCar {
  saleLeadSn?: string
  customerId?: Id
}

/**
 * The fields that the forms of purchase leads and sales leads have in common. Without an `id` the form creates a lead,
 * otherwise it replaces the existing one. It is saved completely, including fields that this type doesn't declare.
 */
export interface LeadForm extends Partial<BrandModelChoice> {
  id?: Id
  source?: Id
  provider?: string
  regionId?: Id
  regionName?: string
  storeId?: Id
  storeName?: string
  followerId?: Id
  /** Name of the follower. Only in purchase leads; sales leads have `followerName` instead. */
  follower?: string
  followerName?: string
  /** Id of the customer in an existing lead. */
  customerId?: Id
  customerInfo: CustomerInfo
  intentionLevel?: Id
  /** Type of the offered or wanted car. */
  carType?: Id
  licensingDate?: string
}

/** The form of a purchase lead, with the car that the customer wants to sell. */
export interface PurchaseLeadForm extends LeadForm {
  /** Commission in 元 for the person who has provided the lead. */
  commission?: FormNumber
  /** Mileage in km. */
  mileage?: FormNumber
  plateNumber?: string
  carBodyType?: Id
  carBodyColor?: Id
  /** Price in 元 that the customer expects. */
  expectedPrice?: FormNumber
  remark?: string
}

/** The form of a sales lead. In the lists of colors, mileages and so on, the code "999" means "any". */
export interface SaleLeadForm extends LeadForm {
  /** Lowest budget of the customer in 元. */
  budgetBegin?: FormNumber
  budgetEnd?: FormNumber
  paymentMethod?: Id
  customerIntention?: string
  expectedBuyTime?: string
  intentionDescription?: string
  /** What the customer cares about. The code "0" means "other", which `focusPointOther` describes. */
  focusPointList?: Id[]
  focusPointOther?: string
  carBodyColorList?: Id[]
  mileageList?: Id[]
  gearboxList?: Id[]
  emissionStandardList?: Id[]
  attentionCarList: CarOfInterest[]
  attentionCarIdList: Id[]
  /** The form doesn't show these two lists, but sends them back. */
  carBodyTypeList?: Id[]
  brandSeriesList?: object[]
}

/** What the staff member has agreed with the customer of a lead, and when they contact the customer again. */
export interface LeadFollowUpForm extends FollowUpForm {
  followupType?: Id
  /** 1 if the customer has visited the store, otherwise 0. */
  isToShop?: number
  intentionLevel?: Id
  actualFollowupTime?: string
  nextFollowupTime?: string
  regionId?: Id
  regionName?: string
  storeId?: Id
  storeName?: string
}

/**
 * The form of a follow-up of a purchase lead. If it ends with a deal, an appraiser gets a ticket for the car. The form
 * has no rows for `id`, `followerId` and the car model: they are sent empty.
 */
export interface PurchaseLeadFollowUpForm extends LeadFollowUpForm, Partial<BrandModelChoice> {
  purchaseLeadId: Id
  id?: Id
  followerId?: Id
  /** 1 if the appraiser gets the ticket, otherwise 0. */
  isDistribute?: number
  appraiserId?: Id
  appraiserName?: string
}

/** The form of a follow-up of a sales lead. If it ends with a deal, it also contains the sold car and its price. */
export interface SaleLeadFollowUpForm extends LeadFollowUpForm {
  saleLeadId: Id
  attentionCarList: CarOfInterest[]
  attentionCarIdList: Id[]
  dealCarId?: Id
  /** Price in 元. */
  salePrice?: FormNumber
  saleDate?: string
}

/** The filter of the screen where the user selects stock cars. Empty fields don't restrict the result. */
export interface StockCarFilter extends ScopeQuery, Partial<BrandModelChoice> {
  regionName?: string
  storeName?: string
  /** Lowest age of the car in years. */
  carAgeStart?: string
  carAgeEnd?: string
  carTypeId?: Id
  /** Lowest mileage in km. */
  drivenDistanceStart?: string
  drivenDistanceEnd?: string
  emissionStd?: Id
  exteriorColorId?: Id
  /** Lowest price in 万. */
  suggestedSellingPriceStart?: string
  suggestedSellingPriceEnd?: string
}

/** What the user selects stock cars for. Screens pass the code as a string. */
export const StockCarPurpose = { carsOfInterest: 1, dealCar: 2 } as const

/** The `orderName` that sorts stock cars in the default order. */
export const defaultStockCarOrder = 1

export interface StockCarQuery extends StockCarFilter, PageQuery {
  keywords?: string
  queryType?: number
  /** One of the codes in `StockCarPurpose`. */
  type: Id
  /** `defaultStockCarOrder`, 2: by price, 3: by age, 4: by mileage. The direction is in `orderBy`. */
  orderName?: number
  orderBy?: 'asc' | 'desc'
}
