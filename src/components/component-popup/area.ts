import type { Option, Value } from '../choice/options'

/**
 * The levels of an area: province, city and district. Forms store an area in the fields `provinceCode`,
 * `provinceName`, `cityCode`, `cityName`, `areaCode` and `areaName`.
 */
export const areaLevels = ['province', 'city', 'area']

/** Returns the codes of the province, the city and the district that a form contains. */
export const getAreaCodes = (area: Value, levels = areaLevels) => levels.map(level => area?.[`${level}Code`])

/**
 * Converts the chosen province, city and district to form fields, such as `cityCode` and `cityName`. If no district is
 * chosen, its fields are "".
 */
export function toAreaFields(options: Option[], levels = areaLevels): Value {
  const fields = levels.flatMap((level, index) => {
    const option = options[index]
    return [
      [`${level}Code`, option?.value ?? ''],
      [`${level}Name`, option?.label ?? ''],
    ]
  })
  return Object.fromEntries(fields)
}
