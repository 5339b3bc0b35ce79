import { dateFormat } from '@/common/helpers/tools'

const lunarDays =
  '初一 初二 初三 初四 初五 初六 初七 初八 初九 初十 十一 十二 十三 十四 十五 十六 十七 十八 十九 二十 廿一 廿二 廿三 廿四 廿五 廿六 廿七 廿八 廿九 三十'.split(
    ' ',
  )

/** A day in all forms that posters print, by the names that their elements use. */
export function posterDates(date: Date) {
  const say = (locale: string, options: Intl.DateTimeFormatOptions) =>
    new Intl.DateTimeFormat(locale, options).format(date)
  const lunar = new Intl.DateTimeFormat('zh-CN-u-ca-chinese', {
    year: 'numeric',
    month: 'long',
    day: 'numeric',
  }).formatToParts(date)
  // Only calendars like this one have the type "yearName", which the language's declarations don't know.
  const part = (type: string) => lunar.find(it => (it.type as string) === type)?.value ?? ''
  return {
    year: dateFormat('YYYY', date),
    month: dateFormat('mm', date),
    day: dateFormat('d', date),
    monthSlashDay: dateFormat('mm/dd', date),
    monthDotDay: dateFormat('m.d', date),
    enMonth: say('en-US', { month: 'short' }),
    cnMonth: say('zh-CN', { month: 'long' }),
    week: say('zh-CN', { weekday: 'long' }),
    enWeek: say('en-US', { weekday: 'long' }),
    gzYearMonthDay: `${part('yearName')}年${part('month')}${lunarDays[Number(part('day')) - 1]}`,
  }
}
