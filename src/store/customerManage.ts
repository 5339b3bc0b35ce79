import { defineStore } from 'pinia'
import { storage } from '@/host/storage'
import { ensureArray } from './shape'

const most = 10

/** The search histories, one a kind of record, newest word first, and the key that keeps each. */
const keys = {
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

export type SearchHistory = keyof typeof keys
type Words = Record<SearchHistory, string[]>

export const useCustomerManageStore = defineStore('customerManage', {
  state: () =>
    Object.fromEntries(
      Object.entries(keys).map(([kind, key]) => [kind, ensureArray(storage.get(key))]),
    ) as Words,
  actions: {
    addSearchHistory(kind: SearchHistory, word: string) {
      if (!word) return
      this[kind] = [word, ...this[kind].filter(other => other !== word)].slice(0, most)
      storage.set(keys[kind], this[kind])
    },
    /** Takes words that were put away, each history as far as it is one. */
    restoreSearchHistories(words: Partial<Record<string, unknown>>) {
      for (const kind of Object.keys(keys) as SearchHistory[]) {
        for (const word of ensureArray<string>(words?.[kind]).toReversed()) this.addSearchHistory(kind, word)
      }
    },
    removeSearchHistory(kind: SearchHistory) {
      this[kind] = []
      storage.remove(keys[kind])
    },
  },
})

/** The history of one search screen. */
export function useSearchHistory(kind: SearchHistory) {
  const store = useCustomerManageStore()
  return {
    getKeywords: () => store[kind],
    add: (word: string) => store.addSearchHistory(kind, word),
    clear: () => store.removeSearchHistory(kind),
  }
}
