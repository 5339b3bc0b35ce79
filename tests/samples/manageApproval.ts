import type { Samples } from '.'

export default {
  'approvalDetail/approvalDetail': { query: { id: 301, orderId: 1 } },
  'approvalDetail/approvalPurchaseDetail': { query: { id: 101 } },
  'approvalDetail/approvalSalePriceDetail': { query: { id: 201 } },
  'approvalDetail/approvalSaleDetail': { query: { id: 301 } },
  'approvalDetail/approvalPurchaseReturnDetail': { query: { id: 401 } },
  'approvalDetail/approvalSaleReturnDetail': { query: { id: 501 } },
  'approvalDetail/approvalPurchaseClueDetail': { query: { id: 601 } },
  'approvalDetail/approvalAssessDetail': { query: { id: 701 } },
  'approvalDetail/approvalSaleClueDetail': { query: { id: 801 } },
  'approvalDetail/approvalClueTicketDetail': { query: { id: 601, type: 1 } },
  'approvalDetail/approvalExamine': { query: { id: 401, type: 'approvalPurchaseReturn', decided: 0 } },
  'approvalApply/approvalApplyPurchase': { query: { id: 2, storeId: 1 } },
  'approvalApply/approvalApplySale': { query: { id: 3, storeId: 1 } },
  'approvalList/approvalFilter': {
    channelMessages: {
      acceptDataFilter: { date: ['', ''], storeList: [{ storeID: 101, storeName: '杭州滨江店' }] },
    },
  },
  'approvalSearch/approvalSearch': { query: { type: 0 } },
} satisfies Samples
