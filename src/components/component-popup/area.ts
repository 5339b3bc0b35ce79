import type { Option, Value } from '../choice/options'

// Forms hold a place as `provinceCode`, `provinceName`, `cityCode`, `cityName`, `areaCode` and `areaName`.
export const areaLevels = ['province', 'city', 'area']

export const getAreaCodes = (place: Value, parts = areaLevels) => parts.map(part => place?.[`${part}Code`])

/** Parts without an entry are empty texts. */
export const toArea = (entries: Option[], parts = areaLevels): Value =>
  Object.fromEntries(
    parts.flatMap((part, at) => [
      [`${part}Code`, entries[at]?.value ?? ''],
      [`${part}Name`, entries[at]?.label ?? ''],
    ]),
  )
