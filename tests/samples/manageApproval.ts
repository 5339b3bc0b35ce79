import type { Samples } from '.'

export default {
  'approvalDetail/approvalDetail': { query: { id: 1, orderId: 1 } },
  'approvalDetail/approvalPurchaseDetail': { query: { id: 1 } },
  'approvalDetail/approvalSalePriceDetail': { query: { id: 1 } },
  'approvalDetail/approvalSaleDetail': { query: { id: 101 } },
  'approvalDetail/approvalPurchaseReturnDetail': { query: { id: 201 } },
  'approvalDetail/approvalSaleReturnDetail': { query: { id: 202 } },
  'approvalDetail/approvalPurchaseClueDetail': { query: { id: 1 } },
  'approvalDetail/approvalAssessDetail': { query: { id: 1 } },
  'approvalDetail/approvalSaleClueDetail': { query: { id: 1 } },
  'approvalDetail/approvalClueTicketDetail': { query: { id: 1, type: 1 } },
  'approvalDetail/approvalExamine': { query: { id: 201, type: 'approvalPurchaseReturn', decided: 0 } },
  'approvalApply/approvalApplyPurchase': { query: { id: 2, storeId: 1 } },
  'approvalApply/approvalApplySale': { query: { id: 3, storeId: 1 } },
} satisfies Samples
