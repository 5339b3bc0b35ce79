import type { GuidePriceCar, SameModelStatistics } from './carManage'
import type { OfferedCar, WantedCar } from './clueManage'
import type { CodeOf, Id, PageQuery, PeriodQuery, ReviewResult, ProgressStep } from './common'
import type { CarFields, ContractBreach, SaleTerms, TradeIn } from './orderManage'
import type { Ticket } from './ticketManage'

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

/** The approval of an order, a sale price or a return, in a list of approvals. */
export interface ApprovalRow {
  id: Id
  type: ApprovalType
  status: ApprovalStatus
  statusName?: string
  applyCode?: string
  applyTime?: string
  applyUsername?: string
  storeName?: string
  vehicleName?: string
  firstImage?: string
}

/**
 * An approval on the to-do screen. Only one of the four records is set: the one that matches the type. The server uses
 * different names in them: for example, the number of the approval is in `code` or `applyCode`.
 */
export interface ApprovalTask {
  id: Id
  type: ApprovalType
  status: ApprovalStatus
  statusName?: string
  /** Set for orders, sale prices and returns. */
  approvalItem?: OrderTask
  purchaseLeadDefeatItem?: PurchaseLeadDefeatTask
  ticketDefeatItem?: TicketDefeatTask
  saleLeadDefeatItem?: SaleLeadDefeatTask
}

/** The fields that the record in each type of task has. */
interface TaskSubject {
  storeName?: string
  applyTime?: string
}

export interface OrderTask extends TaskSubject {
  applyCode?: string
  applyUserName?: string
  vehicleName?: string
  firstImage?: string
  /** One of the codes in `SellingType`. */
  suggestedSellingType?: number
}

export interface PurchaseLeadDefeatTask extends TaskSubject, CustomerOfLead {
  code?: string
  applyUserName?: string
}

export interface TicketDefeatTask extends TaskSubject, CarOfTicket {
  code?: string
  applyUserName?: string
  /** One of the codes in `SellingType`. */
  suggestedSellingType?: number
}

export interface SaleLeadDefeatTask extends TaskSubject, CustomerOfLead {
  applyCode?: string
  applyUsername?: string
}

/** An approval of one order or car. All of them are listed on a screen of this order or car. */
export interface ApprovalRecord {
  id: Id
  title?: string
  status: ApprovalStatus
  statusName?: string
  applyUsername?: string
  applyTime?: string
  applyRemark?: string
  /** The latest decision. Missing if nothing has been decided yet. */
  approvalInfo?: StepDecision | null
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
  applyInfo: ApplicationInfo
  approvalInfos: ApprovalStep[]
  ccInfo: { roleNames?: string; users?: ApprovalPerson[] }
}

/** Who has applied for an approval, and the prices that must be approved. */
export interface ApplicationInfo extends PricesToApprove {
  applyName?: string
  applyTime?: string
  applyCode?: string
  applyRemark?: string
}

/** Prices in 元. Each type of approval has only some of them. */
export interface PricesToApprove {
  // Purchase orders
  valuationPrice?: number | null
  purchasePrice?: number | null
  // Sale prices
  suggestedSellingPrice?: number | null
  startingPrice?: number | null
  reservePrice?: number | null
  // Sales orders
  totalAmount?: number | null
  sellingPrice?: number | null
  incomeCostAmount?: number | null
  commission?: number | null
}

/** The decision of a reviewer. All fields are empty if nothing has been decided yet. */
export interface StepDecision {
  approvalTime?: string
  approvalUsername?: string
  approvalUserAvatar?: string
  approvalUserRoleName?: string
  /** What the reviewer manages: the institution, a region or a store. */
  approvalUserManageType?: string
  approvalRemark?: string
}

export interface ApprovalStep extends StepDecision {
  title: string
  desc?: string
  status: number
  statusName: string
  /** Roles that are allowed to decide. `users` are the staff members with these roles. */
  roleNames?: string
  users?: ApprovalPerson[]
}

export interface ApprovalPerson {
  avatar?: string
  username: string
}

/**
 * The data and the steps of an approval: the fields that orders, sale prices and returns have in common. Prices are in 元.
 */
export interface ApprovalDetail extends CarFields {
  title?: string
  statusList?: ProgressStep[] | null
  isShowReviewBtn?: boolean
  approvalProcessDetail?: ApprovalProcess | null
  applyCode?: string
  applyTime?: string
  applyUsername?: string
  applyRemark?: string
  storeName?: string
  vehicleId?: Id
  /** One of the codes in `PurchaseType`. */
  purchaseType?: string
  /** Missing for purchases. */
  saleOrderId?: Id
  /** Photos of documents. Purchases have names and URLs, sales only URLs. Missing for sale prices. */
  materialImgList?: (string | { url: string; name?: string })[] | null
  perms?: string[]
}

export interface PurchaseOrderApproval extends ApprovalDetail, TradeIn {
  purchaseOrderCode?: string
  valuationPrice?: number
  purchasePrice?: number
  purchaseTypeName?: string
  /** The codes in `tradeInTypes` mean a trade-in. */
  purchaseTypeSecond?: string
}

export interface PurchaseReturnApproval extends PurchaseOrderApproval {
  purchaseReturnInfo?: ContractBreach | null
}

/** The prices for which a car shall be offered. The statistics help the reviewer to compare them with other prices. */
export interface SalePriceApproval extends ApprovalDetail, GuidePriceCar, Partial<SameModelStatistics> {
  suggestedSellingPrice?: number
  startingPrice?: number
  reservePrice?: number
  managerLimitPrice?: number
  consultantLimitPrice?: number
  specialLoanPrice?: number
  suggestedSellingTypeName?: string
  /** Store and area in which same-model cars are searched. */
  storeId?: Id
  provinceId?: Id
  cityId?: Id
}

export interface SaleOrderApproval extends ApprovalDetail, SaleTerms {
  saleOrderCode?: string
}

export interface SaleReturnApproval extends SaleOrderApproval {
  /** Total of the sales order. */
  totalAmount?: number
  estimatedGrossProfit?: number
  isShowPurchaseRecord?: boolean
  remark?: string
  vehicleSaleReturnDTO?: ContractBreach | null
  /** One of the codes in `TransferStatus`. */
  saleTransferStatus?: number
  saleTransferStatusName?: string
}

/** The record of each type of approval on its detail screen. */
export interface ApprovalDetailByType {
  [ApprovalType.purchaseOrder]: PurchaseOrderApproval
  [ApprovalType.salePrice]: SalePriceApproval
  [ApprovalType.saleOrder]: SaleOrderApproval
  [ApprovalType.purchaseReturn]: PurchaseReturnApproval
  [ApprovalType.saleReturn]: SaleReturnApproval
  [ApprovalType.purchaseLeadDefeat]: LeadDefeatDetail
  [ApprovalType.ticketDefeat]: TicketDefeatDetail
  [ApprovalType.saleLeadDefeat]: LeadDefeatDetail
}

/** The kinds of records that can end without a deal. */
export const DefeatType = { purchaseLead: 1, saleLead: 2, ticket: 3 } as const
export type DefeatType = CodeOf<typeof DefeatType>

/** A request to end a lead or ticket without a deal. */
interface DefeatRequest {
  id: Id
  status: ApprovalStatus
  statusName?: string
  /** Name of the staff member who has sent the request. */
  applyUserName?: string
  applyTime?: string
}

/** Why a lead or ticket shall end without a deal. */
interface DefeatReason {
  /** Text of the follow-up in which the staff member has requested to end the lead or ticket. */
  followupContent?: string
  /** Only in requests for tickets. */
  defeatReasonName?: string
  /** Text that the staff member has added to the reason. Only in requests for tickets. */
  defeatReasonOther?: string
}

/** A request to end a lead or ticket without a deal, as a screen of this lead or ticket lists it. */
export interface DefeatRecord extends DefeatRequest, DefeatReason {
  type: DefeatType
  typeName?: string
}

/** A request to end a lead or ticket without a deal, in a list of approvals. */
export interface DefeatRow extends DefeatRequest {
  /** Number of the approval. */
  code?: string
  storeName?: string
}
export interface LeadDefeatRow extends DefeatRow, CustomerOfLead {}
export interface TicketDefeatRow extends DefeatRow, CarOfTicket {}

/** The customer of a lead that needs an approval. */
export interface CustomerOfLead {
  avatarUrl?: string
  customerName?: string
  customerPhone?: string
  customerLevel?: string
  isImportant?: boolean | number
}

/** The car of a ticket, in a request for an approval. */
export interface CarOfTicket {
  carName?: string
  carImageUrl?: string
  plateNumber?: string
  registrationDate?: string
  /** Mileage in 万公里. */
  drivenDistance?: number
  /** One of the codes in `ValuationStatus`. If the car has been valued, `valuationPrice` is in 万. */
  valuationStatus?: number
  valuationStatusName?: string
  valuationPrice?: number
}

/** A request to end a lead or ticket without a deal, with the follow-up that has led to it and the decision. */
export interface DefeatDetail extends DefeatRow, DefeatReason {
  title?: string
  statusList?: ProgressStep[] | null
  followupPicUrls?: string[] | null
  /** Missing for leads. */
  ticketId?: Id
  /** Empty if nothing has been decided yet. */
  reviewUserName?: string
  reviewUserAvatar?: string
  reviewTime?: string
  reviewComment?: string
  perms?: string[]
}

/** A request to end a lead without a deal. Purchase leads have an `OfferedCar`, sales leads a `WantedCar`. */
export interface LeadDefeatDetail extends DefeatDetail, CustomerOfLead, OfferedCar, WantedCar {
  purchaseLeadId?: Id
  purchaseLeadSn?: string
  saleLeadId?: Id
  saleLeadSn?: string
  followupTypeName?: string
  /** Color of the car that the customer of a purchase lead wants to sell. */
  carBodyColorName?: string
}

/** A request to end a ticket without a deal. */
export interface TicketDefeatDetail extends DefeatDetail, FieldsOfTicket {
  defeatDescription?: string
  /** Mileage in 万公里. */
  drivenDistance?: number | null
}

/** The data that the server copies from the ticket. */
type FieldsOfTicket = Pick<
  Ticket,
  | 'ticketSn'
  | 'regionId'
  | 'regionName'
  | 'storeId'
  | 'storeName'
  | 'customerId'
  | 'customerName'
  | 'customerPhone'
  | 'wxNumber'
  | 'avatarUrl'
  | 'carName'
  | 'firstImage'
  | 'drivingLicenseFrontUrl'
  | 'isConsignment'
  | 'vin'
  | 'plate'
  | 'plateProvinceId'
  | 'provinceName'
  | 'plateCityId'
  | 'plateCityName'
  | 'registrationDate'
  | 'newCarPriceStr'
  | 'brandId'
  | 'seriesId'
  | 'modelId'
  | 'assessDetectionStatus'
  | 'valuationStatus'
  | 'valuationStatusName'
  | 'valuationPrice'
  | 'referenceValuationPrice'
>

export interface DefeatDecision {
  id: Id
  status: ReviewResult
  comments: string
}
