import type { ReconditioningRecord } from './carManage'
import type { Id } from './common'
import type { Payment, CarFields } from './orderManage'

/** A payment, collection or expense record in a list. Amounts are in 万, expenses and the gross profit in 元. */
export interface FinanceRow extends CarFields {
  id: Id
  totalAmount?: number
  paidAmount?: number
  receivedAmount?: number
  grossProfit?: number
  perms?: string[]
  /** The columns of the view, to be laid over the row. */
  fixedDataList?: { fieldName: string; fieldValue: unknown }[]
}

/** What the finance desk sees of an order. Amounts are in 万, its single payments in 元. */
interface Finance extends CarFields {
  title?: string
  code?: string
  customerName?: string
  customerPhone?: string
  customerWechatNumber?: string
  /** 1: a stamp lies over the amounts. */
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
  /** Why no collection can be handled now. */
  collectionEjectMessage?: string
}

/** What was spent on a car, in 元. */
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

/** Who entered it, and when. */
interface Entered {
  createUser?: string
  createTime?: string
  remark?: string
}

export interface TransferCost extends Entered {
  transferFee?: number
  /** For the agent. */
  transferWaitingFee?: number
  transferor?: string
  transferTime?: string
  receiptVoucherImgList?: string[]
}

export interface OtherCost extends Entered {
  itemList?: { label: string; value: number; typeName: string }[]
  picUrlList?: string[]
}
