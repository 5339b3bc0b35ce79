import { carModelFields } from '@/blocks/form/brandModel'
import type { StockCarFilter } from '@/common/api/types/clueManage'

const fields = [
  ...carModelFields,
  ...(['carAgeStart', 'carAgeEnd', 'carTypeId', 'drivenDistanceStart', 'drivenDistanceEnd'] as const),
  ...(['emissionStd', 'exteriorColorId', 'regionId', 'regionName', 'storeId', 'storeName'] as const),
  ...(['suggestedSellingPriceStart', 'suggestedSellingPriceEnd'] as const),
]

/** A filter with the given fields; the others are empty and don't restrict. */
export const stockCarFilter = (preset: StockCarFilter = {}): StockCarFilter =>
  Object.fromEntries(fields.map(field => [field, preset[field] ?? '']))

/** What the service hears of it: the names are for the user. */
export function filterQuery(filter: StockCarFilter): StockCarFilter {
  const query = Object.fromEntries(Object.entries(filter).filter(([field]) => !field.endsWith('Name')))
  // A store of another region than that of the scope has cars too.
  return query.storeId && !query.regionId ? { ...query, regionId: 'null' } : query
}
