import type { Samples } from '.'

export default {
  'assessAdd/assessAdd': { query: { id: 3 } },
  'assessCarDetail/assessCarDetail': { query: { id: 3 } },
  'assessDetail/assessConsignmentPurchase': { query: { id: 3, storeId: 111, regionId: 12 } },
  'assessDetail/assessDetail': { query: { id: 3 } },
  'assessExamine/assessExamine': { query: { id: 6 } },
  'assessFollowUp/assessFollowUp': {
    query: { id: 3, isDeal: true, carprice: {}, storeId: 111, regionId: 12 },
  },
  'assessList/assessList': { query: { status: 200, typeCode: 'ticket' } },
  'assessNoticeValuation/assessNoticeValuation': { query: { id: 3, carprice: {} } },
  'assessPurchasePricingDetail/assessPurchasePricingDetail': { query: { id: 3 } },
  'assessPurchasePricingDetail/assessPurchasePricingList': { query: { id: 3 } },
  'assessPurchasePricingDetail/assessPurchasePricingReject': { query: { id: 3 } },
  'assessQuotation/assessQuotation': { query: { id: 3, modelId: 1001 } },
  'assessQuotation/assessQuotationDetail': {
    channelMessages: {
      acceptDataFromOpenerPage: { id: 3, type: 'ticket', img: '', summary: '', url: 'http://127.0.0.1:1/' },
    },
  },
} satisfies Samples
