import { carEvents } from '@/manageCar/events'

declare module '@/runtime' {
  interface AppEvents {
    /** The counts of the orders' home. */
    onRefresOrderMange: []
    onRefreshOrderPurchaseList: []
    onRefreshPurchaseOrder: []
    /** A contract of a purchase order has changed; the same for a sale below. */
    onPurchaseOrderRefresh: []
    onRefreshPaymentHandle: []
    /** An application got another item. */
    onPaymentApplyRefresh: []
    onCollectionApplyRefresh: []
    onRefreshOrderSaleList: []
    onRefreshSaleDetail: []
    onSaleOrderRefresh: []
    onRefreshCollectionHandle: []
    /** An order was handed in for approval. */
    onApprovalApplyPurchase: []
    onApprovalApplySale: []
  }
}

/** What every step of a deal announces: whatever buys, sells, frees or returns a car changes orders and cars alike. */
export const dealEvents = [
  'onRefreshPurchaseOrder',
  'onRefreshSaleDetail',
  'onRefresOrderMange',
  'onRefreshOrderPurchaseList',
  'onRefreshOrderSaleList',
  ...carEvents,
] as const
