import { SolarDay } from 'tyme4ts'
import { dateFormat } from '@/common/helpers/tools'

/** Returns a date in all formats that posters can show. Poster elements refer to the formats by these field names. */
export function getPosterDates(date: Date) {
  const formatFor = (locale: string, options: Intl.DateTimeFormatOptions) =>
    new Intl.DateTimeFormat(locale, options).format(date)
  // The lunar calendar of `Intl` can't be used, because some of its years begin one day too early or too late.
  const lunarDay = SolarDay.fromYmd(date.getFullYear(), date.getMonth() + 1, date.getDate()).getLunarDay()
  return {
    year: dateFormat('YYYY', date),
    month: dateFormat('mm', date),
    day: dateFormat('d', date),
    monthSlashDay: dateFormat('mm/dd', date),
    monthDotDay: dateFormat('m.d', date),
    enMonth: formatFor('en-US', { month: 'short' }),
    cnMonth: formatFor('zh-CN', { month: 'long' }),
    week: formatFor('zh-CN', { weekday: 'long' }),
    enWeek: formatFor('en-US', { weekday: 'long' }),
    // For example "丙午年十一月十五".
    gzYearMonthDay: lunarDay.toString().replace('农历', '').replace('十二月', '腊月'),
  }
}
