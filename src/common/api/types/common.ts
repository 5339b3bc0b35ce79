import type { StoredFile } from './fileManage'

/** An option with its sub-options, such as a region with its stores or a province with its cities. */
export interface TreeNode {
  /** Null in the option "all regions". */
  value: Id | null
  label: string
  children?: TreeNode[]
}

export type Id = number | string

/** Who has created a record, and when. */
export interface CreationInfo {
  createUser?: string
  createTime?: string
}

/**
 * Fields whose names the server defines: the filter of a configurable list. The institution chooses by which fields the
 * user can filter.
 */
export type FilterValues = Record<string, unknown>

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

/** Province, city and district in the records of customers and stores. The ids have other names than in `Area`. */
export interface AreaWithCodes {
  provinceCode?: Id
  provinceName?: string
  cityCode?: Id
  cityName?: string
  areaCode?: Id
  areaName?: string
}

// Fields that many requests have in common

/**
 * Restricts a request to a region or store. By default the region of the current scope is used, with all its stores.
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
export interface ConfigurableListQuery extends ScopeQuery, Partial<PageQuery>, FilterValues {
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

// Data that many responses have in common

/**
 * The `data` of a paged list whose number of rows is not in `ResponseEnvelope`. `total` is the number of all rows.
 */
export interface ListData<Row> {
  list: Row[]
  total: number
}

export interface TodoData<Row> {
  list: Row[]
  /**
   * Number of all rows. Only the lists of approvals and payments contain it. For other lists it is in
   * `ResponseEnvelope`.
   */
  total?: number
  todayCount: number
  overdueCount: number
}

export interface LogRow {
  content: string
  operatorUser: string
  operatorTime: string
}

// Leads and tickets. A staff member follows up each of them until it ends with or without a deal.

/** A lead or ticket on its detail screen. */
export interface FollowedUpRecord {
  id: Id
  title?: string
  /** The steps of the lead or ticket. The steps that it has reached are active. */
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

/** A lead or ticket in a list. */
export interface FollowedUpRecordRow {
  id: Id
  statusName?: string
  regionName?: string
  storeName?: string
  followerName?: string
  /** Time of the latest follow-up. */
  followupTime?: string
  /** Text of the latest follow-up. */
  followupContent?: string
  nextFollowupTime?: string
  /** Number of days since the planned follow-up. Null if it isn't overdue. */
  overdueDays?: number | null
  createTime?: string
  creatorName?: string
}

export interface LatestFollowUp {
  follower?: string
  phoneNumber?: string
  /** Region and store of the follow-up. Missing in leads. */
  regionName?: string
  storeName?: string
  /** Whether the customer has visited the store: "是" or "否". */
  isToShopName?: string
  actualFollowupTime?: string
  /** Name of the customer's intention level. */
  intentionLevel?: string
  content?: string
}

/** A follow-up in the list of all follow-ups of a lead or ticket. */
export interface FollowUpRow {
  follower?: string
  storeName?: string
  /** The result of the follow-up, such as "跟进中", "战败" or "成交". */
  statusName?: string
  /** Whether the customer has visited the store: "是" or "否". */
  isToShopName?: string
  /** Name of the customer's intention level. */
  intentionLevel?: string
  actualFollowupTime?: string
  nextFollowupTime?: string
  content?: string
  picUrls?: string[] | null
  createTime?: string
}

/** The result of a follow-up, which is a contact with the customer of a lead or ticket. */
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
export interface FollowUpForm {
  status: FollowUpStatus | number
  content?: string
  picUrls: StoredFile[]
  imageDeleteIds: Id[]
}

/** The decision that a reviewer sends. The status of the approval itself has other codes, see `ApprovalStatus`. */
export const ReviewResult = { approve: 1, reject: 2 } as const
export type ReviewResult = CodeOf<typeof ReviewResult>

/** The decision of a reviewer whether a lead or ticket may end without a deal. */
export interface Review {
  result: ReviewResult
  reviewComments: string
}
