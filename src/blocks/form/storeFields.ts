import { watch } from 'vue'
import type { Id } from '@/common/api/types/common'
import { useStore } from '@/store'

/**
 * Updates the region, and the names of region and store, whenever the store in a form changes. Nothing is updated if the
 * user has no access to the store. `useForm` calls this function for all rows with the control `store`.
 */
export function useStoreFields(form: object, field = 'storeId'): void {
  const store = useStore()
  watch(
    // This value also changes when the list of stores has loaded. The form may have loaded earlier.
    () => store.getStoreWithRegion((form as Record<string, Id | null | undefined>)[field]),
    storeWithRegion => {
      if (!storeWithRegion) return
      // The field `storeId` also decides on the region of the record. For other fields, such as `sourceStoreId`, only the
      // name of the store is updated.
      const nameField = field.replace(/Id$/, 'Name')
      if (field === 'storeId') Object.assign(form, storeWithRegion)
      else Object.assign(form, { [nameField]: storeWithRegion.storeName })
    },
    { immediate: true },
  )
}
