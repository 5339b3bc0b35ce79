import { dealEvents } from '@/manageOrder/events'

declare module '@/runtime' {
  interface AppEvents {
    /** The numbers of cars on the first screen of the auctions have changed. */
    onAuctionManageRefresh: []
    /** The lists of cars in the auction have changed. */
    onAuctionListRefresh: []
    /** The status of a car in the auction has changed. */
    onRefreshAuctionDetail: []
  }
}

/**
 * Emitted after the result of an auction was saved. Screens with the car or its orders reload, too, because the car is
 * now sold or free again.
 */
export const auctionEvents = ['onAuctionManageRefresh', 'onAuctionListRefresh', ...dealEvents] as const
