import type { StoredFile } from './fileManage'

/** An option with its sub-options, such as a region with its stores or a province with its cities. */
export interface TreeNode {
  /** Null in the option "all regions". */
  value: Id | null
  label: string
  children?: TreeNode[]
}

export type Id = number | string

/**
 * Base of records that can contain more fields than their type lists. A type lists the fields that the app reads. The
 * others are kept, so that a form can send the complete record back to the server.
 */
export type ExtensibleRecord = Record<string, unknown>

export type IdFields<Name extends string> = Record<Name, Id>
export type WithId = IdFields<'id'>

/** The union of the values of a code object: `CodeOf<typeof ReviewResult>` is `1 | 2`. */
export type CodeOf<Codes> = Codes[keyof Codes]

/** A number in a form: a string after the user has typed it, a number if the server has sent it. */
export type FormNumber = number | string

/** Province, city and district in a record. */
export interface Area {
  provinceId?: Id
  provinceName?: string
  cityId?: Id
  cityName?: string
  areaId?: Id
  areaName?: string
}

// Queries

/**
 * Restricts a request. Without `regionId` the region of the current scope is used; without `storeId`, all its stores.
 */
export interface ScopeQuery {
  regionId?: Id
  storeId?: Id
}

/** The first and the last day of a period, as "YYYY-MM-DD". */
export interface PeriodQuery {
  beginDate?: string
  endDate?: string
}

export interface PageQuery {
  /** The first page is 1. */
  pageNum: number
  pageSize: number
}

/** Requests a page of a configurable list. Also contains the fields of the list's filter. */
export interface ConfigurableListQuery extends ScopeQuery, Partial<PageQuery>, ExtensibleRecord {
  listId?: Id
  /** "asc" or "desc". The field to sort by is in `orderBy`. */
  order?: string
  orderBy?: string
  keywords?: string
  /** Search for the exact keywords instead of splitting them into words. */
  disableSegment?: boolean
}

/** Requests a page of the entries that belong to one record, such as its follow-ups or its log. */
export type RecordTabQuery<Subject extends string> = IdFields<Subject> & PageQuery

export type CustomerQuery = RecordTabQuery<'customerId'> & ScopeQuery

/** Which records a list on the to-do screen shows, by the date of their next follow-up. */
export const DueFilter = { all: 0, today: 1, overdue: 2 } as const

/** Requests a page of a list on the to-do screen. */
export interface TodoQuery extends ScopeQuery, PageQuery {
  keywords?: string
  /** One of the codes in `DueFilter`. */
  status: number
}

// Responses

/** The `data` of a paged list that contains the number of all rows. Other lists have it in `ResponseEnvelope`. */
export interface ListData<Row = ExtensibleRecord> {
  list: Row[]
  total: number
}

export interface TodoData<Row = ExtensibleRecord> {
  list: Row[]
  /** Number of all rows. Only approvals and payments have it here; other lists have it in `ResponseEnvelope`. */
  total?: number
  todayCount: number
  overdueCount: number
}

export interface LogRow {
  content: string
  operatorUser: string
  operatorTime: string
}

// Leads and tickets: a staff member follows up each one until it ends with a deal or a defeat.

export interface FollowedUpRecord extends ExtensibleRecord {
  id: Id
  title?: string
  /** The steps that the lead or ticket goes through; the reached ones are active. */
  statusList?: ProgressStep[] | null
  regionId?: Id
  regionName?: string
  storeId?: Id
  storeName?: string
  /** Name of the staff member who is responsible for the lead or ticket. */
  follower?: string
  /** Number of days until the next follow-up. Negative if it is overdue, null if none is planned. */
  nextFollowupRemainDay?: number | null
  nextFollowupTime?: string | null
  latestFollowupRecord?: LatestFollowUp | null
  createTime?: string
  creator?: string
  remark?: string
  perms?: string[]
}

export interface ProgressStep {
  label: string
  active: boolean
}

export interface LatestFollowUp extends ExtensibleRecord {
  follower?: string
  phoneNumber?: string
  isToShopName?: string
  actualFollowupTime?: string
  /** Name of the customer's intention level. */
  intentionLevel?: string
  content?: string
}

export interface FollowUpRow extends ExtensibleRecord {
  picUrls?: string[] | null
}

/** The result of a follow-up. */
export const FollowUpStatus = {
  /** The staff member will contact the customer again. */
  continues: 1,
  /** The lead or ticket ends without a deal, once this is approved. */
  defeat: 2,
  /** The server creates the next record (a ticket or an order) and returns its id. */
  deal: 3,
} as const
export type FollowUpStatus = CodeOf<typeof FollowUpStatus>

/**
 * The `followupType` of a follow-up for which the customer and the staff member met. Other types are calls or
 * messages.
 */
export const followUpByVisit = 1

/** The form of a follow-up. It is sent completely, including the fields that the user has not changed. */
export interface FollowUpForm extends ExtensibleRecord {
  status: FollowUpStatus | number
  picUrls: StoredFile[]
  imageDeleteIds: Id[]
}

/** The decision of a reviewer. The status of the approval has different codes, see `ApprovalStatus`. */
export const ReviewResult = { approve: 1, reject: 2 } as const
export type ReviewResult = CodeOf<typeof ReviewResult>

/** The decision whether a lead or ticket may end as a defeat. */
export interface Review {
  result: ReviewResult
  reviewComments: string
}
