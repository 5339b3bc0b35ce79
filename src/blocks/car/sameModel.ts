import { reactive, watch } from 'vue'
import { getSameParagraphVehicle } from '@/common/api/module/carManage'
import { SameModelKind, type SameModelQuery } from '@/common/api/types/carManage'
import { pageSize } from '../list/pagedList'

/** Whose cars the list shows: the `buttonIndex` of a `SameModelFilter`. */
export const SameModelOwner = { institution: 1, store: 2 } as const

/** Loads the cars of the same model as the car that `getCar` returns, for a list with a `SameModelFilter`. */
export function useSameModelCars(getCar: () => Partial<SameModelQuery>) {
  const sameModelFilter = reactive({
    buttonIndex: SameModelOwner.institution as number,
    secondQueryType: SameModelKind.onSale as number,
    inStockCount: 0,
    soldCount: 0,
  })
  // Reset the numbers at once, otherwise the user sees the numbers of the previous choice until the list has loaded.
  watch(
    () => sameModelFilter.buttonIndex,
    () => Object.assign(sameModelFilter, { inStockCount: 0, soldCount: 0 }),
  )

  /** Loads one page of the list, and the numbers of cars that the filter shows. */
  async function load(pageNum: number) {
    const { buttonIndex: owner, secondQueryType: kind } = sameModelFilter
    // The server has other codes than `SameModelOwner`: 2 for the institution and 3 for the store.
    const firstQueryType = owner + 1
    const { data, total } = await getSameParagraphVehicle({
      ...getCar(),
      firstQueryType,
      secondQueryType: kind,
      pageNum,
      pageSize,
    })
    // Ignore the numbers if the user has chosen other cars in the meantime.
    if (owner === sameModelFilter.buttonIndex) {
      sameModelFilter.inStockCount = data?.inStockCount ?? 0
      sameModelFilter.soldCount = data?.soldCount ?? 0
    }
    return { rows: data?.pageList ?? [], total: total ?? 0 }
  }
  return { sameModelFilter, load }
}
