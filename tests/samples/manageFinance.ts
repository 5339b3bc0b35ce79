import type { Samples } from '.'

export default {
  'financeList/financePurchasePaymentList': { query: { status: 400, typeCode: 'purchase_finance' } },
  'financeList/financeSalesCollectionList': { query: { status: 420, typeCode: 'sale_finance' } },
  'financeEntry/financeEntry': { query: { status: 440, typeCode: 'vehicle_finance' } },
  'financeEntry/financeEntryDetail': { query: { id: 1 } },
  'financeDetail/financePurchasePaymentDetail': { query: { id: 2 } },
  'financeDetail/financeSalesCollectionDetail': { query: { id: 3 } },
} satisfies Samples
