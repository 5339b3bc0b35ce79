import { del, form, get, pathOnly, post, put } from '../endpoint'
import type { By, ById, ListData, OpenRecord } from '../types/common'
import type {
  AddReceiptVoucherParams,
  AffirmPickUpVehicleParams,
  ContractBusinessesCancelParams,
  ContractBusinessesCreateParams,
  ContractBusinessesSignParams,
  DelApplyCollectionsParams,
  DelApplyPaymentsParams,
  GetContractDetailParams,
  GetContractPageParams,
  GetPurchaseLogParams,
  GetRecivePaymentParams,
  GetSaleLogParams,
  PreCreateContractDetailParams,
  SaveSaleOrderReceiptVoucherParams,
  SaveSaleReceivePaymentParams,
  SaveSaleReceivePaymentStatusParams,
  UpdatePaymentStatusParams,
} from '../types/orderManage'

export const getPurchaseOrderList = post<object, OpenRecord[]>('erp-manage-order/purchaseOrder/app/getPage')
export const addPurchaseOrder = post<object>('erp-manage-order/purchaseOrder/add')
export const updatePurchaseOrder = post<object>('erp-manage-order/purchaseOrder/update')
export const getPurchaseOrder = get<ById, OpenRecord>(
  'erp-manage-order/purchaseOrder/getEditById/{id}',
  pathOnly,
)
export const getPurchaseOrderDetail = get<ById, OpenRecord>(
  'erp-manage-order/purchaseOrder/app/getDetails/{id}',
  pathOnly,
)
export const getPaymentDetail = get<ById, OpenRecord>(
  'erp-manage-order/purchaseFinance/getPayment/{id}',
  pathOnly,
)
export const deletePaymentDetail = del<ById>('erp-manage-order/purchaseFinance/delete/{id}', pathOnly)
export const updatePaymentStatus = post<UpdatePaymentStatusParams>(
  'erp-manage-order/purchaseFinance/updatePaymentStatus',
)
export const savePayment = post<object>('erp-manage-order/purchaseFinance/savePayment')
export const getRecivePayment = get<GetRecivePaymentParams, OpenRecord>(
  'erp-manage-config/configRecivePayment/getReceivePayment/{action}',
  pathOnly,
)
export const deletePurchaseOrder = del<ById>('erp-manage-order/purchaseOrder/app/delete/{id}', pathOnly)
export const getPurchaseLog = get<GetPurchaseLogParams, OpenRecord[]>(
  'erp-manage-order/purchaseOrderLog/pageList',
)
export const purchaseOrderList = post<object, OpenRecord[]>('erp-manage-order/purchaseOrder/app/getPage')
export const getSaleOrderList = post<object, OpenRecord[]>('erp-manage-order/v1/saleOrders/app/pageList')
export const saveSaleOrder = post<object>('erp-manage-order/v1/saleOrders/save')
export const getSaleOrderForm = get<ById, OpenRecord>(
  'erp-manage-order/v1/saleOrders/{id}/formDetail',
  pathOnly,
)
export const getSaleOrderDetail = get<ById, OpenRecord>('erp-manage-order/v1/saleOrders/{id}', pathOnly)
export const deleteSaleOrder = del<ById>('erp-manage-order/v1/saleOrders/{id}', pathOnly)
export const getSaleReceivePaymentList = get<ById, OpenRecord>(
  'erp-manage-order/v1/saleOrders/{id}/receivePayment',
  pathOnly,
)
export const saveSaleReceivePayment = post<SaveSaleReceivePaymentParams>(
  'erp-manage-order/v1/saleOrders/{id}/receivePayment',
)
export const deleteSaleOrderReceivePayment = del<By<'saleOrderId' | 'id'>>(
  'erp-manage-order/v1/saleOrders/{saleOrderId}/receivePayment/{id}',
  pathOnly,
)
export const saveSaleReceivePaymentStatus = put<SaveSaleReceivePaymentStatusParams>(
  'erp-manage-order/v1/saleOrders/{saleOrderId}/paymentStatus',
  form,
)
export const getSaleLog = get<GetSaleLogParams, OpenRecord[]>('erp-manage-order/v1/saleOrderLogs/pageList')
export const getSaleReturnDetail = get<ById, OpenRecord>(
  'erp-manage-vehicle/saleReturn/vehicle/{id}',
  pathOnly,
)
export const saveSaleReturn = post<object>('erp-manage-vehicle/saleReturn/save')
export const getSaleOrderPurchaseDetail = get<ById, OpenRecord>(
  'erp-manage-order/purchaseOrder/getSaleOrderPurchaseDetail/{id}',
  pathOnly,
)
export const getSaleOrderGrossProfit = get<ById, OpenRecord>(
  'erp-manage-order/v1/saleOrders/{id}/grossProfit',
  pathOnly,
)
export const saveSaleOrderReceiptVoucher = post<SaveSaleOrderReceiptVoucherParams>(
  'erp-manage-order/v1/saleOrders/{id}/receiptVoucher',
)
export const affirmPickUpVehicle = put<AffirmPickUpVehicleParams>(
  'erp-manage-order/v1/saleOrders/affirmPickUpVehicle',
  form,
)
export const purchaseOrderCancelOrder = put<By<'purchaseOrderId'>>(
  'erp-manage-order/purchaseOrder/{purchaseOrderId}/cancelOrder',
  form,
)
export const getPaymentApplicationDetail = get<By<'purchaseOrderId'>, OpenRecord>(
  'erp-manage-order/purchaseOrder/{purchaseOrderId}/paymentApplication',
  form,
)
export const addApplyPayments = post<object>('erp-manage-order/applyPayments')
export const delApplyPayments = del<DelApplyPaymentsParams>(
  'erp-manage-order/applyPayments/{paymentIds}',
  pathOnly,
)
export const updateApplyPayments = post<By<'purchaseOrderId'>>(
  'erp-manage-order/purchaseOrder/{purchaseOrderId}/paymentApplication',
  form,
)
export const getCollectionApplicationDetail = get<By<'saleOrderId'>, OpenRecord>(
  'erp-manage-order/v1/saleOrders/{saleOrderId}/collectionApplication',
  pathOnly,
)
export const updateCollectionApplicationDetail = post<By<'saleOrderId'>>(
  'erp-manage-order/v1/saleOrders/{saleOrderId}/collectionApplication',
  pathOnly,
)
export const addApplyCollections = post<object>('erp-manage-order/applyCollections')
export const delApplyCollections = del<DelApplyCollectionsParams>(
  'erp-manage-order/applyCollections/{collectionIds}',
  pathOnly,
)
export const addReceiptVoucher = post<AddReceiptVoucherParams>(
  'erp-manage-order/applyCollections/receiptVoucher',
)
export const getApplyCollectionDetail = get<Partial<By<'saleOrderId'>>, OpenRecord>(
  'erp-manage-order/applyCollections/detail',
  form,
)
export const getApplyPaymentDetail = get<Partial<By<'purchaseOrderId'>>, OpenRecord>(
  'erp-manage-order/applyPayments/detail',
  form,
)
export const saveUserAccount = post<object>('erp-manage-order/contractAccount/saveUserAccount')
export const preCreateContractDetail = get<PreCreateContractDetailParams, OpenRecord>(
  'erp-manage-order/contractBusinesses/preCreateContractDetail',
  form,
)
export const contractBusinessesCreate = post<ContractBusinessesCreateParams, OpenRecord>(
  'erp-manage-order/contractBusinesses/create',
)
export const contractBusinessesSign = put<ContractBusinessesSignParams, OpenRecord>(
  'erp-manage-order/contractBusinesses/{contractNumber}/sign',
  form,
)
export const contractBusinessesCancel = put<ContractBusinessesCancelParams>(
  'erp-manage-order/contractBusinesses/{contractNumber}/cancel',
  form,
)
export const getContractPage = get<GetContractPageParams, ListData>(
  'erp-manage-order/contractBusinesses/page',
  form,
)
export const getContractDetail = get<GetContractDetailParams, OpenRecord>(
  'erp-manage-order/contractBusinesses/contractDetail',
  form,
)
