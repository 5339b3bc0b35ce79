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

export const purchaseOrderEvents = [
  'onRefreshPurchaseOrder',
  'onRefresOrderMange',
  'onRefreshOrderPurchaseList',
] as const
export const saleOrderEvents = [
  'onRefreshSaleDetail',
  'onRefresOrderMange',
  'onRefreshOrderSaleList',
] as const
