import { watch } from 'vue'
import type { Id } from '@/common/api/types/common'
import { useStore } from '@/store'

/**
 * Lets the region and the names of a form follow its store, whoever changes it; a row for a store does so by itself.
 * A store that the user's tree does not hold changes nothing.
 */
export function useStoreFields(form: object, field = 'storeId'): void {
  const store = useStore()
  // The stores may come after the form.
  watch(
    () => store.getStoreWithRegion((form as Record<string, Id | null | undefined>)[field]),
    place => {
      if (!place) return
      // Only the form's own store says where the record belongs.
      const followers = field === 'storeId' ? place : { [field.replace(/Id$/, 'Name')]: place.storeName }
      Object.assign(form, followers)
    },
    { immediate: true },
  )
}
