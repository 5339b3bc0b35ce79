import type { Samples } from '.'

export default {
  'cluePurchaseAdd/cluePurchaseAdd': { query: { id: 3 } },
  'cluePurchaseDetail/cluePurchaseDetail': { query: { id: 3 } },
  'cluePurchaseExamine/cluePurchaseExamine': { query: { id: 6 } },
  'cluePurchaseFollowUp/cluePurchaseFollowUp': { query: { id: 3, storeId: 111, regionId: 12 } },
  'cluePurchaseList/cluePurchaseList': { query: { status: 100, typeCode: 'purchase_clew' } },
  'clueSaleAdd/clueSaleAdd': { query: { id: 3 } },
  'clueSaleDetail/clueSaleDetail': { query: { id: 3 } },
  'clueSaleExamine/clueSaleExamine': { query: { id: 6 } },
  'clueSaleFollowUp/clueSaleFollowUp': { query: { id: 3, list: [], storeId: 111, regionId: 12 } },
  'clueSaleList/clueSaleList': { query: { status: 120, typeCode: 'sale_clew' } },
} satisfies Samples
