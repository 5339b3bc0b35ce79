import type { Area } from '@/common/api/types/common'
import { findPath } from '@/components/choice/options'
import { useCommonStore } from '@/store'

/** A few cities have no districts: with them a place is whole. */
export function hasDistricts({ provinceId, cityId }: Area): boolean {
  const [, city] = findPath(useCommonStore().cityList, 'value', [provinceId, cityId])
  return !city || !!city.children?.length
}
