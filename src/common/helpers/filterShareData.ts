import type { SharedCar } from '@/common/api/types/carManage'

const hasValue = (value: unknown) => (value ?? '') !== ''

/** Appends the unit to a number. A text with Chinese characters stays as it is: "面议", "12.5万". */
function appendUnit<Value>(value: Value, unit: string): Value | string {
  const isFormatted = /[\u4e00-\u9fa5]/.test(String(value))
  return hasValue(value) && !isFormatted ? `${value}${unit}` : value
}

/** Formats the texts of a car for posters and shared cards. Filters nothing. Returns a copy of the car. */
export function filterCarInfo(car?: SharedCar | null): SharedCar {
  if (!car) return {}
  // Not `structuredClone`: it can't copy the reactive objects that screens pass.
  const copy: SharedCar = JSON.parse(JSON.stringify(car))
  const { brandName, seriesName, year, suggestedSellingPrice: price, registrationDate } = copy
  const names = [brandName, seriesName].filter(hasValue).map(name => `${name} `)
  const hasPrice = hasValue(price) && price !== '暂未定价'
  return {
    ...copy,
    brandSeriesYear: names.join('') + (hasValue(year) ? `${year}款` : ''),
    suggestedSellingPrice: hasPrice ? appendUnit(price, '万') : '面议',
    newCarGuidePrice: appendUnit(copy.newCarGuidePrice, '万'),
    drivenDistance: appendUnit(copy.drivenDistance, '公里'),
    registrationDate: hasValue(registrationDate) ? appendUnit(registrationDate, '上牌') : '未上牌',
  }
}
