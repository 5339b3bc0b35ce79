import { SolarDay } from 'tyme4ts'
import { dateFormat } from '@/common/helpers/tools'

/** A day in all forms that posters print, by the names that their elements use. */
export function posterDates(date: Date) {
  const say = (locale: string, options: Intl.DateTimeFormatOptions) =>
    new Intl.DateTimeFormat(locale, options).format(date)
  // Not the browser's own calendar, which begins some years a day late or early.
  const lunar = SolarDay.fromYmd(date.getFullYear(), date.getMonth() + 1, date.getDate()).getLunarDay()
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
    gzYearMonthDay: lunar.toString().replace('农历', '').replace('十二月', '腊月'),
  }
}
