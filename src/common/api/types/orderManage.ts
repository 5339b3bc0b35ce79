import type { BrandModelChoice } from './brandModel'
import type { CarPhoto, TradeInForm } from './carManage'
import type { CodeOf, CreationInfo, FormNumber, Id } from './common'
import type { CustomerInfo } from './customerManage'
import type { StoredFile } from './fileManage'

/** The car in the record of an order, payment or approval. */
export interface CarFields {
  vehicleName?: string
  firstImage?: string
  vin?: string
  plate?: string
  registrationDate?: string
  /** Mileage in km. */
  drivenDistance?: number
}

/** An order in a list. Prices are in 万, the gross profit in 元. */
export interface OrderRow extends CarFields, CreationInfo {
  id: Id
  code: string
  storeName?: string
  /** One of the codes in `PurchaseType`. */
  purchaseType?: string
  paymentStatusName?: string
  purchaseReturnStatusName?: string
  saleReturnStatusName?: string
  /** Only purchase orders have this price. */
  purchasePrice?: number
  /** Only sales orders have the following fields. `suggestedSellingType` is one of the codes in `SellingType`. */
  suggestedSellingType?: number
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

/** The fields that purchase orders and sales orders have in common. Prices are in 元. */
interface Order extends CarFields, CreationInfo {
  id: Id
  code: string
  title?: string
  storeId?: Id
  storeName?: string
  vehicleId?: Id
  /** One of the codes in `PurchaseType`. */
  purchaseType?: string
  customerId?: Id
  customerName?: string
  customerPhone?: string
  customerWechatNumber?: string
  /** Number of the customer's identity card. */
  idNumber?: string
  /** 1 if a stamp is shown over the price. */
  iconType?: number
  isShowApprovalRecord?: boolean
  /** One of the codes in `ContractStatus`. */
  contractStatus?: number
  contractNumber?: string
  contractSignUrl?: string
  isSigned?: boolean
  perms?: string[]
}

/** The data of a trade-in: the seller of a car takes another car in return. */
export interface TradeIn {
  /** Model of the car that the seller takes. */
  replaceVehicleName?: string
  /** "是" if the price of the bought car is deducted from the price of the car that the seller takes, otherwise "否". */
  isOffsetPriceName?: string
  /** The manufacturer's subsidy in 元. */
  replaceSubsidy?: number
}

export interface PurchaseOrder extends Order, TradeIn {
  customerAddress?: string
  purchasePrice?: number
  purchaseDate?: string
  purchaseTypeName?: string
  /** The codes in `tradeInTypes` mean a trade-in. */
  purchaseTypeSecond?: string
  /** The appraiser of the car. */
  followUser?: string
  followUserPhone?: string
  /** One of the codes in `TransferStatus`. */
  purchaseTransferStatus?: number
  purchaseTransferStatusName?: string
  /** One of the codes in `PurchaseReturnStatus`, or 0 if the car was not returned. */
  isViewPurchaseRecord?: number
  purchaseReturnReason?: string
  materialImgList?: { url: string; name: string }[]
  payList?: Payment[]
}

/** What the dealer and the buyer of a car have agreed. Prices are in 元. */
export interface SaleTerms {
  sellingPrice?: number
  /** The commission for a sale by auction. */
  commission?: number
  /** Sum of the amounts in `incomeCostItemList`. */
  incomeCostAmount?: number
  /** The extra income, such as the commission for a loan. */
  incomeCostItemList?: { name: string; amount?: number | null }[] | null
  /** Who handles the transfer of the car: the dealer or the buyer. */
  transferTypeName?: string
  saleTypeName?: string
  saleTypeSecondName?: string
  paymentTypeName?: string
}

export interface SaleOrder extends Order, SaleTerms {
  /** Sum of the price, the commission and the extra income. */
  totalAmount?: number
  estimatedGrossProfit?: number
  /** One of the codes in `SellingType`. */
  suggestedSellingType?: number
  sellingDate?: string
  sellerName?: string
  sellerPhone?: string
  remark?: string
  /** How the buyer pays. `paymentByLoan` means with a loan. */
  paymentType?: number
  loanProduct?: string
  /** Length of the loan in months. */
  loanTerm?: number
  loanAmount?: number
  /** Monthly interest rate in percent. */
  monthlyInterestRate?: number
  monthlyPaymentAmount?: number
  /** 1 if the order contains all data that its approval requires. */
  infoCompleted?: number
  /** The reason why the user can't enter a collection now. */
  collectionEjectMessage?: string
  isShowPurchaseRecord?: boolean
  saleReturnReason?: string
  /** One of the codes in `TransferStatus`. */
  saleTransferStatus?: number
  saleTransferStatusName?: string
  materialImgList?: string[]
}

/** How the dealer has bought a car that is sold now. Prices are in 万. */
export interface SoldCarPurchase
  extends Omit<CarFields, 'registrationDate'>, Omit<TradeIn, 'replaceSubsidy'> {
  /** Number of the purchase order. */
  code?: string
  createTime?: string
  purchaseDate?: string
  purchaseTypeName?: string
  valuationPrice?: number
  purchasePrice?: number
}

/** An extra income of an order, such as the commission for a loan. The amount is in 元. */
export interface IncomeItem {
  code: Id
  name: string
  amount: FormNumber
}

/** The data of the car that the user enters for a purchase order. */
export interface OrderCarForm extends Partial<BrandModelChoice> {
  vin?: string
  plate?: string
  registrationDate?: string
  /** Mileage in km. */
  drivenDistance?: FormNumber
}

/** The car that the form of an order shows. A car that the user has entered for a purchase has no `id` yet. */
export interface OrderFormCar {
  id?: Id
  /** Only in sales orders. A purchase order has the brand, series and model of its car in fields of its own. */
  name?: string
  firstImage?: string
  vin?: string
  plate?: string
  registrationDate?: string
  /** Mileage in km. */
  drivenDistance?: FormNumber
}

/**
 * The form of a purchase order. It is saved completely, including the fields that the form doesn't show.
 * Amounts are in 元.
 */
export interface PurchaseOrderForm extends OrderCarForm, TradeInForm {
  id?: Id
  vehicle?: OrderFormCar
  purchaseDate?: string
  storeId?: Id
  storeName?: string
  purchasePrice?: FormNumber
  purchaseType?: Id
  /** Phone number that the user enters. When the form is saved, it is copied into `customerInfo`. */
  customerPhone?: string
  customerInfo: CustomerInfo
  materialImgList: CarPhoto[]
  imageDeleteIds: Id[]
}

/** The `saleType` of a sale for which the dealer pays a commission. */
export const saleWithCommission = 17

/**
 * The form of a sales order. Without an `id` it creates an order, otherwise it updates the existing one. It is saved
 * completely, including the fields that the form doesn't show. Amounts are in 元.
 */
export interface SaleOrderForm {
  id?: Id
  vehicleId: Id
  vehicle?: OrderFormCar
  /** 1 if the user can still choose another car for the order. */
  replaceableVehicle?: number
  /** 1 if the car was sold by auction. In this case, the user can't change the type of the sale. */
  jchSaleOrder?: number
  /** The type of the sale. With `saleWithCommission` the form contains a commission. */
  saleType?: Id
  saleTypeSecond?: Id
  commission?: FormNumber
  transferType?: Id
  sellingDate?: string
  sellingPrice?: FormNumber
  storeId?: Id
  storeName?: string
  /** How the buyer pays. `paymentByLoan` means with a loan. */
  paymentType?: Id
  financeProductId?: Id
  loanProduct?: string
  /** Length of the loan in months. */
  loanTerm?: Id
  loanAmount?: FormNumber
  /** Monthly interest rate in percent. */
  monthlyInterestRate?: FormNumber
  monthlyPaymentAmount?: FormNumber
  remark?: string
  /** Phone number that the user enters. When the form is saved, it is copied into `customerInfo`. */
  customerPhone?: string
  customerInfo: CustomerInfo
  incomeCostItemList: IncomeItem[]
  materialImgList: StoredFile[]
  imageDeleteIds: Id[]
}

/** Who has broken the contract of a returned car, and how much they must pay. Amounts are in 元. */
export interface ContractBreach {
  defaultingName: string
  paymentAmount: number
  defaultingAmount: number
  returnDate: string
}

/**
 * A car that is returned to its seller or by its buyer. The fields about the return are missing until a staff member has
 * applied for it.
 */
export interface CarReturn extends CarFields, Partial<ContractBreach> {
  storeName?: string
  /** Whether the return needs an approval. */
  isNeedApproval?: boolean
  returnTypeName?: string
  /** Name of the applicant. */
  applyer?: string
  vehicleProblems?: string
  reason?: string
  remark?: string
}

/** A sold car that the buyer returns. Prices are in 元. */
export interface SaleReturn extends CarReturn {
  /** The buyer. */
  closingTheDealUser?: string
  /** Remark of the sales order. */
  closingTheDealRemark?: string
  sellingDate?: string
  sellingPrice?: number
  /** Total of the sales order. */
  totalAmount?: number
  totalGeneralCost?: number
  totalDerivedCost?: number
  totalDerivedIncome?: number
  saleTypeName?: string
  transferTypeName?: string
  saleReturnStatusName?: string
}

// Payments to sellers and collections from buyers. Amounts are in 元.

export interface Payment extends CreationInfo {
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
  /** 1 if the complete price is paid with this payment. */
  isComplete: 0 | 1
}

/** Whether an order is completely paid: by the dealer for a purchase, by the buyer for a sale. */
export const PaymentStatus = { complete: 2 } as const

interface PaymentState {
  paid: number
  /** One of the codes in `PaymentStatus`. */
  paymentStatus: number
  paymentStatusName: string
}

export interface PurchasePayments extends PaymentState {
  purchasePrice: number
  payableAmounts: number
  payList: Payment[]
}

export interface SaleCollections extends PaymentState {
  /** Price of the car. */
  totalAmount: number
  receivableAmount: number
  receiptList: Payment[]
  receiptVoucherImgList?: StoredFile[]
}

// Payment applications and collection applications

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

/** A payment application or collection application, as the finance staff sees it. */
export interface AppliedPayment {
  applyUserName: string
  applyTime: string
  itemList: { label: string; value: string }[]
  /** Sum of the amounts in 万. */
  total: number
  receiptVoucherImgList?: string[]
}

// Electronic contracts

/** Whether a contract is about a purchase or a sale, and whether the institution signs it as dealer or agent. */
export const ContractType = {
  purchaseAsDealer: 1,
  purchaseAsAgent: 2,
  saleAsDealer: 3,
  saleAsAgent: 4,
} as const
export type ContractType = CodeOf<typeof ContractType>

/** The kind of order to which a contract belongs. */
export const ContractOrderType = { purchase: 1, sale: 2 } as const
export type ContractOrderType = CodeOf<typeof ContractOrderType>

/** When a contract is cancelled: before or during the signing, or later on the screen of its order. */
export const ContractCancellation = { beforeSigning: 1, duringSigning: 2, fromOrder: '-1' } as const
export type ContractCancellation = CodeOf<typeof ContractCancellation>

export interface Contract {
  contractNumber: string
  /** Code of the status, from 0 to 5. */
  status: number
  statusName: string
  isCancel: boolean
  signMethodName: string
  createUser: string
  createTime: string
  /** URL of the page where the contract is signed or shown. */
  contractSignUrl?: string
}

/** The account on the contract server with which the customer signs. */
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
  /** The fields of the contract, as its web page returns them. */
  elements: unknown
  signMethod: 2
}
