import type { FilterField } from '@/common/api/types/configManage'
import type { TreeNode } from '@/store'

type Item = Pick<FilterField, 'fieldName' | 'fieldType' | 'value' | 'list'>
type Fields = Record<string, unknown>

/** The number 0 counts as empty here, the text "0" does not. */
const filled = (value: unknown) => !!value
const orNull = (value: unknown) => (value === '' ? null : value)

/**
 * Makes the request fields of a list query from filter items and their values. A field without a value is left
 * out; the items stay as they are.
 */
export function filterHandle(items: Item[]): Fields {
  const request: Fields = {}
  for (const item of items ?? []) {
    const value = requestValue(item)
    if (value !== undefined) request[item.fieldName] = value
  }
  return request
}

function requestValue({ fieldType, value, list }: Item): unknown {
  switch (fieldType) {
    case 'tree_multi_select':
      return ((value as TreeNode[] | null) ?? []).map(option => orNull(option.value))
    case 'tree_select':
      return (value as TreeNode[] | null)?.[0]?.value ?? undefined
    case 'input_range':
      return listValue(value, ends => ends.slice(0, 2).map(orNull))
    case 'area_any_select':
      return filled(value) ? areaIds(value as Record<string, unknown>) : undefined
    case 'region_store_select':
      return filled(value) ? regionAndStore(value, (list ?? []) as TreeNode[]) : undefined
    default:
      if (Array.isArray(value))
        return listValue(value, all => all.map((end, at) => (at < 2 ? orNull(end) : end)))
      return filled(value) ? value : undefined
  }
}

/** A list is sent when one of its first two elements is filled: both ends of a range, or the first choices. */
function listValue(value: unknown, shape: (list: unknown[]) => unknown[]): unknown[] | undefined {
  const list = Array.isArray(value) ? value : []
  return filled(list[0]) || filled(list[1]) ? shape(list) : undefined
}

function areaIds(place: Fields): Fields | null {
  const { provinceCode, provinceName, cityCode, cityName, areaCode, areaName } = place
  if (!filled(provinceCode) && !filled(cityCode) && !filled(areaCode)) return null
  return { provinceId: provinceCode, provinceName, cityId: cityCode, cityName, areaId: areaCode, areaName }
}

/** The chosen region and store, or those of a bare store id, with which the filter screen starts the field. */
function regionAndStore(value: unknown, regions: TreeNode[]): Fields | undefined {
  const { regionId, regionName, storeId } = value as Fields
  if (filled(storeId)) return value as Fields
  if (filled(regionId)) return { regionId, regionName }
  let found: Fields | undefined
  for (const region of regions) {
    for (const store of region.children ?? []) {
      if (String(store.value) !== String(value)) continue
      found = {
        regionId: region.value,
        regionName: region.label,
        storeId: store.value,
        storeName: store.label,
      }
    }
  }
  return found
}
