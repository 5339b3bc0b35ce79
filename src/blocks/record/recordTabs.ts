import { computed, reactive, shallowRef, watch, type Component } from 'vue'
import { requestInBackground } from '@/common/api/request'
import { pageSize, usePagedList, type ListPage, type PagedList } from '../list/pagedList'

/** One of the lists below a record. */
export interface RecordTab {
  /** Read anew whenever it is drawn: a getter may count the rows. */
  text: string
  /** Ends the sheet with all tabs, wherever it stands in the strip. */
  isLastInSheet?: boolean
  /** Whether the record has this tab. */
  when?(): unknown
  /** One page of its rows; `toSinglePage(rows)` where the service gives them at once. */
  load(pageNum: number): Promise<ListPage<object>>
  /** Draws the rows, which it gets as `data`. */
  component: Component
  /** What else the component takes; `rows` are there for one that names them otherwise, `total` is the number of all. */
  getProps?(rows: object[], total: number): Record<string, unknown>
  /** Holds one thing, which has no end to speak of. */
  isSingleItem?: boolean
  /** Stands above the rows when there are any. */
  title?: string
  /** When a selection loads the rows: the first after each answer of the record, only the first of all, or every one. */
  loadMode?: 'record' | 'once' | 'always'
  /** Loads with the record though another tab is shown, since something else on the screen needs it. */
  loadsWithRecord?: boolean
}

export interface RecordTabsOptions {
  /** The tabs begin anew with each answer of this record; without it `restart()` says when. */
  record?: { data: unknown; keepsPosition?: boolean }
  /** The tab shown stays when the record arrives anew. Otherwise the first one comes to the front. */
  keepsTab?: boolean
}

/** The tabs below a record: which of them exist, which is shown, and when each loads. `RecordTabs` draws them. */
export function useRecordTabs(tabs: RecordTab[], { record, keepsTab }: RecordTabsOptions = {}) {
  const all = tabs.map(tab =>
    Object.assign(tab, {
      list: usePagedList<object>({
        load: tab.load,
        autoLoad: false,
        reloadsOnPullDown: false,
      }) as PagedList<object>,
    }),
  )
  type Tab = (typeof all)[number]
  const visibleTabs = shallowRef<Tab[]>([])
  const current = shallowRef<Tab>()
  const loaded = new Set<Tab>()

  function load(tab: Tab): void {
    if (loaded.has(tab) && tab.loadMode !== 'always') return
    loaded.add(tab)
    void tab.list.reload()
  }

  function select(tab: Tab): void {
    current.value = tab
    load(tab)
  }

  /** The record has arrived anew: its tabs are built again. `quiet`, the user keeps his place in them. */
  function restart(quiet = false): void {
    visibleTabs.value = all.filter(tab => !tab.when || tab.when())
    for (const tab of all) {
      const hasPlace = quiet && tab === current.value && tab.list.rows.length > pageSize
      if (tab.loadMode !== 'once' && !hasPlace) loaded.delete(tab)
    }
    const next =
      ((keepsTab || quiet) && visibleTabs.value.find(tab => tab === current.value)) || visibleTabs.value[0]
    if (next) select(next)
    else current.value = undefined
    for (const tab of visibleTabs.value) if (tab.loadsWithRecord) load(tab)
  }
  if (record)
    watch(
      () => record.data,
      () => (record.keepsPosition ? requestInBackground(() => restart(true), true) : restart()),
    )

  /** What the component of the tab shown takes. */
  const currentProps = computed(() => {
    const { rows, total } = current.value?.list ?? { rows: [], total: 0 }
    return current.value?.getProps?.(rows, total) ?? { data: rows }
  })
  const getList = (text: string) => all.find(tab => tab.text === text)!.list
  return reactive({ visibleTabs, current, currentProps, select, restart, getList })
}

export type RecordTabs = ReturnType<typeof useRecordTabs>

/** Rows that come all at once, or stand in the record itself. */
export const toSinglePage = <Row>(rows: Row[] | null | undefined): ListPage<Row> => ({
  rows: rows ?? [],
  total: rows?.length ?? 0,
})
