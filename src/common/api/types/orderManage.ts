import type { BrandModelChoice } from './brandModel'
import type { CarPhoto } from './carManage'
import type { FormNumber, Id, ExtensibleRecord } from './common'
import type { CustomerInfo } from './customerManage'
import type { StoredFile } from './fileManage'

/** What orders, their payments and their approvals say of the car. */
export interface CarFields extends ExtensibleRecord {
  vehicleId?: Id
  vehicleName?: string
  firstImage?: string
  vin?: string
  plate?: string
  registrationDate?: string
  /** In km. */
  drivenDistance?: number
  /** A `PurchaseType`. */
  purchaseType?: string
  /** A `SellingType`. */
  suggestedSellingType?: number
}

/** An order in a list. Prices are in 万, the gross profit in 元. */
export interface OrderRow extends CarFields {
  id: Id
  code: string
  purchasePrice?: number
  sellingPrice?: number
  grossProfit?: number
}

export const ContractStatus = {
  none: 0,
  /** The contract is filled in, but the customer hasn't received it. */
  draft: 1,
  /** The customer is signing the contract, or has signed it. */
  sent: 2,
} as const

/** The `paymentType` of a car that the buyer pays with a loan. */
export const paymentByLoan = 1

/** What the details of both kinds of orders have in common. Their prices are in 元. */
interface Order extends CarFields {
  id: Id
  code: string
  title?: string
  storeId?: Id
  customerId?: Id
  customerName?: string
  customerPhone?: string
  customerWechatNumber?: string
  /** 1: a stamp lies over the price. */
  iconType?: number
  isShowApprovalRecord?: boolean
  /** A `ContractStatus`. */
  contractStatus?: number
  contractNumber?: string
  contractSignUrl?: string
  isSigned?: boolean
  perms?: string[]
}

export interface PurchaseOrder extends Order {
  /** "0101" and "0102" are trade-ins. */
  purchaseTypeSecond?: string
  followUserPhone?: string
  /** A `TransferStatus`. */
  purchaseTransferStatus?: number
  /** 1 was returned to its seller, 2 has records of it. */
  isViewPurchaseRecord?: number
  materialImgList?: { url: string; name: string }[]
  payList?: Payment[]
}

export interface SaleOrder extends Order {
  /** 1 by a loan. */
  paymentType?: number
  loanProduct?: string
  /** 1 once the order has all that its approval needs. */
  infoCompleted?: number
  /** Why no collection can be handled now. */
  collectionEjectMessage?: string
  isShowPurchaseRecord?: boolean
  /** A `TransferStatus`. */
  saleTransferStatus?: number
  incomeCostItemList?: IncomeItem[]
  materialImgList?: string[]
}

/** An income beside the price, in 元. */
export interface IncomeItem {
  code: Id
  name: string
  amount: FormNumber
}

/** The car of a purchase order as it was typed in. */
export interface OrderCarForm extends Partial<BrandModelChoice> {
  vin?: string
  plate?: string
  registrationDate?: string
  drivenDistance?: FormNumber
}

/** The form of a purchase order; saved whole, with the fields that no control shows. */
export interface PurchaseOrderForm extends OrderCarForm, ExtensibleRecord {
  id?: Id
  vehicle?: CarFields & { id?: Id }
  purchaseDate?: string
  storeId?: Id
  storeName?: string
  purchasePrice?: FormNumber
  purchaseType?: Id
  /** "0101" and "0102" are trade-ins: the seller takes another car. */
  purchaseTypeSecond?: Id
  isOffsetPrice?: number
  replaceBrandName?: string
  replaceSeriesName?: string
  replaceModelName?: string
  replaceSubsidy?: FormNumber
  /** Stands beside `customerInfo` until the save. */
  customerPhone?: string
  customerInfo: CustomerInfo
  materialImgList: CarPhoto[]
  imageDeleteIds: Id[]
}

/** The same for a sales order; with an `id` it updates that order. */
export interface SaleOrderForm extends ExtensibleRecord {
  id?: Id
  vehicleId: Id
  vehicle?: CarFields & { id?: Id }
  /** 1: the order may still take another car. */
  replaceableVehicle?: number
  /** 1: it was sold by auction, which settles the way of the sale. */
  jchSaleOrder?: number
  /** 17 pays a commission. */
  saleType?: Id
  saleTypeSecond?: Id
  commission?: FormNumber
  transferType?: Id
  sellingDate?: string
  sellingPrice?: FormNumber
  storeId?: Id
  storeName?: string
  /** 1 by a loan. */
  paymentType?: Id
  financeProductId?: Id
  loanProduct?: string
  /** In months. */
  loanTerm?: Id
  loanAmount?: FormNumber
  /** In percent. */
  monthlyInterestRate?: FormNumber
  monthlyPaymentAmount?: FormNumber
  remark?: string
  /** Stands beside `customerInfo` until the save. */
  customerPhone?: string
  customerInfo: CustomerInfo
  incomeCostItemList: IncomeItem[]
  materialImgList: StoredFile[]
  imageDeleteIds: Id[]
}

/** The return of a sold car, in 元. */
export interface SaleReturn extends CarFields {
  isNeedApproval?: boolean
  storeName?: string
}

// Payments to sellers and collections from buyers, in 元

export interface Payment {
  id?: Id
  purchaseOrderId?: Id
  paymentTypeId: Id
  paymentTypeName: string
  amount: FormNumber
  paymentTime: string
  paymentWayId: Id
  paymentWayName: string
  bankCardNumber: string
  bankName: string
  remark?: string
  /** 1: with it everything is paid. */
  isComplete: 0 | 1
  createUser?: string
  createTime?: string
}

/** Of all payments to a seller, or of all collections from a buyer. */
export const PaymentStatus = { complete: 2 } as const

interface PaymentState {
  paid: number
  /** A `PaymentStatus`. */
  paymentStatus: number
  paymentStatusName: string
}

export interface PurchasePayments extends PaymentState {
  purchasePrice: number
  payableAmounts: number
  payList: Payment[]
}

export interface SaleCollections extends PaymentState {
  /** The price of the car. */
  totalAmount: number
  receivableAmount: number
  receiptList: Payment[]
  receiptVoucherImgList?: StoredFile[]
}

// Applications for them

export interface PaymentApplication {
  purchasePrice: number
  payableAmount: number
  paymentStatusName: string
  paymentList: PaymentApplyItem[]
}

export interface PaymentApplyItem {
  id?: Id
  purchaseOrderId: Id
  paymentTypeId: Id
  paymentTypeName: string
  amount: FormNumber
  applyTime: string
}

export interface CollectionApplication {
  sellingPrice: number
  receivableAmount: number
  collectionStatusName: string
  collectionList: CollectionApplyItem[]
  receiptVoucherImgList?: StoredFile[]
}

export interface CollectionApplyItem {
  id?: Id
  saleOrderId: Id
  collectionTypeId: Id
  collectionTypeName: string
  amount: FormNumber
  applyTime: string
}

export interface VoucherForm {
  receiptVoucherImgList: StoredFile[]
  imageDeleteIds: Id[]
}

/** An application as the finance desk reads it. */
export interface AppliedPayment {
  applyUserName: string
  applyTime: string
  itemList: { label: string; value: string }[]
  /** In 万. */
  total: number
  receiptVoucherImgList?: string[]
}

// Electronic contracts

/** Of a purchase as dealer (1) or agent (2), of a sale as dealer (3) or agent (4). */
export type ContractType = 1 | 2 | 3 | 4

export interface Contract {
  contractNumber: string
  /** 0 to 5. */
  status: number
  statusName: string
  isCancel: boolean
  signMethodName: string
  createUser: string
  createTime: string
  /** Where it is signed or read. */
  contractSignUrl?: string
}

/** Who signs: an account of the contract service. */
export interface SignerAccount {
  id: 0
  account: string
  name: string
  mobile: string
  supplierIdType: string
  idNumber: string
  email: string
}

export interface ContractDraft {
  templateId: Id
  elements: ContractElement[]
}

export interface ContractElement {
  type: 'input' | 'textarea' | 'radio' | 'checkbox' | 'date'
  fieldLabel: string
  fieldValue: string | string[]
  isEditable: boolean | number
  isRequired: number
  options?: { label: string }[]
}

export interface NewContract {
  type: ContractType
  businessId: Id
  account: string
  templateId: Id
  /** As the contract's web page returns them. */
  elements: unknown
  signMethod: 2
}
