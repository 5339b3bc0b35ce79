import { defineStore } from 'pinia'
import { storage } from '@/host/storage'
import { ensureArray } from './shape'

const maxHistoryLength = 10

/** The search histories and the keys under which they are stored. Each kind of record has its own history. */
const storageKeys = {
  customerSearchHistory: '_customer_search_history_',
  clueSearchHistory: '_clue_search_history_',
  assessSearchHistory: '_assess_search_history_',
  carSearchHistory: '_car_search_history_',
  brandSearchHistory: '_brand_search_history_',
  orderSearchHistory: '_order_search_history_',
  auctionSearchHistory: '_auction_search_history_',
  financeSearchHistory: '_finance_search_history_',
  approvalSearchHistory: '_approval_search_history_',
  shareStockSearchHistory: '_share_stock_search_history_',
  homeSearchHistory: '_home_search_history_',
}

export type SearchHistory = keyof typeof storageKeys
/** Each history is a list of keywords, the latest first. */
type Histories = Record<SearchHistory, string[]>

export const useCustomerManageStore = defineStore('customerManage', {
  /** Reads all search histories from the phone's storage. */
  state: () => {
    const histories = Object.entries(storageKeys).map(([kind, key]) => [kind, ensureArray(storage.get(key))])
    return Object.fromEntries(histories) as Histories
  },
  actions: {
    /** Puts keywords at the top of a history and removes their previous entry. */
    addSearchHistory(kind: SearchHistory, keywords: string) {
      if (!keywords) return
      const otherKeywords = this[kind].filter(previous => previous !== keywords)
      this[kind] = [keywords, ...otherKeywords].slice(0, maxHistoryLength)
      storage.set(storageKeys[kind], this[kind])
    },
    /** Restores saved search histories. Skips entries that aren't lists. */
    restoreSearchHistories(histories: Partial<Record<string, unknown>>) {
      for (const kind of Object.keys(storageKeys) as SearchHistory[]) {
        // The oldest first, so that the latest is at the top in the end.
        for (const keywords of ensureArray<string>(histories?.[kind]).toReversed())
          this.addSearchHistory(kind, keywords)
      }
    },
    /** Deletes a search history, also from the phone's storage. */
    removeSearchHistory(kind: SearchHistory) {
      this[kind] = []
      storage.remove(storageKeys[kind])
    },
  },
})

/** Lets a search screen read, extend and clear its own search history. */
export function useSearchHistory(kind: SearchHistory) {
  const store = useCustomerManageStore()
  return {
    getKeywords: () => store[kind],
    add: (keywords: string) => store.addSearchHistory(kind, keywords),
    clear: () => store.removeSearchHistory(kind),
  }
}
