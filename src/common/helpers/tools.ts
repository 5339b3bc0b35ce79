import { host, hostInfo } from '@/host'
import { settings } from '@/settings'

/**
 * Writes a local date by a pattern whose small "m" is the month and capital "M" the minute:
 * "YYYY-mm-dd HH:MM:SS". Longer runs of a letter are filled with zeros.
 */
export function dateFormat(pattern: string, date: Date | string | number | null | undefined): string {
  if (!date) return ''
  const time = typeof date === 'string' ? localTime(date) : new Date(date)
  const parts = {
    Y: time.getFullYear(),
    m: time.getMonth() + 1,
    d: time.getDate(),
    H: time.getHours(),
    M: time.getMinutes(),
    S: time.getSeconds(),
  }
  return Object.entries(parts).reduce(
    (text, [letter, value]) =>
      text.replace(new RegExp(`${letter}+`), run => String(value).padStart(run.length, '0')),
    pattern,
  )
}

/** "2026-12-23", as the services write days. */
export const formatDay = (date: Date) => dateFormat('YYYY-mm-dd', date)
export const today = () => formatDay(new Date())

export function daysAgo(days: number): string {
  const date = new Date()
  date.setDate(date.getDate() - days)
  return formatDay(date)
}

/**
 * Reads a date text of the service as local time: "2026-05", "2026-05-06 12:30:00.123", also with a "T" in the
 * middle. The engines' own reading differs between phones.
 */
function localTime(text: string): Date {
  const numbers = (text.match(/\d+/g) ?? []).map(Number)
  const [year = NaN, month = 1, day = 1, hour = 0, minute = 0, second = 0] = numbers
  return new Date(year, month - 1, day, hour, minute, second)
}

/** The decoded value of a query parameter, whatever the case of its name; null when there is none. */
export function getQuery(link: string, name: string): string | null {
  const search = link.includes('?') ? link.split('?')[1]! : link
  const pair = search.split('&').find(it => it.toLowerCase().startsWith(`${name.toLowerCase()}=`))
  if (pair === undefined) return null
  const value = pair.slice(name.length + 1)
  try {
    return decodeURIComponent(value)
  } catch {
    return value
  }
}

/** Package on Android and scheme on the iPhone. */
const apps = [
  ['com.tencent.mm', 'weixin://'],
  ['com.tencent.wework', 'wxwork://'],
  ['com.ss.android.ugc.aweme', 'snssdk1128://'],
  ['com.smile.gifmaker', 'kwai://'],
] as const

/** Opens another app: 0 WeChat, 1 WeCom, 2 Douyin, 3 Kuaishou. */
export function launchApp(index: 0 | 1 | 2 | 3): void {
  const [packageName, scheme] = apps[index]
  void host.launchApp(hostInfo.platform === 'ios' ? { scheme } : { packageName })
}

/** Marks the builds that testers use. */
export function showDebugTip(): void {
  const label = { text: '测试版本', width: 74, height: 24, right: 12, bottom: 60 }
  if (settings.environment === 'development') void host.showLabel(label)
}
