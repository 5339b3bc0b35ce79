import { reactive } from 'vue'
import { useLookup } from '@/blocks/form/lookup'
import { getCatalogAndCarSeriesByBrandID } from '@/common/api/module/sassV5'
import type { Id } from '@/common/api/types/common'
import type { SeriesGroup } from '@/common/api/types/sassV5'

/** The brand that was tapped last, and its series for a panel that opens once they have come. */
export function useSeriesPanel() {
  const panel = reactive({
    brandId: '' as Id,
    brandName: '',
    groups: [] as SeriesGroup[],
    shown: false,
    open,
  })
  const getSeriesList = useLookup({
    getText: () => String(panel.brandId),
    load: brandID => getCatalogAndCarSeriesByBrandID({ brandID }),
    onLoaded: ({ data }) => Object.assign(panel, { groups: data ?? [], shown: true }),
  })
  function open({ id, name }: { id: Id; name: string }) {
    panel.brandId = id
    panel.brandName = name
    void getSeriesList()
  }
  return panel
}
