import type { Samples } from '.'

export default {
  'shareStockDetail/shareStockDetail': { query: { id: 5 } },
} satisfies Samples
