import { reactive, watch } from 'vue'
import { getSameParagraphVehicle } from '@/common/api/module/carManage'
import type { SameModelQuery } from '@/common/api/types/carManage'
import { pageSize } from '../list/pagedList'

/** The cars of a car's model, for a list with a `SameModelFilter`. */
export function useSameModel(car: () => Partial<SameModelQuery>) {
  /** In the whole group (1) or the store (2), on sale (1) or sold (2). */
  const sameModelFilter = reactive({ buttonIndex: 1, secondQueryType: 1, inStockCount: 0, soldCount: 0 })
  // The figures of one place must not stand under the name of the other.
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
