import type { Option, Value } from '../choice/options'

/**
 * The levels of an area: province, city and district. Forms store an area in the fields `provinceCode`,
 * `provinceName`, `cityCode`, `cityName`, `areaCode` and `areaName`.
 */
export const areaLevels = ['province', 'city', 'area']

/** Returns the codes of the province, the city and the district that a form contains. */
export const getAreaCodes = (area: Value, levels = areaLevels) => levels.map(level => area?.[`${level}Code`])

/** Converts the chosen province, city and district to form fields. Without a district, its code and name are "". */
export const toAreaFields = (options: Option[], levels = areaLevels): Value =>
  Object.fromEntries(
    levels.flatMap((level, index) => [
      [`${level}Code`, options[index]?.value ?? ''],
      [`${level}Name`, options[index]?.label ?? ''],
    ]),
  )
