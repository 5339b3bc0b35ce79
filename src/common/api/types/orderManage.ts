import type { Id } from '@/store'
import type { Value } from './common'

export interface UpdatePaymentStatusParams {
  paymentStatus?: Value
  purchaseOrderId?: Id
}

export interface GetRecivePaymentParams {
  action: Value
}

export interface GetPurchaseLogParams {
  purchaseOrderId?: Id
  [field: string]: unknown
}

export interface SaveSaleReceivePaymentParams {
  id: Id
  [field: string]: unknown
}

export interface SaveSaleReceivePaymentStatusParams {
  saleOrderId: Id
  paymentStatus?: Value
}

export interface GetSaleLogParams {
  saleOrderId?: Id
  [field: string]: unknown
}

export interface SaveSaleOrderReceiptVoucherParams {
  id: Id
  receiptVoucherImgList?: unknown
  imageDeleteIds?: unknown
}

export interface AffirmPickUpVehicleParams {
  deliveryVehicleCode?: Value
  isCollection?: Value
  vehicleId?: Id
}

export interface DelApplyPaymentsParams {
  paymentIds: unknown
}

export interface DelApplyCollectionsParams {
  collectionIds: unknown
}

export interface AddReceiptVoucherParams {
  saleOrderId?: Id
  receiptVoucherImgList?: unknown
  imageDeleteIds?: unknown
}

export interface PreCreateContractDetailParams {
  businessId?: Id
  contractType?: Value
}

export interface ContractBusinessesCreateParams {
  account?: Value
  businessId?: Id
  elements?: Value
  signMethod?: Value
  templateId?: Id
  type?: Value
}

export interface ContractBusinessesSignParams {
  contractNumber: Value
}

export interface ContractBusinessesCancelParams {
  contractNumber: Value
  type?: Value
}

export interface GetContractPageParams {
  businessId?: Id
  businessType?: Value
  pageNum?: number
  pageSize?: number
}

export interface GetContractDetailParams {
  contractNumber?: Value
}
