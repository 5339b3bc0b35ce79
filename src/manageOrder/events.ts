import { carEvents } from '@/manageCar/events'

declare module '@/runtime' {
  interface AppEvents {
    /** The numbers on the first screen of the order module have changed. */
    onRefresOrderMange: []
    onRefreshOrderPurchaseList: []
    onRefreshPurchaseOrder: []
    /** A contract of a purchase order has changed. */
    onPurchaseOrderRefresh: []
    onRefreshPaymentHandle: []
    /** The user has added an item to a payment application. */
    onPaymentApplyRefresh: []
    /** The user has added an item to a collection application. */
    onCollectionApplyRefresh: []
    onRefreshOrderSaleList: []
    onRefreshSaleDetail: []
    /** A contract of a sales order has changed. */
    onSaleOrderRefresh: []
    onRefreshCollectionHandle: []
    /** A purchase order was submitted for approval. */
    onApprovalApplyPurchase: []
    /** A sales order was submitted for approval. */
    onApprovalApplySale: []
  }
}

/**
 * Refresh events for all screens that show orders or cars. Emitted after a car was bought, sold or returned, and after
 * an order was cancelled.
 */
export const dealEvents = [
  'onRefreshPurchaseOrder',
  'onRefreshSaleDetail',
  'onRefresOrderMange',
  'onRefreshOrderPurchaseList',
  'onRefreshOrderSaleList',
  ...carEvents,
] as const
