import type { TreeNode } from '@/common/api/types/common'
import type { FilterField } from '@/common/api/types/configManage'
import { looseEqual } from './looseEqual'

type FilterValue = Pick<FilterField, 'fieldName' | 'fieldType' | 'value' | 'list'>
type Fields = Record<string, unknown>

/**
 * Converts filter fields to request parameters. Leaves out fields without a value. The number 0 counts as no value,
 * but the text "0" counts as a value.
 */
export function filterHandle(filterFields: FilterValue[]): Fields {
  const parameters = filterFields.map(field => [field.fieldName, toRequestValue(field)])
  return Object.fromEntries(parameters.filter(([, value]) => value !== undefined))
}

/** Converts the value of a filter field to what the server expects. Returns undefined if the field has no value. */
function toRequestValue({ fieldType, value, list }: FilterValue): unknown {
  const values = Array.isArray(value) ? value : undefined
  if (fieldType === 'tree_multi_select') return (values ?? []).map(option => emptyToNull(option.value))
  // The field stores its only selected option as a list with one entry.
  if (fieldType === 'tree_select') return values?.[0]?.value ?? undefined
  if (values) {
    // In a range, one of the two values may be empty, but not both. A list of selected options is checked in the same way.
    const firstTwo = values.slice(0, 2).map(emptyToNull)
    return firstTwo.some(Boolean) ? [...firstTwo, ...values.slice(2)] : undefined
  }
  if (!value) return undefined
  if (fieldType === 'area_any_select') return toAreaParameters(value as Fields)
  if (fieldType === 'region_store_select') return toScopeParameters(value as Fields | string, list ?? [])
  return value
}

/** Whether a filter field selects a region and store. */
export const isRegionStoreField = ({ fieldType }: FilterValue) => fieldType === 'region_store_select'

/**
 * Removes the initial value of a store field if it is a plain id. Such an id was saved by accident when the view was
 * created: it is the store that the app showed at that time. A store that the user has selected is saved as an
 * object.
 */
export const removeUnchosenStore = (field: FilterField): FilterField =>
  isRegionStoreField(field) && typeof field.value !== 'object' ? { ...field, value: null } : field

/**
 * Returns the filter fields with the values of the fields in `changedFields` that have the same name. If several
 * changed fields have the same name, the last one counts.
 */
export const applyFilterValues = (filterFields: FilterField[], changedFields: FilterField[]): FilterField[] =>
  filterFields.map(field => {
    const { value } = changedFields.findLast(changed => changed.fieldName === field.fieldName) ?? field
    return { ...field, value }
  })

/** Converts an empty end of a range to null. In saved filters the server returns it as the text "null". */
const emptyToNull = (value: unknown) => (value === '' || value === 'null' ? null : value)

/** Returns the request parameters for a province, city or district, or null if none is selected. */
function toAreaParameters(area: Fields): Fields | null {
  const { provinceCode, provinceName, cityCode, cityName, areaCode, areaName } = area
  if (!provinceCode && !cityCode && !areaCode) return null
  return { provinceId: provinceCode, provinceName, cityId: cityCode, cityName, areaId: areaCode, areaName }
}

/** Returns the selected region and store. A saved view may contain only the id of a store: finds its region, too. */
function toScopeParameters(value: Fields | string, regions: TreeNode[]): Fields | undefined {
  const { regionId, regionName, storeId } = value as Fields
  if (storeId) return value as Fields
  if (regionId) return { regionId, regionName }
  const stores = regions.flatMap(region =>
    (region.children ?? []).map(store => ({
      regionId: region.value,
      regionName: region.label,
      storeId: store.value,
      storeName: store.label,
    })),
  )
  return stores.findLast(store => looseEqual(store.storeId, value))
}
