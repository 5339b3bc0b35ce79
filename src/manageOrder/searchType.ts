/** What the order search finds. A list passes its own code. Without a code the search finds all orders. */
export const OrderSearchType = { purchaseOrders: 1, saleOrders: 2 } as const
