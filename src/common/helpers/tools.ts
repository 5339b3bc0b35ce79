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

/** Reads a date text of the service as local time: "2026-05-06 12:30:00.123", also with a "T" in the middle. */
export function localTime(text: string): Date {
  return new Date(text.split('.')[0]!.replace('T', ' ').replaceAll('-', '/'))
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

const apps = [
  { name: '微信', packageName: 'com.tencent.mm', scheme: 'weixin://' },
  { name: '企业微信', packageName: 'com.tencent.wework', scheme: 'wework://' },
  { name: '抖音', packageName: 'com.ss.android.ugc.aweme', scheme: 'snssdk1128://' },
  { name: '快手', packageName: 'com.smile.gifmaker', scheme: 'kwai://' },
]

/** Opens another app: 0 WeChat, 1 WeCom, 2 Douyin, 3 Kuaishou. */
export function launchApp(index: number): void {
  const { packageName, scheme } = apps[index]!
  host
    .launchApp(hostInfo.platform === 'ios' ? { scheme } : { packageName })
    .catch(error => console.error(error))
}

/** The file path of a picture given as data text. */
export async function base64ToPath(dataText: string): Promise<string> {
  if (!/^data:[\w-]+\/[\w.+-]+;/.test(dataText)) throw new Error('base64 error')
  return URL.createObjectURL(await (await fetch(dataText)).blob())
}

/** Marks the builds that testers use. */
export function showDebugTip(): void {
  if (settings.environment === 'development') void host.showLabel({ text: '测试版本', width: 74, height: 24 })
}
