import type { CarListRow } from './carManage'
import type { CodeOf, Id, ExtensibleRecord, PageQuery, PeriodQuery, Area, ScopeQuery } from './common'
import type { ListTypeView } from './configManage'

/** The `typeCode` of a customer. The server may send it as a string. */
export const CustomerType = { person: 1, company: 2 } as const
export type CustomerType = CodeOf<typeof CustomerType>

/** The `sex` of a customer. The server may send it as a string. */
export const Sex = { male: 1, female: 2 } as const

/** The data of a customer in the form of a car, lead, ticket or order. */
export interface CustomerInfo extends Area, ExtensibleRecord {
  id?: Id
  /** One of the codes in `CustomerType`. */
  typeCode?: string | number
  name?: string
  phone?: string
  /** One of the codes in `Sex`. */
  sex?: number | string
  wxNumber?: string
  /** Age of the customer's own car in years. */
  carAge?: string | number
  vehicleUsePlace?: string
  headPortrait?: string
  provinceCode?: Id
  cityCode?: Id
  areaCode?: Id
  detailAddress?: string
  idNumber?: string
  companyName?: string
  socialCreditCode?: string
  receiver?: string
  receiverBank?: string
  receiverAccounts?: string
}

/** The record of a customer. The form saves the complete record. */
export interface Customer extends CustomerInfo {
  isImportance?: number
  nickname?: string
  /** URL of a web page with an analysis of the customer. */
  portraitUrl?: string
  sourceCode?: Id
  sourceName?: string
  provider?: string
  storeId?: Id
  storeName?: string
  gradeCode?: Id
  getStoreChannel?: string
  standbyPhone?: string
  introducerName?: string
  introducerPhone?: string
  birthday?: string
  occupation?: Id
  interestList?: { interestCode: Id; interestName: string }[]
  tagList?: CustomerTag[]
  perms?: string[]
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

export interface CustomerRow extends ExtensibleRecord {
  id: Id
  name?: string
  phone?: string
  headPortrait?: string
  isImportance?: boolean | number
  gradeCode?: Id
  /** Number of stores that follow up this customer. */
  storeCount?: number
  birthday?: string
  birthdayRemainDays?: number
  dynamicFields?: { label: string; value: string }[] | null
}

/** A customer whose sales lead matches a stock car. */
export interface MatchedCustomer extends ExtensibleRecord {
  saleLeadId: Id
  avatarUrl?: string
  name?: string
}

/** The cars that a customer has viewed on one day, or marked as interesting. */
export interface CarsByDay {
  attentionDay: string
  carList: (CarListRow & {
    vehicleId?: Id
    seriesId?: Id
    sourceName?: string
    isTurnLead?: boolean
    browserCount?: number
    browseTime?: string
    retailPrice?: number
  })[]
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

export interface NewBusinessDay {
  day: string
  dayList: (ExtensibleRecord & { customerId: Id; customerHeadPortrait?: string; customerName?: string })[]
}
