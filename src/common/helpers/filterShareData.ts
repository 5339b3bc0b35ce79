export interface ShareCar {
  brandName?: string | null
  seriesName?: string | null
  year?: string | number | null
  suggestedSellingPrice?: string | number | null
  newCarGuidePrice?: string | number | null
  drivenDistance?: string | number | null
  registrationDate?: string | null
  [field: string]: unknown
}

const present = <Value>(value: Value): value is NonNullable<Value> => value !== null && value !== undefined

/** Puts the unit behind a figure, unless the text already speaks for itself ("面议", "12.5万"). */
function withUnit(value: string | number, unit: string): string {
  const text = String(value)
  return !text || /[\u4e00-\u9fa5]/.test(text) ? text : text + unit
}

/** A copy of a car record with the texts that posters, share cards and template pages print. */
export function filterCarInfo(car?: ShareCar | null): ShareCar & { brandSeriesYear?: string } {
  if (!car) return {}
  const copy = structuredClone(car)
  const { brandName, seriesName, year, suggestedSellingPrice: price } = copy
  const named = [brandName, seriesName].filter(present).map(name => `${name} `)
  copy.brandSeriesYear = named.join('') + (present(year) ? `${year}款` : '')
  copy.suggestedSellingPrice =
    !present(price) || price === '' || price === '暂未定价' ? '面议' : withUnit(price, '万')
  if (present(copy.newCarGuidePrice)) copy.newCarGuidePrice = withUnit(copy.newCarGuidePrice, '万')
  if (present(copy.drivenDistance)) copy.drivenDistance = withUnit(copy.drivenDistance, '公里')
  copy.registrationDate = present(copy.registrationDate) ? withUnit(copy.registrationDate, '上牌') : '未上牌'
  return copy
}
