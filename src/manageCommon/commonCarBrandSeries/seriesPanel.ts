import { reactive } from 'vue'
import { useLookup } from '@/blocks/form/lookup'
import { getCatalogAndCarSeriesByBrandID } from '@/common/api/module/sassV5'
import type { Id } from '@/common/api/types/common'
import type { SeriesGroup } from '@/common/api/types/sassV5'

/** Returns the state of the panel in which the user chooses a series of a brand. */
export function useSeriesPanel() {
  const panel = reactive({
    brandId: '' as Id,
    brandName: '',
    groups: [] as SeriesGroup[],
    isOpen: false,
    open,
  })
  const loadSeries = useLookup({
    getText: () => String(panel.brandId),
    load: brandID => getCatalogAndCarSeriesByBrandID({ brandID }),
    onLoaded: ({ data }) => Object.assign(panel, { groups: data ?? [], isOpen: true }),
  })

  /** Loads the series of a brand. The panel opens when they have loaded. */
  function open({ id, name }: { id: Id; name: string }) {
    panel.brandId = id
    panel.brandName = name
    void loadSeries()
  }

  return panel
}
