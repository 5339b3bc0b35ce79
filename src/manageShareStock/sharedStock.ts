import { computed, reactive, ref } from 'vue'
import { emptyCarModel } from '@/blocks/form/brandModel'
import { pageSize, usePagedList, type ListPage, type PagedList } from '@/blocks/list/pagedList'
import { getSharedList } from '@/common/api/module/carManage'
import type { RequestOptions } from '@/common/api/request'
import type { SharedStockCar } from '@/common/api/types/carManage'
import type { FilterValues, ScopeQuery } from '@/common/api/types/common'
import type { Value } from '@/components/choice/options'
import { useEvent, usePage } from '@/runtime'

declare module '@/runtime' {
  interface AppEvents {
    /** The user has confirmed the filter. All open lists of the shared stock apply it. */
    onShareStockSearchFilter: [filter: SharedStockFilter]
  }
}

/**
 * The filter parameters of a request for the shared stock. The filter form creates their names from the names of its
 * fields. Mileages are in 万公里, prices in 万元.
 */
export type SharedStockFilter = FilterValues

/** Returns a filter that matches all cars. */
export const createEmptyFilter = (): SharedStockFilter => ({
  ...emptyCarModel,
  keywords: '',
  plate: '',
  vin: '',
  emissionStd: '',
  exteriorColorId: [],
  drivenDistanceBegin: '',
  drivenDistanceEnd: '',
  stockAgeBegin: '',
  stockAgeEnd: '',
  suggestedSellingPriceBegin: '',
  suggestedSellingPriceEnd: '',
  purchaseDateBegin: '',
  purchaseDateEnd: '',
})

export interface SortOption {
  name: string
  orderBy: string
  order: 'asc' | 'desc'
}

interface Options {
  sorts: SortOption[]
  /** Whether a reload removes the current rows at once. */
  clearsOnReload?: boolean
  /** Returns the region and store whose cars are shown. By default, the cars of all stores are shown. */
  getScope?(): ScopeQuery & RequestOptions
}

/** Manages a list of cars from all stores of the institution, with its filter and its sorting. */
export function useSharedStock({ sorts, clearsOnReload, getScope }: Options) {
  const page = usePage()
  const searchFilter = ref(createEmptyFilter())
  /**
   * Undefined until the user selects a sorting. Before that, the server uses its default sorting, which equals the
   * first option.
   */
  const sortIndex = ref<number>()
  const order = computed(() => {
    const selectedSort = sortIndex.value === undefined ? undefined : sorts[sortIndex.value]
    return { order: selectedSort?.order ?? '', orderBy: selectedSort?.orderBy ?? '' }
  })

  /**
   * Loads one page of cars that match the filter. Without a region and a store, these are cars of the whole
   * institution.
   */
  async function loadPage(pageNum: number): Promise<ListPage<SharedStockCar>> {
    const { data } = await getSharedList({
      pageNum,
      pageSize,
      regionId: '',
      storeId: '',
      ...order.value,
      ...searchFilter.value,
      ...getScope?.(),
    })
    return { rows: data?.list ?? [], total: data?.total ?? 0 }
  }

  const list: PagedList<SharedStockCar> = usePagedList<SharedStockCar>({
    clearsOnReload,
    refreshOn: [],
    load: loadPage,
  })
  useEvent('onShareStockSearchFilter', filter => {
    searchFilter.value = filter
    void list.reload()
  })

  /** The props of the `ListToolbar` above the list. */
  const toolbar = computed(() => ({
    sortOptions: sorts.map(({ name }, index) => ({ name, id: index })),
    optionKeys: { label: 'name', value: 'id' },
    sort: sortIndex.value ?? 0,
    // Parameters with an empty text, an empty list or null don't filter the cars.
    isFiltered: Object.values(searchFilter.value).some(value => String(value ?? '')),
    /** Sorts the list by the option that the user has selected. */
    onSort(selectedIndex: Value) {
      sortIndex.value = selectedIndex
      void list.reload()
    },
    onFilter: () =>
      page.open('/manageShareStock/shareStockFilter/shareStockFilter', { searchFilter: searchFilter.value }),
  }))
  return reactive({ searchFilter, order, toolbar, list })
}
