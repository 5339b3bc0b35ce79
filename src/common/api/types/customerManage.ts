import type { CarListRow } from './carManage'
import type { CodeOf, Id, ExtensibleRecord, PageQuery, PeriodQuery, Area, ScopeQuery } from './common'
import type { ListTypeView } from './configManage'

/** The `typeCode` of a customer. The server may send it as text. */
export const CustomerType = { person: 1, company: 2 } as const
export type CustomerType = CodeOf<typeof CustomerType>

/** A person as the forms of cars, leads, work orders and orders hold them. */
export interface CustomerInfo extends Area, ExtensibleRecord {
  id?: Id
  /** A `CustomerType`. */
  typeCode?: string | number
  name?: string
  phone?: string
  /** 1 male, 2 female. */
  sex?: number | string
  wxNumber?: string
  /** Of the customer's own car, in years. */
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

/** A customer's own record, and the form that saves it whole. */
export interface Customer extends CustomerInfo {
  isImportance?: number
  nickname?: string
  /** The web page that portrays the customer. */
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

/** Where `isExisted` is set nothing was saved: it is the customer that has the number already. */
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
  /** Stores that follow the customer up. */
  storeCount?: number
  birthday?: string
  birthdayRemainDays?: number
  dynamicFields?: { label: string; value: string }[] | null
}

/** A customer who looks for a car like this one. */
export interface MatchedCustomer extends ExtensibleRecord {
  saleLeadId: Id
  avatarUrl?: string
  name?: string
}

/** What a customer has looked at or follows, by day. */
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

/** The fixed lists of the customer home. */
export interface CustomerSummary {
  statusList?: ListTypeView[]
  sourceList?: ListTypeView[]
  newCustomerItem?: ListTypeView
  recentBirthdayItem?: ListTypeView
}

export interface NewBusinessQuery extends ScopeQuery, PeriodQuery, PageQuery {
  order: 'asc' | 'desc'
  sourceCode: string
}

export interface NewBusinessDay {
  day: string
  dayList: (ExtensibleRecord & { customerId: Id; customerHeadPortrait?: string; customerName?: string })[]
}
