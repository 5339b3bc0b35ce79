import type { Area } from '@/common/api/types/common'
import { findPath } from '@/components/choice/options'
import { useCommonStore } from '@/store'

/**
 * Whether the city of an area has districts. A few cities have none, so the user can't choose one. Also true if the
 * city is unknown.
 */
export function hasDistricts({ provinceId, cityId }: Area): boolean {
  const [, city] = findPath(useCommonStore().cityList, 'value', [provinceId, cityId])
  return !city || !!city.children?.length
}
