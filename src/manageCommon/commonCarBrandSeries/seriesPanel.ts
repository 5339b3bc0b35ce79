import { reactive } from 'vue'
import { useLookup } from '@/blocks/form/lookup'
import { getCatalogAndCarSeriesByBrandID } from '@/common/api/module/sassV5'
import type { Id } from '@/common/api/types/common'
import type { SeriesGroup } from '@/common/api/types/sassV5'

/**
 * The state of a panel that shows the series of a brand. `open` loads the series; the panel opens when they have
 * loaded.
 */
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

  function open({ id, name }: { id: Id; name: string }) {
    panel.brandId = id
    panel.brandName = name
    void loadSeries()
  }

  return panel
}
