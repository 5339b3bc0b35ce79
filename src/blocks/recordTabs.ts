import { reactive, shallowRef } from 'vue'
import type { PagedList } from './pagedList'

export interface RecordTab {
  code: number
  text: string
  /** Whether the record has this tab. */
  when?(): boolean
  list: PagedList<object>
  /** When a selection loads the rows: the first after each answer of the record, the first of all, or every one. */
  loads: 'record' | 'once' | 'always'
}

/** The tabs below a record: which of them exist, which is shown, and when each loads. */
export function useRecordTabs<Tab extends RecordTab>(tabs: Tab[]) {
  const shown = shallowRef<Tab[]>([])
  const current = shallowRef<Tab>()
  const loaded = new Set<Tab>()

  function select(tab: Tab): void {
    current.value = tab
    if (tab.loads !== 'always' && loaded.has(tab)) return
    loaded.add(tab)
    void tab.list.reload()
  }

  /** The record has arrived anew: its tabs are built again and the first one is shown. */
  function restart(): void {
    shown.value = tabs.filter(tab => tab.when?.() !== false)
    for (const tab of tabs) if (tab.loads === 'record') loaded.delete(tab)
    const [first] = shown.value
    if (first) select(first)
  }

  return reactive({ shown, current, select, restart })
}
