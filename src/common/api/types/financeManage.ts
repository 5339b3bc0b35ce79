import type { ReconditioningRecord } from './carManage'
import type { Id } from './common'
import type { Payment, CarFields } from './orderManage'

/**
 * The payments, collections or costs of a car in a list. Payments and collections are in 万. Costs and the gross
 * profit are in 元.
 */
export interface FinanceRow extends CarFields {
  id: Id
  totalAmount?: number
  paidAmount?: number
  receivedAmount?: number
  grossProfit?: number
  perms?: string[]
  /** Columns of the view that replace fields of the row with the same name. */
  fixedDataList?: { fieldName: string; fieldValue: unknown }[]
}

/** An order, as the finance staff sees it. Total amounts are in 万, single payments in 元. */
interface Finance extends CarFields {
  title?: string
  code?: string
  customerName?: string
  customerPhone?: string
  customerWechatNumber?: string
  /** 1 if a stamp is shown over the amounts. */
  iconType?: number
  totalAmount?: number
  perms?: string[]
}

export interface PurchaseFinance extends Finance {
  purchaseOrderId?: Id
  paidAmount?: number
  payList?: Payment[]
}

export interface SaleFinance extends Finance {
  saleOrderId?: Id
  receivedAmount?: number
  receiptList?: Payment[]
  receiptVoucherImgList?: string[]
  /** The reason why the user can't enter a collection now. */
  collectionEjectMessage?: string
}

/** The costs of a car in 元. */
export interface CarCosts extends CarFields {
  totalAmount?: number
  maintenanceCostData?: CostList<ReconditioningRecord>
  purchaseTransferFeeData?: CostList<TransferCost>
  saleTransferFeeData?: CostList<TransferCost>
  otherFeeData?: CostList<OtherCost>
}

export interface CostList<Entry> {
  totalAmount: number
  list?: Entry[]
}

/** The staff member who has entered a cost, and the time. */
interface EntryInfo {
  createUser?: string
  createTime?: string
  remark?: string
}

export interface TransferCost extends EntryInfo {
  transferFee?: number
  /** Fee of the agent who has handled the transfer. */
  transferWaitingFee?: number
  transferor?: string
  transferTime?: string
  receiptVoucherImgList?: string[]
}

export interface OtherCost extends EntryInfo {
  itemList?: { label: string; value: number; typeName: string }[]
  picUrlList?: string[]
}
