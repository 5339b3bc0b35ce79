import type { Option, Value } from '../choice/options'

// Forms hold a place as `provinceCode`, `provinceName`, `cityCode`, `cityName`, `areaCode` and `areaName`.
export const placeParts = ['province', 'city', 'area']

export const codesOf = (place: Value, parts = placeParts) => parts.map(part => place?.[`${part}Code`])

/** Parts without an entry are empty texts. */
export const placeOf = (entries: Option[], parts = placeParts): Value =>
  Object.fromEntries(
    parts.flatMap((part, at) => [
      [`${part}Code`, entries[at]?.value ?? ''],
      [`${part}Name`, entries[at]?.label ?? ''],
    ]),
  )
