import { reactive, watch } from 'vue'
import { getSameParagraphVehicle } from '@/common/api/module/carManage'
import type { SameModelQuery } from '@/common/api/types/carManage'
import { pageSize } from '../list/pagedList'

/** Loads the same-model cars of a car, for a list with a `SameModelFilter`. */
export function useSameModel(car: () => Partial<SameModelQuery>) {
  /**
   * `buttonIndex`: 1 shows the cars of the institution, 2 those of the store. `secondQueryType` is a `SameModelKind`.
   */
  const sameModelFilter = reactive({ buttonIndex: 1, secondQueryType: 1, inStockCount: 0, soldCount: 0 })
  // Reset the numbers at once: until the list has loaded, they would be those of the previous choice.
  watch(
    () => sameModelFilter.buttonIndex,
    () => Object.assign(sameModelFilter, { inStockCount: 0, soldCount: 0 }),
  )

  async function load(pageNum: number) {
    const { buttonIndex, secondQueryType } = sameModelFilter
    const query = { firstQueryType: buttonIndex + 1, secondQueryType, pageNum, pageSize }
    const { data, total } = await getSameParagraphVehicle({ ...car(), ...query })
    if (buttonIndex === sameModelFilter.buttonIndex) {
      sameModelFilter.inStockCount = data?.inStockCount ?? 0
      sameModelFilter.soldCount = data?.soldCount ?? 0
    }
    return { rows: data?.pageList ?? [], total: total ?? 0 }
  }
  return { sameModelFilter, load }
}
