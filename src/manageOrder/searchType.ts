/**
 * Which orders the search finds. Each list of orders passes its code to the search. Without a code it finds all orders.
 */
export const OrderSearchType = { purchaseOrders: 1, saleOrders: 2 } as const
