import type { DictionaryItem } from '@/common/api/types/configManage'
import { del, asForm, get, pathOnly, post, put } from '../endpoint'
import type { GrossProfit, PurchaseReturnForm } from '../types/carManage'
import type {
  IdFields,
  WithId,
  CustomerQuery,
  ListData,
  ConfigurableListQuery,
  LogRow,
  RecordTabQuery,
} from '../types/common'
import type {
  AppliedPayment,
  CollectionApplication,
  CollectionApplyItem,
  Contract,
  ContractCancellation,
  ContractDraft,
  ContractOrderType,
  ContractType,
  NewContract,
  OrderRow,
  Payment,
  PaymentApplication,
  PaymentApplyItem,
  PurchaseOrder,
  PurchaseOrderForm,
  PurchasePayments,
  SaleCollections,
  SaleOrder,
  SaleOrderForm,
  SaleReturn,
  SignerAccount,
  SoldCarPurchase,
  VoucherForm,
} from '../types/orderManage'

// Purchase orders

export const getPurchaseOrderList = post<ConfigurableListQuery, OrderRow[]>(
  'erp-manage-order/purchaseOrder/app/getPage',
)
export const purchaseOrderList = post<CustomerQuery, OrderRow[]>('erp-manage-order/purchaseOrder/app/getPage')
export const getPurchaseOrderDetail = get<WithId, PurchaseOrder>(
  'erp-manage-order/purchaseOrder/app/getDetails/{id}',
  pathOnly,
)
export const getPurchaseOrder = get<WithId, PurchaseOrderForm>(
  'erp-manage-order/purchaseOrder/getEditById/{id}',
  pathOnly,
)
export const addPurchaseOrder = post<PurchaseOrderForm>('erp-manage-order/purchaseOrder/add')
export const updatePurchaseOrder = post<PurchaseOrderForm>('erp-manage-order/purchaseOrder/update')
export const purchaseOrderCancelOrder = put<IdFields<'purchaseOrderId'>>(
  'erp-manage-order/purchaseOrder/{purchaseOrderId}/cancelOrder',
  asForm,
)
export const deletePurchaseOrder = del<WithId>('erp-manage-order/purchaseOrder/app/delete/{id}', pathOnly)
export const getPurchaseLog = get<RecordTabQuery<'purchaseOrderId'>, LogRow[]>(
  'erp-manage-order/purchaseOrderLog/pageList',
)

// Sales orders

export const getSaleOrderList = post<ConfigurableListQuery, OrderRow[]>(
  'erp-manage-order/v1/saleOrders/app/pageList',
)
export const getSaleOrderDetail = get<WithId, SaleOrder>('erp-manage-order/v1/saleOrders/{id}', pathOnly)
export const getSaleOrderForm = get<WithId, SaleOrderForm>(
  'erp-manage-order/v1/saleOrders/{id}/formDetail',
  pathOnly,
)
export const saveSaleOrder = post<SaleOrderForm>('erp-manage-order/v1/saleOrders/save')
/** Cancels the order, although the name says "delete". */
export const deleteSaleOrder = del<WithId>('erp-manage-order/v1/saleOrders/{id}', pathOnly)
export const getSaleLog = get<RecordTabQuery<'saleOrderId'>, LogRow[]>(
  'erp-manage-order/v1/saleOrderLogs/pageList',
)
export const getSaleOrderGrossProfit = get<WithId, GrossProfit>(
  'erp-manage-order/v1/saleOrders/{id}/grossProfit',
  pathOnly,
)
/** Loads how a sold car was purchased. `id` is the id of the car. */
export const getSaleOrderPurchaseDetail = get<WithId, SoldCarPurchase>(
  'erp-manage-order/purchaseOrder/getSaleOrderPurchaseDetail/{id}',
  pathOnly,
)
/** Loads the data of a sold car that the buyer returns. `id` is the id of the sales order. */
export const getSaleReturnDetail = get<WithId, SaleReturn>(
  'erp-manage-vehicle/saleReturn/vehicle/{id}',
  pathOnly,
)
export const saveSaleReturn = post<PurchaseReturnForm & IdFields<'saleOrderId'>>(
  'erp-manage-vehicle/saleReturn/save',
)
/**
 * Confirms that the buyer has picked up a car from the auction. `isCollection` 1 also records that the price was
 * paid.
 */
export const affirmPickUpVehicle = put<
  IdFields<'vehicleId'> & { deliveryVehicleCode: string; isCollection: 0 | 1 }
>('erp-manage-order/v1/saleOrders/affirmPickUpVehicle', asForm)

// Payments to sellers and collections from buyers

/** Loads the types of payments (action "pay") or collections ("sale") that the user can choose. */
export const getRecivePayment = get<{ action: 'pay' | 'sale' }, DictionaryItem[]>(
  'erp-manage-config/configRecivePayment/getReceivePayment/{action}',
  pathOnly,
)
/** Loads the payments of a purchase order. `id` is the id of the order. */
export const getPaymentDetail = get<WithId, PurchasePayments>(
  'erp-manage-order/purchaseFinance/getPayment/{id}',
  pathOnly,
)
export const savePayment = post<Payment>('erp-manage-order/purchaseFinance/savePayment')
export const deletePaymentDetail = del<WithId>('erp-manage-order/purchaseFinance/delete/{id}', pathOnly)
export const updatePaymentStatus = post<IdFields<'purchaseOrderId'> & { paymentStatus: 2 }>(
  'erp-manage-order/purchaseFinance/updatePaymentStatus',
)
export const getSaleReceivePaymentList = get<WithId, SaleCollections>(
  'erp-manage-order/v1/saleOrders/{id}/receivePayment',
  pathOnly,
)
/** Saves a collection from a buyer. `id` is the id of the sales order. */
export const saveSaleReceivePayment = post<Payment & WithId>(
  'erp-manage-order/v1/saleOrders/{id}/receivePayment',
)
export const deleteSaleOrderReceivePayment = del<IdFields<'saleOrderId' | 'id'>>(
  'erp-manage-order/v1/saleOrders/{saleOrderId}/receivePayment/{id}',
  pathOnly,
)
export const saveSaleReceivePaymentStatus = put<IdFields<'saleOrderId'> & { paymentStatus: 2 }>(
  'erp-manage-order/v1/saleOrders/{saleOrderId}/paymentStatus',
  asForm,
)
export const saveSaleOrderReceiptVoucher = post<WithId & VoucherForm>(
  'erp-manage-order/v1/saleOrders/{id}/receiptVoucher',
)

// Payment applications and collection applications. If an endpoint accepts several ids, they are joined by commas.

export const getPaymentApplicationDetail = get<IdFields<'purchaseOrderId'>, PaymentApplication>(
  'erp-manage-order/purchaseOrder/{purchaseOrderId}/paymentApplication',
  asForm,
)
export const addApplyPayments = post<PaymentApplyItem>('erp-manage-order/applyPayments')
export const delApplyPayments = del<IdFields<'paymentIds'>>(
  'erp-manage-order/applyPayments/{paymentIds}',
  pathOnly,
)
/** Sends the payment application of an order to the finance staff. */
export const updateApplyPayments = post<IdFields<'purchaseOrderId'>>(
  'erp-manage-order/purchaseOrder/{purchaseOrderId}/paymentApplication',
  asForm,
)
export const getApplyPaymentDetail = get<IdFields<'purchaseOrderId'>, AppliedPayment>(
  'erp-manage-order/applyPayments/detail',
  asForm,
)
export const getCollectionApplicationDetail = get<IdFields<'saleOrderId'>, CollectionApplication>(
  'erp-manage-order/v1/saleOrders/{saleOrderId}/collectionApplication',
  pathOnly,
)
export const addApplyCollections = post<CollectionApplyItem>('erp-manage-order/applyCollections')
export const delApplyCollections = del<IdFields<'collectionIds'>>(
  'erp-manage-order/applyCollections/{collectionIds}',
  pathOnly,
)
export const addReceiptVoucher = post<IdFields<'saleOrderId'> & VoucherForm>(
  'erp-manage-order/applyCollections/receiptVoucher',
)
/** Sends the collection application of an order to the finance staff. */
export const updateCollectionApplicationDetail = post<IdFields<'saleOrderId'>>(
  'erp-manage-order/v1/saleOrders/{saleOrderId}/collectionApplication',
  pathOnly,
)
export const getApplyCollectionDetail = get<IdFields<'saleOrderId'>, AppliedPayment>(
  'erp-manage-order/applyCollections/detail',
  asForm,
)

// Electronic contracts

export const saveUserAccount = post<SignerAccount>('erp-manage-order/contractAccount/saveUserAccount')
export const preCreateContractDetail = get<
  IdFields<'businessId'> & { contractType: ContractType },
  ContractDraft
>('erp-manage-order/contractBusinesses/preCreateContractDetail', asForm)
/** Creates an electronic contract and returns its number. */
export const contractBusinessesCreate = post<NewContract, string>(
  'erp-manage-order/contractBusinesses/create',
)
/** Loads the electronic contracts of an order. `businessId` is the id of the order. */
export const getContractPage = get<
  RecordTabQuery<'businessId'> & { businessType: ContractOrderType },
  ListData<Contract>
>('erp-manage-order/contractBusinesses/page', asForm)
/** Loads the record that the web page of a contract shows. The app itself doesn't read it. */
export const getContractDetail = get<{ contractNumber: string }, object>(
  'erp-manage-order/contractBusinesses/contractDetail',
  asForm,
)
export const contractBusinessesSign = put<{ contractNumber: string }, { signUrl: string }>(
  'erp-manage-order/contractBusinesses/{contractNumber}/sign',
  asForm,
)
export const contractBusinessesCancel = put<{ contractNumber: string; type: ContractCancellation }>(
  'erp-manage-order/contractBusinesses/{contractNumber}/cancel',
  asForm,
)
