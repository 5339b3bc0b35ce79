import type { OfferedCar, WantedCar } from './clueManage'
import type {
  CodeOf,
  Id,
  ExtensibleRecord,
  PageQuery,
  PeriodQuery,
  ReviewResult,
  ProgressStep,
} from './common'
import type { CarFields } from './orderManage'

/** The kinds of records that need an approval. */
export const ApprovalType = {
  purchaseOrder: '01',
  salePrice: '02',
  saleOrder: '03',
  purchaseReturn: '04',
  saleReturn: '05',
  purchaseLeadDefeat: '06',
  ticketDefeat: '07',
  saleLeadDefeat: '08',
} as const
export type ApprovalType = CodeOf<typeof ApprovalType>

export const ApprovalStatus = { pending: 1, approved: 2, rejected: 3 } as const
export type ApprovalStatus = CodeOf<typeof ApprovalStatus>

/** The `status` in an `ApprovalQuery` that returns the approvals which the user must decide. */
export const waitingForUser = 4

export interface ApprovalCard {
  type: ApprovalType
  title: string
  num: number
}

export interface ApprovalQuery extends PageQuery, PeriodQuery {
  /** Not sent for leads and tickets that end without a deal, because these approvals have their own endpoints. */
  type?: ApprovalType
  /** Null returns approvals of any status. */
  status?: ApprovalStatus | typeof waitingForUser | null
  /** An empty list returns the approvals of all stores. */
  storeIds?: Id[]
  /** "asc" or "desc". The field to sort by is in `orderBy`. */
  order?: string
  orderBy?: string
  keywords?: string
}

export interface ApprovalRow extends ExtensibleRecord {
  id: Id
  type: ApprovalType
  status: ApprovalStatus
  firstImage?: string
}

/** An approval on the to-do screen. Only one of the following four records is set: the one that matches the type. */
export interface ApprovalTask extends ApprovalRow {
  /** Set for orders, sale prices and returns. */
  approvalItem?: ExtensibleRecord
  purchaseLeadDefeatItem?: ExtensibleRecord
  ticketDefeatItem?: ExtensibleRecord
  saleLeadDefeatItem?: ExtensibleRecord
}

/** An approval of one order or car. All of them are listed on a screen of this order or car. */
export interface ApprovalRecord extends ExtensibleRecord {
  id: Id
  title?: string
  status: ApprovalStatus
  /** The decision of the reviewer. Missing if nothing has been decided yet. */
  approvalInfo?: Partial<ApprovalStep> | null
}

export interface ApprovalApplication {
  businessId: Id
  businessType: '01' | '03'
  storeId: Id
  remark: string
}

export interface ApprovalDecision {
  id: Id
  optype: ReviewResult
  remark: string
}

/** The steps of an approval: the applicant, the reviewers in their order, and the staff who get a copy. */
export interface ApprovalProcess {
  type?: ApprovalType
  status?: ApprovalStatus
  statusName?: string
  /** What the applicant has requested. Prices are in 元. */
  applyInfo: ExtensibleRecord
  approvalInfos: ApprovalStep[]
  ccInfo: { roleNames?: string; users?: ApprovalPerson[] }
}

export interface ApprovalStep {
  title: string
  desc?: string
  status: number
  statusName: string
  /** Empty if nothing has been decided yet. */
  approvalTime?: string
  approvalUsername?: string
  approvalUserAvatar?: string
  approvalUserRoleName?: string
  approvalUserManageType?: string
  approvalRemark?: string
  /** Roles that are allowed to decide. `users` are the staff members with these roles. */
  roleNames?: string
  users?: ApprovalPerson[]
}

export interface ApprovalPerson {
  avatar?: string
  username: string
}

/** An order, sale price or return, with the steps of its approval. Prices are in 元. */
export interface ApprovalDetail extends CarFields {
  title?: string
  statusList?: ProgressStep[] | null
  isShowReviewBtn?: boolean
  approvalProcessDetail?: ApprovalProcess | null
  applyCode?: string
  storeId?: Id
  storeName?: string
  /** Photos of documents. Purchases have names and URLs, sales only URLs. */
  materialImgList?: (string | { url: string; name?: string })[] | null
  perms?: string[]
  /** The codes in `tradeInTypes` mean a trade-in. */
  purchaseTypeSecond?: string
  purchaseOrderCode?: string
  purchaseReturnInfo?: ContractBreach | null
  saleOrderId?: Id
  saleOrderCode?: string
  incomeCostItemList?: { name: string; amount?: number | null }[] | null
  /** One of the codes in `TransferStatus`. */
  saleTransferStatus?: number
  vehicleSaleReturnDTO?: ContractBreach | null
  /** The following fields are used to search same-model cars. */
  brandName?: string
  seriesName?: string
  provinceId?: Id
  cityId?: Id
}

/** Who has broken the contract of a returned car, and how much they must pay. */
export interface ContractBreach {
  defaultingName: string
  paymentAmount: number
  defaultingAmount: number
  returnDate: string
}

/** The kinds of records that can end without a deal. */
export const DefeatType = { purchaseLead: 1, saleLead: 2, ticket: 3 } as const
export type DefeatType = CodeOf<typeof DefeatType>

/** A request to end a lead or ticket without a deal, as a screen of this lead or ticket lists it. */
export interface DefeatRecord extends ExtensibleRecord {
  id: Id
  type: DefeatType
  status: ApprovalStatus
}

/**
 * A request to end a lead or ticket without a deal, in a list of approvals. The mileage of a ticket's car is in 万公里,
 * its price in 万.
 */
export interface DefeatRow extends ExtensibleRecord {
  id: Id
  status: ApprovalStatus
  /** Avatar of the lead's customer. */
  avatarUrl?: string
  customerName?: string
  carImageUrl?: string
  /** One of the codes in `ValuationStatus`. */
  valuationStatus?: number
}

/** A request to end a lead or ticket without a deal, with all data of this lead or ticket. */
export interface DefeatDetail extends DefeatRow, OfferedCar, WantedCar {
  title?: string
  statusName?: string
  statusList?: ProgressStep[] | null
  code?: string
  purchaseLeadId?: Id
  purchaseLeadSn?: string
  saleLeadId?: Id
  saleLeadSn?: string
  ticketId?: Id
  ticketSn?: string
  customerId?: Id
  customerName?: string
  customerPhone?: string
  avatarUrl?: string
  wxNumber?: string
  isImportant?: boolean | number
  /** Text of the follow-up in which the staff member has requested to end the lead or ticket. */
  followupContent?: string
  followupPicUrls?: string[] | null
  /** Empty if nothing has been decided yet. */
  reviewUserName?: string
  reviewUserAvatar?: string
  /** Color of the car that the customer of a purchase lead wants to sell. */
  carBodyColorName?: string
  /** The following fields belong to the car of a ticket. Its mileage is in 万公里. */
  firstImage?: string
  isConsignment?: boolean | number
  drivenDistance?: number | null
  perms?: string[]
}

export interface DefeatDecision {
  id: Id
  status: ReviewResult
  comments: string
}
