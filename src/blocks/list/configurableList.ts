import { computed, reactive, toRefs } from 'vue'
import { getConfigSiblingList, getFields } from '@/common/api/module/configManage'
import type { ResponseEnvelope } from '@/common/api/request'
import type { Id } from '@/common/api/types/common'
import type { FilterField, SiblingListItem, SortField } from '@/common/api/types/configManage'
import {
  filterHandle,
  isRegionStoreField,
  removeUnchosenStore,
  applyFilterValues,
} from '@/common/helpers/filterHandle'
import { looseEqual } from '@/common/helpers/looseEqual'
import { useEvent, type AppEvents } from '@/runtime'
import { pageSize, toListPage, usePagedList, type ListPage } from './pagedList'

export interface ConfigurableListOptions<Row> {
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
export function useConfigurableList<Row extends object>(options: ConfigurableListOptions<Row>) {
  const { listId: first } = options
  const isOnly = typeof first === 'function'
  const view = reactive({
    listId: typeof first === 'function' ? '' : first,
    /** All views of this list type. */
    siblings: [] as SiblingListItem[],
    /** The view's own filter. Until it has come a query would ask for the wrong records. */
    filterFields: undefined as FilterField[] | undefined,
    sortFields: [] as SortField[],
    sort: undefined as SortField | undefined,
    /** What the user has set otherwise. Another view's filter begins with it, but it counts only once confirmed there. */
    changedFields: [] as FilterField[],
    isFiltered: false,
  })
  const activeFilterFields = computed(() =>
    applyFilterValues(view.filterFields ?? [], view.isFiltered ? view.changedFields : []),
  )
  const filterQuery = computed(() => requestOf(activeFilterFields.value))

  async function getViewFields(): Promise<void> {
    if (typeof first === 'function') view.listId ||= (await first()) ?? ''
    const { listId } = view
    if (!listId && isOnly) return
    const { data } = await getFields({ listId })
    // Asked twice, they come once: since then the user may have filtered and sorted.
    if (view.listId !== listId || view.filterFields) return
    view.filterFields = (data?.filterFields ?? []).map(removeUnchosenStore)
    view.sortFields = data?.sortFields ?? []
    view.sort = view.sortFields[0]
  }

  async function getSiblings(): Promise<void> {
    if (typeof first === 'function') return
    const { data } = await getConfigSiblingList({ id: first })
    view.siblings = data ?? []
  }

  const list = usePagedList<Row>({
    clearsOnReload: !isOnly,
    refreshOn: options.refreshOn,
    async load(pageNum, scope) {
      if (!view.siblings.length) void getSiblings()
      if (!view.filterFields) await getViewFields()
      if (!view.listId && isOnly) return { rows: [], total: 0 }
      return options
        .load({
          ...scope,
          ...filterQuery.value,
          ...options.query?.(),
          listId: view.listId,
          pageNum,
          pageSize,
          order: view.sort?.orderBy ?? '',
          orderBy: view.sort?.fieldName ?? '',
        })
        .then(toListPageWithColumns)
    },
  })

  /** Shows another view with its own filter and sorting. */
  function showView(listId: Id): void {
    Object.assign(view, { listId, filterFields: undefined, sortFields: [], isFiltered: false })
    void list.reload()
  }

  function sortBy(sort: SortField): void {
    view.sort = sort
    void list.reload()
  }

  useEvent('onSearchFilter', (fields, own) => {
    const valueOf = (entry: FilterField) => JSON.stringify(isTakenBack(entry) ? {} : filterHandle([entry]))
    view.filterFields = own
    view.changedFields = fields.filter((entry, at) => valueOf(entry) !== valueOf(own[at]!))
    view.isFiltered = view.changedFields.length > 0
    void list.reload()
  })

  const name = computed(() => view.siblings.findLast(it => looseEqual(it.value, view.listId))?.label ?? '')
  return reactive({ ...toRefs(view), activeFilterFields, filterQuery, name, list, showView, sortBy })
}

/** Several choices without the last one are "0", also where none is offered; a cleared place has empty parts. */
function isTakenBack({ fieldType, list, value }: FilterField): boolean {
  if (['area_select', 'area_any_select'].includes(fieldType)) return !Object.values(value ?? {}).some(Boolean)
  return (
    Array.isArray(value) &&
    String(value) === '0' &&
    !!list?.length &&
    !list.some(it => looseEqual(it.value, 0))
  )
}

/** What a filter asks for. A region or store chosen in it takes the place of the current ones. */
function requestOf(entries: FilterField[]): Record<string, unknown> {
  const fields = filterHandle(entries)
  const place = entries.find(isRegionStoreField)
  const { regionId, storeId = '' } = ((place && fields[place.fieldName]) ?? {}) as Record<string, unknown>
  return { ...(regionId ? { regionId, storeId } : {}), ...fields }
}

export type ConfigurableList<Row extends object> = ReturnType<typeof useConfigurableList<Row>>

/** An entry of a menu: it opens its `url`, or is handed to the screen. */
export interface MenuEntry {
  text: string
  icon: string
  url?: string
  type?: string | number
}

/** The rows of a configurable list. Values that the service gives beside a row are put onto the row itself. */
export function toListPageWithColumns<Row extends object>(answer: ResponseEnvelope<Row[]>): ListPage<Row> {
  const { rows, total } = toListPage(answer)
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
    /** The filter screen's answer: its fields with the values set, and the same ones with the view's own. */
    onSearchFilter: [fields: FilterField[], own: FilterField[]]
  }
  interface OpenerData {
    /** Every search that a configurable list opens. */
    search: { filterFields: Record<string, unknown> }
  }
}
