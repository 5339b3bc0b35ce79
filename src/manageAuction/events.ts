declare module '@/runtime' {
  interface AppEvents {
    /** A car has gone on in the auction: the counts, the lists, the car's entry. */
    onAuctionManageRefresh: []
    onAuctionListRefresh: []
    onRefreshAuctionDetail: []
  }
}

/** What every result of an auction announces. */
export const auctionEvents = ['onAuctionManageRefresh', 'onAuctionListRefresh'] as const
