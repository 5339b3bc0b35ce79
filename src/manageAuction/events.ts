import { dealEvents } from '@/manageOrder/events'

declare module '@/runtime' {
  interface AppEvents {
    /** A car has gone on in the auction: the counts, the lists, the car's entry. */
    onAuctionManageRefresh: []
    onAuctionListRefresh: []
    onRefreshAuctionDetail: []
  }
}

/** What every result of an auction announces: it sells the car, or frees it. */
export const auctionEvents = ['onAuctionManageRefresh', 'onAuctionListRefresh', ...dealEvents] as const
