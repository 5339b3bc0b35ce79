import type { Samples } from '.'

export default {
  'auctionList/auctionList': { query: { status: 602, typeCode: 'auction_manage' } },
  'auctionDetail/auctionDetail': { query: { id: 8 } },
  'auctionRecordDetail/auctionRecordDetail': { query: { id: 8 } },
  'auctionHandle/auctionHandle': { query: { id: 8, isReservePrice: 1, reservePrice: 98000 } },
} satisfies Samples
