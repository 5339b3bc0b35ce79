import type { Samples } from '.'

export default {
  'approvalDetail/approvalDetail': { query: { id: 30, orderId: 14 } },
  'approvalDetail/approvalPurchaseDetail': { query: { id: 18 } },
  'approvalDetail/approvalSalePriceDetail': { query: { id: 74 } },
  'approvalDetail/approvalSaleDetail': { query: { id: 30 } },
  'approvalDetail/approvalPurchaseReturnDetail': { query: { id: 1 } },
  'approvalDetail/approvalSaleReturnDetail': { query: { id: 2 } },
  'approvalDetail/approvalPurchaseClueDetail': { query: { id: 81 } },
  'approvalDetail/approvalAssessDetail': { query: { id: 87 } },
  'approvalDetail/approvalSaleClueDetail': { query: { id: 92 } },
  'approvalDetail/approvalClueTicketDetail': { query: { id: 81, type: 1 } },
  'approvalDetail/approvalExamine': { query: { id: 1, type: 'approvalPurchaseReturn', decided: 0 } },
  'approvalApply/approvalApplyPurchase': { query: { id: 2, storeId: 1 } },
  'approvalApply/approvalApplySale': { query: { id: 3, storeId: 1 } },
  'approvalList/approvalFilter': {
    gives: { acceptDataFilter: { date: ['', ''], storeList: [{ storeID: 101, storeName: '杭州滨江店' }] } },
  },
  'approvalSearch/approvalSearch': { query: { type: 0 } },
} satisfies Samples
