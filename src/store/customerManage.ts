import { defineStore } from 'pinia'
import { storage } from '@/host/storage'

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
type Histories = Record<SearchHistory, string[]>

/** `addCarSearchHistory(word)` and `removeCarSearchHistory()`, and the same for each other kind. */
type Actions = Record<`add${Capitalize<SearchHistory>}`, (word: string) => void> &
  Record<`remove${Capitalize<SearchHistory>}`, () => void>

const kinds = Object.keys(keys) as SearchHistory[]
const capital = (kind: SearchHistory) => (kind[0]!.toUpperCase() + kind.slice(1)) as Capitalize<SearchHistory>

const actions = Object.fromEntries(
  kinds.flatMap(kind => [
    [
      `add${capital(kind)}`,
      function (this: Histories, word: string) {
        if (!word) return
        this[kind] = [word, ...this[kind].filter(other => other !== word)].slice(0, most)
        storage.set(keys[kind], this[kind])
      },
    ],
    [
      `remove${capital(kind)}`,
      function (this: Histories) {
        this[kind] = []
        storage.remove(keys[kind])
      },
    ],
  ]),
) as unknown as Actions

export const useCustomerManageStore = defineStore('customerManage', {
  state: () =>
    Object.fromEntries(kinds.map(kind => [kind, storage.get<string[]>(keys[kind]) ?? []])) as Histories,
  actions,
})

/** One history for a search screen that knows its kind by name. */
export function useSearchHistory(kind: SearchHistory) {
  const store = useCustomerManageStore()
  return {
    words: () => store[kind],
    add: (word: string) => store[`add${capital(kind)}`](word),
    clear: () => store[`remove${capital(kind)}`](),
  }
}
