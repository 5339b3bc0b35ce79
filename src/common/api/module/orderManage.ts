import { del, form, get, pathOnly, post, put, type Fields } from '../endpoint'

export const getPurchaseOrderList = post<object>('erp-manage-order/purchaseOrder/app/getPage')
export const addPurchaseOrder = post<object>('erp-manage-order/purchaseOrder/add')
export const updatePurchaseOrder = post<object>('erp-manage-order/purchaseOrder/update')
export const getPurchaseOrder = get<Fields<'id'>>('erp-manage-order/purchaseOrder/getEditById/{id}', pathOnly)
export const getPurchaseOrderDetail = get<Fields<'id'>>(
  'erp-manage-order/purchaseOrder/app/getDetails/{id}',
  pathOnly,
)
export const getPaymentDetail = get<Fields<'id'>>(
  'erp-manage-order/purchaseFinance/getPayment/{id}',
  pathOnly,
)
export const deletePaymentDetail = del<Fields<'id'>>('erp-manage-order/purchaseFinance/delete/{id}', pathOnly)
export const updatePaymentStatus = post<Fields<'paymentStatus' | 'purchaseOrderId'>>(
  'erp-manage-order/purchaseFinance/updatePaymentStatus',
)
export const savePayment = post<object>('erp-manage-order/purchaseFinance/savePayment')
export const getRecivePayment = get<Fields<'action'>>(
  'erp-manage-config/configRecivePayment/getReceivePayment/{action}',
  pathOnly,
)
export const deletePurchaseOrder = del<Fields<'id'>>(
  'erp-manage-order/purchaseOrder/app/delete/{id}',
  pathOnly,
)
export const getPurchaseLog = get<Fields<'purchaseOrderId'>>('erp-manage-order/purchaseOrderLog/pageList')
export const purchaseOrderList = post<object>('erp-manage-order/purchaseOrder/app/getPage')
export const getSaleOrderList = post<object>('erp-manage-order/v1/saleOrders/app/pageList')
export const saveSaleOrder = post<object>('erp-manage-order/v1/saleOrders/save')
export const getSaleOrderForm = get<Fields<'id'>>('erp-manage-order/v1/saleOrders/{id}/formDetail', pathOnly)
export const getSaleOrderDetail = get<Fields<'id'>>('erp-manage-order/v1/saleOrders/{id}', pathOnly)
export const deleteSaleOrder = del<Fields<'id'>>('erp-manage-order/v1/saleOrders/{id}', pathOnly)
export const getSaleReceivePaymentList = get<Fields<'id'>>(
  'erp-manage-order/v1/saleOrders/{id}/receivePayment',
  pathOnly,
)
export const saveSaleReceivePayment = post<Fields<'id'>>('erp-manage-order/v1/saleOrders/{id}/receivePayment')
export const deleteSaleOrderReceivePayment = del<Fields<'saleOrderId' | 'id'>>(
  'erp-manage-order/v1/saleOrders/{saleOrderId}/receivePayment/{id}',
  pathOnly,
)
export const saveSaleReceivePaymentStatus = put<Fields<'saleOrderId' | 'paymentStatus'>>(
  'erp-manage-order/v1/saleOrders/{saleOrderId}/paymentStatus',
  form,
)
export const getSaleLog = get<Fields<'saleOrderId'>>('erp-manage-order/v1/saleOrderLogs/pageList')
export const getSaleReturnDetail = get<Fields<'id'>>('erp-manage-vehicle/saleReturn/vehicle/{id}', pathOnly)
export const saveSaleReturn = post<object>('erp-manage-vehicle/saleReturn/save')
export const getSaleOrderPurchaseDetail = get<Fields<'id'>>(
  'erp-manage-order/purchaseOrder/getSaleOrderPurchaseDetail/{id}',
  pathOnly,
)
export const getSaleOrderGrossProfit = get<Fields<'id'>>(
  'erp-manage-order/v1/saleOrders/{id}/grossProfit',
  pathOnly,
)
export const saveSaleOrderReceiptVoucher = post<Fields<'id' | 'receiptVoucherImgList' | 'imageDeleteIds'>>(
  'erp-manage-order/v1/saleOrders/{id}/receiptVoucher',
)
export const affirmPickUpVehicle = put<Fields<'deliveryVehicleCode' | 'isCollection' | 'vehicleId'>>(
  'erp-manage-order/v1/saleOrders/affirmPickUpVehicle',
  form,
)
export const purchaseOrderCancelOrder = put<Fields<'purchaseOrderId'>>(
  'erp-manage-order/purchaseOrder/{purchaseOrderId}/cancelOrder',
  form,
)
export const getPaymentApplicationDetail = get<Fields<'purchaseOrderId'>>(
  'erp-manage-order/purchaseOrder/{purchaseOrderId}/paymentApplication',
  form,
)
export const addApplyPayments = post<object>('erp-manage-order/applyPayments')
export const delApplyPayments = del<Fields<'paymentIds'>>(
  'erp-manage-order/applyPayments/{paymentIds}',
  pathOnly,
)
export const updateApplyPayments = post<Fields<'purchaseOrderId'>>(
  'erp-manage-order/purchaseOrder/{purchaseOrderId}/paymentApplication',
  form,
)
export const getCollectionApplicationDetail = get<Fields<'saleOrderId'>>(
  'erp-manage-order/v1/saleOrders/{saleOrderId}/collectionApplication',
  pathOnly,
)
export const updateCollectionApplicationDetail = post<Fields<'saleOrderId'>>(
  'erp-manage-order/v1/saleOrders/{saleOrderId}/collectionApplication',
  pathOnly,
)
export const addApplyCollections = post<object>('erp-manage-order/applyCollections')
export const delApplyCollections = del<Fields<'collectionIds'>>(
  'erp-manage-order/applyCollections/{collectionIds}',
  pathOnly,
)
export const addReceiptVoucher = post<Fields<'saleOrderId' | 'receiptVoucherImgList' | 'imageDeleteIds'>>(
  'erp-manage-order/applyCollections/receiptVoucher',
)
export const getApplyCollectionDetail = get<Fields<'saleOrderId'>>(
  'erp-manage-order/applyCollections/detail',
  form,
)
export const getApplyPaymentDetail = get<Fields<'purchaseOrderId'>>(
  'erp-manage-order/applyPayments/detail',
  form,
)
export const saveUserAccount = post<object>('erp-manage-order/contractAccount/saveUserAccount')
export const preCreateContractDetail = get<Fields<'businessId' | 'contractType'>>(
  'erp-manage-order/contractBusinesses/preCreateContractDetail',
  form,
)
export const contractBusinessesCreate = post<
  Fields<'account' | 'businessId' | 'elements' | 'signMethod' | 'templateId' | 'type'>
>('erp-manage-order/contractBusinesses/create')
export const contractBusinessesSign = put<Fields<'contractNumber'>>(
  'erp-manage-order/contractBusinesses/{contractNumber}/sign',
  form,
)
export const contractBusinessesCancel = put<Fields<'contractNumber' | 'type'>>(
  'erp-manage-order/contractBusinesses/{contractNumber}/cancel',
  form,
)
export const getContractPage = get<Fields<'businessId' | 'businessType' | 'pageNum' | 'pageSize'>>(
  'erp-manage-order/contractBusinesses/page',
  form,
)
export const getContractDetail = get<Fields<'contractNumber'>>(
  'erp-manage-order/contractBusinesses/contractDetail',
  form,
)
