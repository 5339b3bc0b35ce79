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
    /** An item was added to an application for payments. */
    onPaymentApplyRefresh: []
    /** An item was added to an application for collections. */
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
 * The refresh events to emit after a car was bought, sold or returned, or after its order was cancelled. Each of these
 * steps changes both the orders and the cars.
 */
export const dealEvents = [
  'onRefreshPurchaseOrder',
  'onRefreshSaleDetail',
  'onRefresOrderMange',
  'onRefreshOrderPurchaseList',
  'onRefreshOrderSaleList',
  ...carEvents,
] as const
