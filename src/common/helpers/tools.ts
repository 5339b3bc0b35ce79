import { host, hostInfo } from '@/host'
import { settings } from '@/settings'

/**
 * Formats a date as local time, for example with the pattern "YYYY-mm-dd HH:MM:SS". In the pattern, "mm" is the month and
 * "MM" the minute. "mm" gives "05", "m" gives "5".
 */
export function dateFormat(pattern: string, date: Date | string | number | null | undefined): string {
  if (!date) return ''
  const time = typeof date === 'string' ? parseLocalTime(date) : new Date(date)
  const parts = {
    Y: time.getFullYear(),
    m: time.getMonth() + 1,
    d: time.getDate(),
    H: time.getHours(),
    M: time.getMinutes(),
    S: time.getSeconds(),
  }
  let text = pattern
  for (const [letter, value] of Object.entries(parts)) {
    text = text.replace(new RegExp(`${letter}+`), letters => String(value).padStart(letters.length, '0'))
  }
  return text
}

/** Formats a date like the server does: "2026-12-23". */
export const formatDay = (date: Date) => dateFormat('YYYY-mm-dd', date)
export const today = () => formatDay(new Date())

/** Returns the date a number of days before today, such as "2026-12-23". */
export function daysAgo(days: number): string {
  const date = new Date()
  date.setDate(date.getDate() - days)
  return formatDay(date)
}

/**
 * Parses a date text of the server as local time: "2026-05", "2026-05-06 12:30:00.123" or "2026-05-06T12:30:00". Not
 * `new Date(text)`, because phones parse these texts differently.
 */
function parseLocalTime(text: string): Date {
  const numbers = (text.match(/\d+/g) ?? []).map(Number)
  const [year = NaN, month = 1, day = 1, hour = 0, minute = 0, second = 0] = numbers
  return new Date(year, month - 1, day, hour, minute, second)
}

/** Returns the decoded value of a query parameter, or null if it is missing. Ignores the case of its name. */
export function getQuery(link: string, name: string): string | null {
  const search = link.includes('?') ? link.split('?')[1]! : link
  const pair = search
    .split('&')
    .find(parameter => parameter.toLowerCase().startsWith(`${name.toLowerCase()}=`))
  if (pair === undefined) return null
  const value = pair.slice(name.length + 1)
  try {
    return decodeURIComponent(value)
  } catch {
    return value
  }
}

/** The apps that `launchApp` opens: package name on Android, URL scheme on the iPhone. */
const externalApps = [
  ['com.tencent.mm', 'weixin://'],
  ['com.tencent.wework', 'wxwork://'],
  ['com.ss.android.ugc.aweme', 'snssdk1128://'],
  ['com.smile.gifmaker', 'kwai://'],
] as const

/** Opens another app on the phone: 0 is WeChat, 1 WeCom, 2 Douyin, 3 Kuaishou. */
export function launchApp(index: 0 | 1 | 2 | 3): void {
  const [packageName, scheme] = externalApps[index]
  void host.launchApp(hostInfo.platform === 'ios' ? { scheme } : { packageName })
}

/** Shows the floating label "测试版本" in test versions of the app. */
export function showDebugTip(): void {
  const label = { text: '测试版本', width: 74, height: 24, right: 12, bottom: 60 }
  if (settings.environment === 'development') void host.showLabel(label)
}
