import type {
  Area,
  AreaWithCodes,
  CodeOf,
  CreationInfo,
  FormNumber,
  Id,
  PageQuery,
  PeriodQuery,
  ScopeQuery,
} from './common'
import type { ListTypeView } from './configManage'

/** The `typeCode` of a customer. The server may send it as a string. */
export const CustomerType = { person: 1, company: 2 } as const
export type CustomerType = CodeOf<typeof CustomerType>

/** The `sex` of a customer. The server may send it as a string. */
export const Sex = { male: 1, female: 2 } as const

/**
 * The data of a customer in the form of a car, lead, ticket or order. If the server knows the customer, the form also
 * contains the other fields of their record, and sends them back.
 */
export interface CustomerInfo extends AreaWithCodes {
  id?: Id
  /** Id of the buyer in the form of a sales order. The other forms have it in `id`. */
  customerId?: Id
  name?: string
  phone?: string
  wxNumber?: string
  headPortrait?: string
  /** One of the codes in `Sex`. */
  sex?: number | string
  idNumber?: string
  detailAddress?: string
  /** Age of the customer's own car in years. */
  carAge?: string | number
  vehicleUsePlace?: string
  /** Name of the person who has provided the customer. */
  provider?: string

  /** One of the codes in `CustomerType`. */
  typeCode?: string | number
  companyName?: string
  socialCreditCode?: string

  receiver?: string
  receiverBank?: string
  receiverAccounts?: string

  // Fields that the forms of cars and tickets send, but don't show
  customerName?: string
  source?: Id
  mentalPrice?: FormNumber
}

/** The record of a customer. The form saves the complete record, including fields that this type doesn't declare. */
export interface Customer extends CustomerInfo, CreationInfo {
  nickname?: string
  isImportance?: number
  typeName?: string
  gradeCode?: Id
  gradeName?: string
  tagList?: CustomerTag[]
  /** URL of a web page with an analysis of the customer. */
  portraitUrl?: string

  storeId?: Id
  storeName?: string
  sourceCode?: Id
  sourceName?: string
  /** How the customer got to know the store. */
  getStoreChannel?: string
  introducerName?: string
  introducerPhone?: string

  standbyPhone?: string
  birthday?: string
  occupation?: Id
  occupationName?: string
  interestList?: { interestCode: Id; interestName: string }[]
  /** Ids of the customer in WeChat. The form doesn't show them. */
  wxUserOpenId?: string
  wxUserUnionCode?: string
  perms?: string[]
}

/**
 * A customer who was found by their phone number. The server sends the bank account and the area also with other names
 * than in `Customer`. If no customer has the phone number, `phone` is missing.
 */
export interface FoundCustomer extends Customer, Area {
  payee?: string
  receivingBank?: string
  receivingAccount?: string
}

/** The customer of a lead, ticket, order or car. */
export interface LinkedCustomer extends Customer {
  sexName?: string
  /** Province, city and district. */
  location?: string
}

/**
 * The response after a customer was saved. If `isExisted` is set, nothing was saved: the record is another customer
 * with the same phone number.
 */
export interface SavedCustomer extends Customer {
  isExisted?: boolean
  follower?: string
  lastFollowUpDate?: string
}

export interface CustomerTag {
  id: Id
  name: string
}

export interface CustomerRow {
  id: Id
  name?: string
  phone?: string
  headPortrait?: string
  isImportance?: boolean | number
  gradeCode?: Id
  /** Number of stores that follow up this customer. */
  storeCount?: number
  clueCount?: number
  ticketCount?: number
  orderCount?: number
  birthday?: string
  birthdayRemainDays?: number
  dynamicFields?: { label: string; value: string }[] | null
}

/** A customer in the list from which the user chooses one for a quotation. */
export interface CustomerChoiceRow {
  id: Id
  name?: string
  phone?: string
  /** One of the codes in `Sex`. */
  sex?: number
}

/** A customer whose sales lead matches the car of a ticket or a stock car. */
export interface MatchedCustomer {
  saleLeadId: Id
  avatarUrl?: string
  name?: string
  /** Name of the customer's intention level. */
  intentionLevel?: string
  budget?: string
  /** Brand and series that the customer wants. */
  brandModel?: string
  followerName?: string
  latestFollowupTime?: string
  nextFollowupTime?: string
  followupTimes?: number
  /** How often the customer has visited the store. */
  visitShopTimes?: number
  creatorName?: string
  createTime?: string
}

/** The cars that a customer has viewed on one day, or marked as interesting. */
export interface CarsByDay {
  attentionDay: string
  carList: ViewedCar[]
}

/** A car that a customer has viewed or marked as interesting. */
export interface ViewedCar {
  vehicleId?: Id
  name?: string
  firstImage?: string
  plate?: string
  registrationDate?: string
  /** Mileage in km. */
  drivenDistance?: number
  /** One of the codes in `SellingType`. */
  suggestedSellingType?: number
  /** Price in 万. */
  retailPrice?: number
  /** Where the customer has seen the car, for example in a mini program. */
  sourceName?: string
  browseTime?: string
  /** How often the customer has viewed the car. */
  browserCount?: number
  /** Whether the viewed cars were converted to a sales lead. */
  isTurnLead?: boolean
}

/** The lists on the home screen of the customer module. */
export interface CustomerSummary {
  statusList?: ListTypeView[]
  sourceList?: ListTypeView[]
  newCustomerItem?: ListTypeView
  recentBirthdayItem?: ListTypeView
}

/** Whether the cars that are recommended to a customer are from the store or from the whole institution. */
export const RecommendationScope = { store: 1, institution: 2 } as const

export interface NewBusinessQuery extends ScopeQuery, PeriodQuery, PageQuery {
  order: 'asc' | 'desc'
  sourceCode: string
}

/** The opportunities of one day. */
export interface NewBusinessDay {
  day: string
  dayList: NewOpportunity[]
}

/** A customer who has shown interest in a mini program of the store. */
export interface NewOpportunity {
  customerId: Id
  customerHeadPortrait?: string
  customerName?: string
  customerPhone?: string
  /** Name of the mini program. */
  sourceName?: string
  /** What the customer has done. */
  operate?: string
  operateTime?: string
}
