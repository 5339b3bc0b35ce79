/** What the search of the order module finds if it is opened from a list. Without a code it finds both. */
export const OrderSearchType = { purchaseOrders: 1, saleOrders: 2 } as const
