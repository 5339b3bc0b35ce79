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
  /**
   * The id of the view that is shown first. If the list has only one view, this is a function that loads its id. The user
   * can't switch the view of such a list, and its rows stay on the screen during a reload. Without an id, the list is
   * empty and requests nothing.
   */
  listId: Id | (() => Promise<Id | undefined>)
  /** Requests one page of rows. `query` contains the page, the view, the filter, the sorting and the scope. */
  load(query: Record<string, unknown>): Promise<ResponseEnvelope<Row[]>>
  /** Events that reload the list. */
  refreshOn: readonly (keyof AppEvents)[]
  /** Returns additional fields for each request. */
  query?(): Record<string, unknown>
}

/**
 * Loads a configurable list. The institution sets up its views; each view has its own columns, filter and sorting. The
 * component `ConfigurableList` shows the list.
 */
export function useConfigurableList<Row extends object>(options: ConfigurableListOptions<Row>) {
  const { listId: firstListId } = options
  const hasSingleView = typeof firstListId === 'function'
  const view = reactive({
    /** The id of the selected view. */
    listId: hasSingleView ? '' : firstListId,
    /** All views that the user can switch to. */
    allViews: [] as SiblingListItem[],
    /**
     * The filter fields with the values of the view. Undefined until they have loaded. Rows are requested only
     * afterwards.
     */
    filterFields: undefined as FilterField[] | undefined,
    sortFields: [] as SortField[],
    /** The selected sorting. */
    sort: undefined as SortField | undefined,
    /**
     * The filter fields whose values the user has changed. After a switch to another view, the filter screen suggests the
     * same values. They apply to the other view only when the user confirms the filter screen.
     */
    changedFields: [] as FilterField[],
    /** Whether `changedFields` apply to the selected view. */
    isFiltered: false,
  })
  const activeFilterFields = computed(() =>
    applyFilterValues(view.filterFields ?? [], view.isFiltered ? view.changedFields : []),
  )
  const filterQuery = computed(() => toFilterQuery(activeFilterFields.value))

  /** Loads the fields by which the user can filter and sort the selected view. */
  async function loadViewFields(): Promise<void> {
    if (hasSingleView && !view.listId) view.listId = (await firstListId()) ?? ''
    const { listId } = view
    if (!listId) return
    const { data } = await getFields({ listId })
    // If the fields were requested twice, ignore the second response. The user may have changed filter and sorting after
    // the first one.
    if (view.listId !== listId || view.filterFields) return
    view.filterFields = (data?.filterFields ?? []).map(removeUnchosenStore)
    view.sortFields = data?.sortFields ?? []
    view.sort = view.sortFields[0]
  }

  /** Loads the names of all views, so that the user can switch to another one. */
  async function loadAllViews(): Promise<void> {
    if (hasSingleView || !firstListId) return
    const { data } = await getConfigSiblingList({ id: firstListId })
    view.allViews = data ?? []
  }

  const list = usePagedList<Row>({
    clearsOnReload: !hasSingleView,
    refreshOn: options.refreshOn,
    /** Requests one page of rows. Before the first page, loads the fields of the view. */
    async load(pageNum, scope) {
      if (!view.allViews.length) void loadAllViews()
      if (!view.filterFields) await loadViewFields()
      if (!view.listId) return { rows: [], total: 0 }
      const response = await options.load({
        ...scope,
        ...filterQuery.value,
        ...options.query?.(),
        listId: view.listId,
        pageNum,
        pageSize,
        order: view.sort?.orderBy ?? '',
        orderBy: view.sort?.fieldName ?? '',
      })
      return toListPageWithColumns(response)
    },
  })

  /** Switches to another view. The filter and the sorting of the previous view no longer apply. */
  function showView(listId: Id): void {
    Object.assign(view, { listId, filterFields: undefined, sortFields: [], isFiltered: false })
    void list.reload()
  }

  function sortBy(sort: SortField): void {
    view.sort = sort
    void list.reload()
  }

  // The user has confirmed the filter screen: find the fields whose values differ from those of the view. Both lists
  // contain the same fields in the same order.
  useEvent('onSearchFilter', (fields, viewFields) => {
    const toComparableValue = (field: FilterField) =>
      JSON.stringify(isValueCleared(field) ? {} : filterHandle([field]))
    view.filterFields = viewFields
    view.changedFields = fields.filter(
      (field, index) => toComparableValue(field) !== toComparableValue(viewFields[index]!),
    )
    view.isFiltered = view.changedFields.length > 0
    void list.reload()
  })

  /** The name of the selected view. */
  const name = computed(
    () => view.allViews.findLast(item => looseEqual(item.value, view.listId))?.label ?? '',
  )
  return reactive({ ...toRefs(view), activeFilterFields, filterQuery, name, list, showView, sortBy })
}

/**
 * Whether the user has removed the value of a filter field. A cleared area is an object with empty values. A cleared
 * multiple choice is ["0"]. If one of the options has the value 0, ["0"] means that the user has selected this option.
 */
function isValueCleared({ fieldType, list, value }: FilterField): boolean {
  if (['area_select', 'area_any_select'].includes(fieldType)) return !Object.values(value ?? {}).some(Boolean)
  const isZeroChoice = Array.isArray(value) && String(value) === '0'
  if (!isZeroChoice || !list?.length) return false
  return !list.some(option => looseEqual(option.value, 0))
}

/** Converts filter fields to request parameters. A region or store in the filter replaces the current scope. */
function toFilterQuery(filterFields: FilterField[]): Record<string, unknown> {
  const query = filterHandle(filterFields)
  const regionStoreField = filterFields.find(isRegionStoreField)
  const selected = regionStoreField && query[regionStoreField.fieldName]
  // If the user has selected a whole region, the empty store id replaces the store of the scope.
  const { regionId, storeId = '' } = (selected ?? {}) as Record<string, unknown>
  return regionId ? { regionId, storeId, ...query } : query
}

export type ConfigurableList<Row extends object> = ReturnType<typeof useConfigurableList<Row>>

/** An entry of a menu. Opens the screen `url`, or is passed to the screen that shows the menu. */
export interface MenuEntry {
  text: string
  icon: string
  url?: string
  type?: string | number
}

/**
 * Converts a response of a configurable list to a page of rows. The server sends the values of some columns
 * separately, in `fixedDataList`; they become fields of the row.
 */
export function toListPageWithColumns<Row extends object>(response: ResponseEnvelope<Row[]>): ListPage<Row> {
  const { rows, total } = toListPage(response)
  return { rows: rows.map(addColumnFields), total }
}

/** Copies the values that the server has sent in `fixedDataList` into fields of the row. */
function addColumnFields<Row extends object>(row: Row): Row {
  const { fixedDataList } = row as { fixedDataList?: { fieldName: string; fieldValue: unknown }[] }
  const columns = (fixedDataList ?? []).map(column => [column.fieldName, column.fieldValue])
  return { ...row, ...Object.fromEntries(columns) }
}

declare module '@/runtime' {
  interface AppEvents {
    /** The user has confirmed the filter screen. `fields` have the user's values, `viewFields` the values of the view. */
    onSearchFilter: [fields: FilterField[], viewFields: FilterField[]]
  }
  interface OpenerData {
    /** The filter of the list that opens a search screen. */
    search: { filterFields: Record<string, unknown> }
  }
}
