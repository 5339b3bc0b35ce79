import { computed, reactive, toRefs } from 'vue'
import { getConfigSiblingList, getFields } from '@/common/api/module/configManage'
import type { ResponseEnvelope } from '@/common/api/request'
import type { Id } from '@/common/api/types/common'
import type { FilterField, SiblingListItem, SortField } from '@/common/api/types/configManage'
import { filterHandle } from '@/common/helpers/filterHandle'
import { same } from '@/common/helpers/same'
import { useEvent, type AppEvents } from '@/runtime'
import { useStore } from '@/store'
import { pageSize, rowsOf, usePagedList, type ListPage } from './pagedList'

export interface ListViewOptions<Row> {
  /** The view shown first. A function asks for the only one: nobody switches it, and its rows stay while they reload. */
  listId: Id | (() => Promise<Id | undefined>)
  load(query: Record<string, unknown>): Promise<ResponseEnvelope<Row[]>>
  refreshOn: readonly (keyof AppEvents)[]
  /** Fields of the screen's own, added to every query. */
  query?(): Record<string, unknown>
}

/**
 * A list as the institution has configured it: one of several views, each with its own columns, filter and
 * sort choices. `ListView.vue` draws it.
 */
export function useListView<Row extends object>(options: ListViewOptions<Row>) {
  const store = useStore()
  const { listId: first } = options
  const isOnly = typeof first === 'function'
  const view = reactive({
    listId: typeof first === 'function' ? '' : first,
    /** All views of this list type. */
    siblings: [] as SiblingListItem[],
    filterFields: [] as FilterField[],
    sortFields: [] as SortField[],
    sort: undefined as SortField | undefined,
    /** The filter as the user left it, for the filter screen's next opening. */
    searchData: [] as FilterField[],
    /** The same as request fields. */
    searchFilter: {} as Record<string, unknown>,
  })

  /** The fields of the view shown are here; without them a query would ask for the wrong records. */
  let hasFields = false
  async function getViewFields(): Promise<void> {
    if (typeof first === 'function') view.listId ||= (await first()) ?? ''
    const { listId } = view
    if (!listId && isOnly) return
    const { data } = await getFields({ listId })
    if (view.listId !== listId) return
    view.filterFields = data?.filterFields ?? []
    view.sortFields = data?.sortFields ?? []
    view.searchFilter = filterHandle(view.filterFields)
    view.sort = view.sortFields[0]
    hasFields = true
  }

  async function getSiblings(): Promise<void> {
    if (typeof first === 'function') return
    const { data } = await getConfigSiblingList({ id: first })
    view.siblings = data ?? []
  }

  const list = usePagedList<Row>({
    clear: !isOnly,
    refreshOn: options.refreshOn,
    async load(pageNum) {
      if (!view.siblings.length) void getSiblings()
      if (!hasFields) await getViewFields()
      if (!view.listId && isOnly) return { rows: [], total: 0 }
      const { storeId, regionId } = store.scope
      return options
        .load({
          ...view.searchFilter,
          ...options.query?.(),
          storeId: view.searchFilter.storeId || storeId,
          regionId: view.searchFilter.regionId || regionId,
          listId: view.listId,
          pageNum,
          pageSize,
          order: view.sort?.orderBy ?? '',
          orderBy: view.sort?.fieldName ?? '',
        })
        .then(viewRowsOf)
    },
  })

  /** Shows another view with its own filter and sorting; what the user had filtered is kept for the filter screen. */
  function show(listId: Id): void {
    Object.assign(view, { listId, filterFields: [], sortFields: [], searchFilter: {} })
    hasFields = false
    void list.reload()
  }

  function sortBy(sort: SortField): void {
    view.sort = sort
    void list.reload()
  }

  useEvent('onSearchFilter', fields => {
    const set = (entries: FilterField[]) => String(entries.map(entry => entry.fieldId))
    // Another set of fields has been saved as the view's own, values included.
    if (set(fields) !== set(view.filterFields)) view.filterFields = fields
    view.searchData = fields
    view.searchFilter = filterHandle(fields)
    void list.reload()
  })

  const name = computed(() => view.siblings.findLast(it => same(it.value, view.listId))?.label ?? '')
  return reactive({ ...toRefs(view), name, list, show, sortBy })
}

export type ListView<Row extends object> = ReturnType<typeof useListView<Row>>

/** An entry of a menu: it opens its `url`, or is handed to the screen. */
export interface MenuEntry {
  text: string
  icon: string
  url?: string
  type?: string | number
}

/** The rows of a configurable list. Values that the service gives beside a row are put onto the row itself. */
export function viewRowsOf<Row extends object>(answer: ResponseEnvelope<Row[]>): ListPage<Row> {
  const { rows, total } = rowsOf(answer)
  const beside = (row: Row) =>
    (row as { fixedDataList?: { fieldName: string; fieldValue: unknown }[] }).fixedDataList ?? []
  return {
    rows: rows.map(row => ({
      ...row,
      ...Object.fromEntries(beside(row).map(it => [it.fieldName, it.fieldValue])),
    })),
    total,
  }
}

declare module '@/runtime' {
  interface AppEvents {
    /** The filter screen's answer: its fields with the values set. */
    onSearchFilter: [fields: FilterField[]]
  }
  interface OpenerData {
    /** Every search that a configurable list opens. */
    search: { filterFields: Record<string, unknown> }
  }
}
