import type { StoredFile } from './fileManage'

/** An entry of a tree of choices: regions with stores, provinces with cities and districts. */
export interface TreeNode {
  /** Null on the one region entry that stands for all regions. */
  value: Id | null
  label: string
  children?: TreeNode[]
}

export type Id = number | string

/**
 * A record that names the fields which screens read; it may hold others, that travel along. Whoever builds a screen
 * names what it needs.
 */
export type ExtensibleRecord = Record<string, unknown>

export type IdFields<Name extends string> = Record<Name, Id>
export type WithId = IdFields<'id'>

/** Any of the values of an object that names codes. */
export type CodeOf<Codes> = Codes[keyof Codes]

/** An amount or a count of a form: a text once it was typed, else a number. */
export type FormNumber = number | string

/** A place as records hold it. */
export interface Area {
  provinceId?: Id
  provinceName?: string
  cityId?: Id
  cityName?: string
  areaId?: Id
  areaName?: string
}

// Queries

/** Without a region that of the current scope counts; without a store all of them. */
export interface ScopeQuery {
  regionId?: Id
  storeId?: Id
}

/** Days as "YYYY-MM-DD". */
export interface PeriodQuery {
  beginDate?: string
  endDate?: string
}

export interface PageQuery {
  /** From 1. */
  pageNum: number
  pageSize: number
}

/** A page of a configurable list, with the fields of its filter: browsed in order or searched by words. */
export interface ConfigurableListQuery extends ScopeQuery, Partial<PageQuery>, ExtensibleRecord {
  listId?: Id
  /** The direction; `orderBy` names the field. */
  order?: string
  orderBy?: string
  keywords?: string
  /** The words are searched as they stand. */
  disableSegment?: boolean
}

/** What belongs to a record, such as its follow-ups or its log. */
export type RecordTabQuery<Subject extends string> = IdFields<Subject> & PageQuery

export type CustomerQuery = RecordTabQuery<'customerId'> & ScopeQuery

/** A list of the to-do screen. */
export interface TodoQuery extends ScopeQuery, PageQuery {
  keywords?: string
  /** 0 all, 1 due today, 2 overdue. */
  status: number
}

// Answers

/** Paged answers that keep their rows and the number of all inside `data`. */
export interface ListData<Row = ExtensibleRecord> {
  list: Row[]
  total: number
}

export interface TodoData<Row = ExtensibleRecord> {
  list: Row[]
  /** Number of all approvals and payments; other lists have it beside `data`. */
  total?: number
  todayCount: number
  overdueCount: number
}

export interface LogRow {
  content: string
  operatorUser: string
  operatorTime: string
}

// Leads and work orders: a member of staff follows each up until it succeeds or is given up.

export interface FollowedUpRecord extends ExtensibleRecord {
  id: Id
  title?: string
  /** The steps on its way. */
  statusList?: ProgressStep[] | null
  regionId?: Id
  regionName?: string
  storeId?: Id
  storeName?: string
  /** Who follows it up. */
  follower?: string
  /** Days until the next follow-up: negative when overdue, null when none is planned. */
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
  /** The level's name. */
  intentionLevel?: string
  content?: string
}

export interface FollowUpRow extends ExtensibleRecord {
  picUrls?: string[] | null
}

/** What a follow-up leads to. */
export const FollowUpStatus = {
  /** The staff member will contact the customer again. */
  continues: 1,
  /** The lead or ticket ends without a deal, once this is approved. */
  defeat: 2,
  /** The server creates the next record (a ticket or an order) and returns its id. */
  deal: 3,
} as const
export type FollowUpStatus = CodeOf<typeof FollowUpStatus>

/** The `followupType` of a follow-up for which the customer and the staff member met. Other types are calls or messages. */
export const followUpByVisit = 1

/** Sent whole, including the fields that the user has not changed. */
export interface FollowUpForm extends ExtensibleRecord {
  status: FollowUpStatus | number
  picUrls: StoredFile[]
  imageDeleteIds: Id[]
}

/** How a reviewer decides. An approval itself has other codes: `ApprovalStatus`. */
export const ReviewResult = { approve: 1, reject: 2 } as const
export type ReviewResult = CodeOf<typeof ReviewResult>

/** The decision whether a lead or ticket may end as a defeat. */
export interface Review {
  result: ReviewResult
  reviewComments: string
}
