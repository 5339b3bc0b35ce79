import type { Samples } from '.'

export default {
  'orderPurchaseDetail/orderPurchaseDetail': { query: { id: 3 } },
  'orderPurchaseDetail/orderPurchasePaymentApply': { query: { id: 2 } },
  'orderPurchaseDetail/orderPurchasePaymentApplyAdd': { query: { id: 2 } },
  'orderPaymentHandle/orderPaymentHandle': { query: { id: 2 } },
  'orderPaymentAdd/orderPaymentAdd': { query: { id: 2, purchasePrice: 80000 } },
  'orderSalesDetail/orderSalesDetail': { query: { id: 3 } },
  'orderSalesDetail/orderSalesCollectionApply': { query: { id: 3 } },
  'orderSalesDetail/orderSalesCollectionApplyAdd': { query: { id: 3 } },
  'orderSalesCollectionHandle/orderSalesCollectionHandle': { query: { id: 3 } },
  'orderSalesCollectionHandle/orderSalesCollectionAdd': { query: { id: 3, totalAmount: 80000 } },
  'orderSalesGrossProfitDetail/orderSalesGrossProfitDetail': { query: { id: 3 } },
  'orderSalesPurchaseInfo/orderSalesPurchaseInfo': { query: { id: 8 } },
  'orderPurchaseList/orderPurchaseList': { query: { listId: 300, typeCode: 'purchase_order' } },
  'orderSalesList/orderSalesList': { query: { listId: 320, typeCode: 'sale_order' } },
  'orderPurchaseApplyReturn/orderPurchaseApplyReturn': { query: { id: 5 } },
  'orderPurchaseApplyReturn/orderPurchaseApplyReturnDetail': { query: { id: 3 } },
  'orderPurchaseApplyReturn/orderPurchaseApplyReturnRecord': { query: { vehicleId: 3 } },
  'orderSaleApplyReturn/orderSaleApplyReturn': { query: { id: 3, carid: 8 } },
  'orderSaleApplyReturn/orderSaleApplyReturnDetail': { query: { id: 2 } },
  'orderSaleApplyReturn/orderSaleApplyReturnRecord': { query: { saleOrderId: 2 } },
} satisfies Samples
