import { computed, reactive, ref, toRefs } from 'vue'
import { emptyCarModel } from '@/blocks/form/brandModel'
import { pageSize, usePagedList, type PagedList } from '@/blocks/list/pagedList'
import { getSharedList } from '@/common/api/module/carManage'
import type { CarListRow } from '@/common/api/types/carManage'
import type { ExtensibleRecord } from '@/common/api/types/common'
import type { Value } from '@/components/choice/options'
import { useEvent, usePage } from '@/runtime'

declare module '@/runtime' {
  interface AppEvents {
    /** The filter screen's answer, for every list of the shared stock that is open. */
    onShareStockSearchFilter: [filter: SharedStockFilter]
  }
}

/** The filter of the shared stock as the service takes it. Distances are in 万公里, prices in 万元. */
export type SharedStockFilter = ExtensibleRecord

export const createEmptyFilter = (): SharedStockFilter => ({
  ...emptyCarModel,
  ...{ keywords: '', plate: '', vin: '', emissionStd: '', exteriorColorId: [] },
  ...{ drivenDistanceBegin: '', drivenDistanceEnd: '', stockAgeBegin: '', stockAgeEnd: '' },
  ...{ suggestedSellingPriceBegin: '', suggestedSellingPriceEnd: '' },
  ...{ purchaseDateBegin: '', purchaseDateEnd: '' },
})

export interface SortOption {
  name: string
  orderBy: string
  order: 'asc' | 'desc'
}

interface Options {
  sorts: SortOption[]
  /** A reload empties the list. */
  clearsOnReload?: boolean
  /** Where the cars stand. */
  getScope?(): ExtensibleRecord
}

/** A list of the cars of the whole dealer group, with its own filter and sorting. */
export function useSharedStock({ sorts, clearsOnReload, getScope }: Options) {
  const page = usePage()
  const searchFilter = ref(createEmptyFilter())
  /** Until the user picks one the service sorts, as the first choice says. */
  const orderId = ref<number>()
  const order = computed(() => {
    const { order = '', orderBy = '' } = sorts[orderId.value ?? -1] ?? {}
    return { order, orderBy }
  })

  const list: PagedList<CarListRow> = usePagedList<CarListRow>({
    clearsOnReload: clearsOnReload,
    refreshOn: [],
    load: pageNum =>
      getSharedList({
        ...{ pageNum, pageSize, regionId: '', storeId: '', ...order.value },
        ...searchFilter.value,
        ...getScope?.(),
      }).then(({ data }) => ({ rows: data?.list ?? [], total: data?.total ?? 0 })),
  })
  useEvent('onShareStockSearchFilter', filter => {
    searchFilter.value = filter
    void list.reload()
  })

  /** What the bar above the list takes. */
  const bar = computed(() => ({
    sortOptions: sorts.map(({ name }, id) => ({ name, id })),
    optionKeys: { label: 'name', value: 'id' },
    sort: orderId.value ?? 0,
    isFiltered: Object.values(searchFilter.value).some(it => String(it ?? '')),
    onSort(id: Value) {
      orderId.value = id
      void list.reload()
    },
    onFilter: () =>
      page.open('/manageShareStock/shareStockFilter/shareStockFilter', { searchFilter: searchFilter.value }),
  }))
  return reactive({ ...toRefs(reactive({ searchFilter, order, bar })), list })
}
