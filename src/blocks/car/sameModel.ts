import { reactive, watch } from 'vue'
import { getSameParagraphVehicle } from '@/common/api/module/carManage'
import type { SameModelQuery } from '@/common/api/types/carManage'
import { pageSize } from '../list/pagedList'

/** The cars of a car's model, for a list with a `SameModelFilter`. */
export function useSameModel(car: () => Partial<SameModelQuery>) {
  /** In the whole group (1) or the store (2), on sale (1) or sold (2). */
  const same = reactive({ buttonIndex: 1, secondQueryType: 1, inStockCount: 0, soldCount: 0 })
  // The figures of one place must not stand under the name of the other.
  watch(
    () => same.buttonIndex,
    () => Object.assign(same, { inStockCount: 0, soldCount: 0 }),
  )

  async function load(pageNum: number) {
    const { buttonIndex, secondQueryType } = same
    const query = { firstQueryType: buttonIndex + 1, secondQueryType, pageNum, pageSize }
    const { data, total } = await getSameParagraphVehicle({ ...car(), ...query })
    if (buttonIndex === same.buttonIndex) {
      same.inStockCount = data?.inStockCount ?? 0
      same.soldCount = data?.soldCount ?? 0
    }
    return { rows: data?.pageList ?? [], total: total ?? 0 }
  }
  return { same, load }
}
