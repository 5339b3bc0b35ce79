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

/** What needs the approval. */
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

/** In an `ApprovalQuery`: the approvals that wait for a decision of the user. */
export const waitingForUser = 4

export interface ApprovalCard {
  type: ApprovalType
  title: string
  num: number
}

export interface ApprovalQuery extends PageQuery, PeriodQuery {
  /** Requests to give up are asked for without it. */
  type?: ApprovalType
  /** Null stands for any status. */
  status?: ApprovalStatus | typeof waitingForUser | null
  /** Empty: all of them. */
  storeIds?: Id[]
  /** The direction; `orderBy` names the field. */
  order?: string
  orderBy?: string
  keywords?: string
}

/** An approval in a list. */
export interface ApprovalRow extends ExtensibleRecord {
  id: Id
  type: ApprovalType
  status: ApprovalStatus
  firstImage?: string
}

/** An approval to do; what it is about lies in the one record of its type. */
export interface ApprovalTask extends ApprovalRow {
  /** "01" to "05". */
  approvalItem?: ExtensibleRecord
  purchaseLeadDefeatItem?: ExtensibleRecord
  ticketDefeatItem?: ExtensibleRecord
  saleLeadDefeatItem?: ExtensibleRecord
}

/** An approval as the record lists it that it was asked for. */
export interface ApprovalRecord extends ExtensibleRecord {
  id: Id
  title?: string
  status: ApprovalStatus
  /** Who has decided; nobody yet if it is missing. */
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

/** The way of an approval: who asked, who decides step by step, who gets a copy. */
export interface ApprovalProcess {
  type?: ApprovalType
  status?: ApprovalStatus
  statusName?: string
  /** With the prices asked for, in 元. */
  applyInfo: ExtensibleRecord
  approvalInfos: ApprovalStep[]
  ccInfo: { roleNames?: string; users?: ApprovalPerson[] }
}

export interface ApprovalStep {
  title: string
  desc?: string
  status: number
  statusName: string
  /** Empty until somebody decides. */
  approvalTime?: string
  approvalUsername?: string
  approvalUserAvatar?: string
  approvalUserRoleName?: string
  approvalUserManageType?: string
  approvalRemark?: string
  /** Who may decide. */
  roleNames?: string
  users?: ApprovalPerson[]
}

export interface ApprovalPerson {
  avatar?: string
  username: string
}

/** What a document asks for, with its approval. Prices are in 元. */
export interface ApprovalDetail extends CarFields {
  title?: string
  statusList?: ProgressStep[] | null
  isShowReviewBtn?: boolean
  approvalProcessDetail?: ApprovalProcess | null
  applyCode?: string
  storeId?: Id
  storeName?: string
  /** Of purchases with their names, of sales the addresses alone. */
  materialImgList?: (string | { url: string; name?: string })[] | null
  perms?: string[]
  /** "0101" and "0102" are trade-ins. */
  purchaseTypeSecond?: string
  purchaseOrderCode?: string
  purchaseReturnInfo?: ContractBreach | null
  saleOrderId?: Id
  saleOrderCode?: string
  incomeCostItemList?: { name: string; amount?: number | null }[] | null
  /** A `TransferStatus`. */
  saleTransferStatus?: number
  vehicleSaleReturnDTO?: ContractBreach | null
  /** Where cars of the same model are compared. */
  brandName?: string
  seriesName?: string
  provinceId?: Id
  cityId?: Id
}

/** Who breaks a contract, and what it costs. */
export interface ContractBreach {
  defaultingName: string
  paymentAmount: number
  defaultingAmount: number
  returnDate: string
}

/** What ends as a defeat. */
export const DefeatType = { purchaseLead: 1, saleLead: 2, ticket: 3 } as const
export type DefeatType = CodeOf<typeof DefeatType>

/** The request to give up a lead or work order, as its record lists it. */
export interface DefeatRecord extends ExtensibleRecord {
  id: Id
  type: DefeatType
  status: ApprovalStatus
}

/** The same in the lists of approvals. Of a work order the mileage is in 万公里, the price in 万. */
export interface DefeatRow extends ExtensibleRecord {
  id: Id
  status: ApprovalStatus
  /** Of the customer of a lead. */
  avatarUrl?: string
  customerName?: string
  carImageUrl?: string
  /** A `ValuationStatus`. */
  valuationStatus?: number
}

/** The same with all that the lead or work order says. */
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
  /** The follow-up that asked for it. */
  followupContent?: string
  followupPicUrls?: string[] | null
  /** Empty until somebody decides. */
  reviewUserName?: string
  reviewUserAvatar?: string
  /** Of the car that a lead offers. */
  carBodyColorName?: string
  /** The car of a work order, its mileage in 万公里. */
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
