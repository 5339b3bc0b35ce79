import { watch } from 'vue'
import type { Id } from '@/common/api/types/common'
import { useStore } from '@/store'

interface FormStore {
  storeId?: Id | null
  storeName?: string
  regionId?: Id | null
  regionName?: string
}

/**
 * Lets the region and the names of a form follow its store, whoever changes it. A store that the user's tree does not
 * hold changes nothing.
 */
export function useStoreOfForm(form: FormStore): void {
  const store = useStore()
  watch(
    () => form.storeId,
    id => {
      const place = store.placeOf(id)
      if (place) Object.assign(form, place)
    },
    { immediate: true },
  )
}
