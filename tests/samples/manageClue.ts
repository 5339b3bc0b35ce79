import type { Samples } from '.'

export default {
  'cluePurchaseAdd/cluePurchaseAdd': { query: { id: 3 } },
  'cluePurchaseDetail/cluePurchaseDetail': { query: { id: 3 } },
} satisfies Samples
