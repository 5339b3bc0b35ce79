import type { Samples } from '.'

export default {
  'orderPurchaseList/orderPurchaseList': { query: { listId: 300, typeCode: 'purchase_order' } },
  'orderSalesList/orderSalesList': { query: { listId: 320, typeCode: 'sale_order' } },
  'orderPurchaseApplyReturn/orderPurchaseApplyReturn': { query: { id: 5 } },
  'orderPurchaseApplyReturn/orderPurchaseApplyReturnDetail': { query: { id: 3 } },
  'orderPurchaseApplyReturn/orderPurchaseApplyReturnRecord': { query: { vehicleId: 3 } },
  'orderSaleApplyReturn/orderSaleApplyReturn': { query: { id: 3, carid: 8 } },
  'orderSaleApplyReturn/orderSaleApplyReturnDetail': { query: { id: 2 } },
  'orderSaleApplyReturn/orderSaleApplyReturnRecord': { query: { saleOrderId: 2 } },
} satisfies Samples
