import { carModelFields } from '@/blocks/form/brandModel'
import type { StockCarFilter } from '@/common/api/types/clueManage'

const fields = [
  ...carModelFields,
  'carAgeStart',
  'carAgeEnd',
  'carTypeId',
  'drivenDistanceStart',
  'drivenDistanceEnd',
  'emissionStd',
  'exteriorColorId',
  'regionId',
  'regionName',
  'storeId',
  'storeName',
  'suggestedSellingPriceStart',
  'suggestedSellingPriceEnd',
] as const

/** Creates a filter with the given values. The other fields are empty, so they don't filter. */
export const createStockCarFilter = (preset: StockCarFilter = {}): StockCarFilter =>
  Object.fromEntries(fields.map(field => [field, preset[field] ?? '']))

/** Converts a filter to request parameters. Drops the names, because they are only shown to the user. */
export function toStockCarQuery(filter: StockCarFilter): StockCarFilter {
  const query = Object.fromEntries(Object.entries(filter).filter(([field]) => !field.endsWith('Name')))
  // The store may be in another region than the current scope. "null" keeps the request layer from adding that region.
  if (query.storeId && !query.regionId) query.regionId = 'null'
  return query
}
