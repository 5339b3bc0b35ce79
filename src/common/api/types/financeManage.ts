import type { ReconditioningItem } from './carManage'
import type { CreationInfo, Id } from './common'
import type { CarFields, Payment, TradeIn } from './orderManage'

/**
 * The payments, collections or costs of a car in a list. Payments and collections are in 万. Costs and the gross
 * profit are in 元.
 */
export interface FinanceRow extends CarFields, CreationInfo {
  id: Id
  storeName?: string
  /** Number of the order. Missing for the costs of a car. */
  code?: string
  /** Whether the order is paid. Missing for the costs of a car. */
  statusName?: string
  totalAmount?: number
  paidAmount?: number
  receivedAmount?: number
  grossProfit?: number
  perms?: string[]
  /** Columns of the view that replace fields of the row with the same name. */
  fixedDataList?: { fieldName: string; fieldValue: unknown }[]
}

/** An order, as the finance staff sees it. Total amounts are in 万, single payments in 元. */
interface Finance extends CarFields, CreationInfo {
  title?: string
  /** Number of the order. */
  code?: string
  storeName?: string
  customerName?: string
  customerPhone?: string
  customerWechatNumber?: string
  /** 1 if a stamp is shown over the amounts. */
  iconType?: number
  totalAmount?: number
  perms?: string[]
}

export interface PurchaseFinance extends Finance, TradeIn {
  purchaseOrderId?: Id
  purchaseDate?: string
  purchaseTypeName?: string
  /** The staff member who has bought the car. */
  purchaserName?: string
  purchaserPhoneNumber?: string
  /** Bank account of the seller. */
  bankCardNumber?: string
  bankName?: string
  /** Price in 万 at which the car was valued. */
  valuationPrice?: number
  /** Price in 万 for which the dealer has bought the car. */
  purchasePrice?: number
  paidAmount?: number
  payList?: Payment[]
}

export interface SaleFinance extends Finance {
  saleOrderId?: Id
  customerAddress?: string
  sellingDate?: string
  sellerName?: string
  sellerPhone?: string
  transferTypeName?: string
  saleTypeName?: string
  paymentTypeName?: string
  receivedAmount?: number
  receiptList?: Payment[]
  receiptVoucherImgList?: string[]
  /** The reason why the user can't enter a collection now. */
  collectionEjectMessage?: string
}

/** The costs of a car in 元. */
export interface CarCosts extends CarFields {
  storeName?: string
  createTime?: string
  /** Sum of the following four amounts. */
  totalAmount?: number
  /** Costs of reconditioning. */
  maintenanceCost?: number
  purchaseTransferFee?: number
  saleTransferFee?: number
  otherFee?: number
  maintenanceCostData?: CostList<ReconditioningCost>
  purchaseTransferFeeData?: CostList<TransferCost>
  saleTransferFeeData?: CostList<TransferCost>
  otherFeeData?: CostList<OtherCost>
}

export interface CostList<Entry> {
  totalAmount: number
  list?: Entry[]
}

export interface ReconditioningCost extends CreationInfo {
  /** `typeName` is the kind of work. */
  itemList: (ReconditioningItem & { typeName?: string })[]
}

export interface TransferCost extends CreationInfo {
  transferFee?: number
  /** Fee of the agent who has handled the transfer. */
  transferWaitingFee?: number
  transferor?: string
  transferTime?: string
  receiptVoucherImgList?: string[]
  remark?: string
}

export interface OtherCost extends CreationInfo {
  itemList?: { label: string; value: number; typeName: string }[]
  picUrlList?: string[]
  remark?: string
}
