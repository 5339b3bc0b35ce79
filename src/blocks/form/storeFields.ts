import { watch } from 'vue'
import type { Id } from '@/common/api/types/common'
import { useStore } from '@/store'

/**
 * Updates the region and the names in a form whenever its store changes. Rows with the control `store` call this
 * themselves. A store that the user has no access to changes nothing.
 */
export function useStoreFields(form: object, field = 'storeId'): void {
  const store = useStore()
  watch(
    // This also changes when the list of stores has loaded, which may be later than the form.
    () => store.getStoreWithRegion((form as Record<string, Id | null | undefined>)[field]),
    storeWithRegion => {
      if (!storeWithRegion) return
      // Only `storeId` decides on the region of the record. For other fields, such as `sourceStoreId`, only the name
      // is set.
      const nameField = field.replace(/Id$/, 'Name')
      if (field === 'storeId') Object.assign(form, storeWithRegion)
      else Object.assign(form, { [nameField]: storeWithRegion.storeName })
    },
    { immediate: true },
  )
}
