import type { Place } from '@/common/api/types/common'
import { entriesOf } from '@/components/choice/options'
import { useCommonStore } from '@/store'

/** A few cities have no districts: with them a place is whole. */
export function hasDistricts({ provinceId, cityId }: Place): boolean {
  const [, city] = entriesOf(useCommonStore().cityList, 'value', [provinceId, cityId])
  return !city || !!city.children?.length
}
