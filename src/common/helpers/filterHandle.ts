import type { TreeNode } from '@/common/api/types/common'
import type { FilterField } from '@/common/api/types/configManage'
import { looseEqual } from './looseEqual'

type Item = Pick<FilterField, 'fieldName' | 'fieldType' | 'value' | 'list'>
type Fields = Record<string, unknown>

/**
 * Makes the request fields of a list query from filter items and their values. A field without a value is left
 * out; the number 0 is none, the text "0" is one. The items stay as they are.
 */
export function filterHandle(items: Item[]): Fields {
  const fields = items.map(item => [item.fieldName, requestValue(item)])
  return Object.fromEntries(fields.filter(([, value]) => value !== undefined))
}

function requestValue({ fieldType, value, list }: Item): unknown {
  const choices = Array.isArray(value) ? value : undefined
  if (fieldType === 'tree_multi_select') return (choices ?? []).map(option => orNull(option.value))
  if (fieldType === 'tree_select') return choices?.[0]?.value ?? undefined
  if (choices) {
    // Both ends of a range, or the first choices: one of them must be there.
    const ends = choices.slice(0, 2).map(orNull)
    return ends.some(Boolean) ? [...ends, ...choices.slice(2)] : undefined
  }
  if (!value) return undefined
  if (fieldType === 'area_any_select') return areaIds(value as Fields)
  if (fieldType === 'region_store_select') return regionAndStore(value as Fields | string, list ?? [])
  return value
}

/** Where a region and store are chosen. */
export const isRegionStoreField = ({ fieldType }: Item) => fieldType === 'region_store_select'

/**
 * A field with the value that its view begins with. The bare id of a store is nobody's choice: the screen that set the
 * view up happened to show it.
 */
export const removeUnchosenStore = (field: FilterField): FilterField =>
  isRegionStoreField(field) && typeof field.value !== 'object' ? { ...field, value: null } : field

/** The items with the values that were set for fields of the same names. */
export const applyFilterValues = (items: FilterField[], set: FilterField[]): FilterField[] =>
  items.map(item => {
    const { value } = set.findLast(it => it.fieldName === item.fieldName) ?? item
    return { ...item, value }
  })

/** The service writes an empty end of a range as the text "null". */
const orNull = (value: unknown) => (value === '' || value === 'null' ? null : value)

function areaIds(place: Fields): Fields | null {
  const { provinceCode, provinceName, cityCode, cityName, areaCode, areaName } = place
  if (!provinceCode && !cityCode && !areaCode) return null
  return { provinceId: provinceCode, provinceName, cityId: cityCode, cityName, areaId: areaCode, areaName }
}

/** The chosen region and store, or those of a bare store id, with which a view may be stored. */
function regionAndStore(value: Fields | string, regions: TreeNode[]): Fields | undefined {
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
