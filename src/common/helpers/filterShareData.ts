import type { ExtensibleRecord } from '@/common/api/types/common'

const isPresent = (value: unknown) => (value ?? '') !== ''

/** Puts the unit behind a figure, unless the text already speaks for itself ("面议", "12.5万"). */
const withUnit = (value: unknown, unit: string) =>
  !isPresent(value) || /[\u4e00-\u9fa5]/.test(String(value)) ? value : `${value}${unit}`

/** A copy of a car record with the texts that posters, share cards and template pages print. */
export function filterCarInfo(car?: ExtensibleRecord | null): ExtensibleRecord {
  if (!car) return {}
  // Screens hand over what Vue observes, which `structuredClone` refuses.
  const copy: ExtensibleRecord = JSON.parse(JSON.stringify(car))
  const { brandName, seriesName, year, suggestedSellingPrice: price } = copy
  const names = [brandName, seriesName].filter(isPresent).map(name => `${name} `)
  return {
    ...copy,
    brandSeriesYear: names.join('') + (isPresent(year) ? `${year}款` : ''),
    suggestedSellingPrice: isPresent(price) && price !== '暂未定价' ? withUnit(price, '万') : '面议',
    newCarGuidePrice: withUnit(copy.newCarGuidePrice, '万'),
    drivenDistance: withUnit(copy.drivenDistance, '公里'),
    registrationDate: isPresent(copy.registrationDate) ? withUnit(copy.registrationDate, '上牌') : '未上牌',
  }
}
