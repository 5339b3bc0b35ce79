import { updateStatistics } from '@/common/api/module/statisticsManage'
import { getClientAuthorization } from '@/common/api/request'
import { hostInfo } from '@/host'
import { storage } from '@/host/storage'
import { getPageStack, type Page } from '@/runtime'
import { settings } from '@/settings'
import { ensureArray, useUserInfoStore } from '@/store'
import { clickEventNames } from './clickEventNames'
import { getSystemIp } from './networkInfo'

const queueKey = '_qd_statistics_route_'

/** One stay on a screen or one tap, kept until the next upload. Times are ISO texts. */
interface StatisticsRecord {
  /** When the screen came to the front, in ms: finds a stay again. */
  code?: number
  pagePath: string
  titleText: string
  startTime: string
  endTime: string
  stayTime: number | ''
  referrer: string
  referrerTitle: string
  eventName: string
  /** 1 a stay, 2 a tap. */
  eventType: 1 | 2
}

const readQueue = () => ensureArray<StatisticsRecord>(storage.get(queueKey))

function enqueue(
  record: Partial<StatisticsRecord> & Pick<StatisticsRecord, 'startTime' | 'eventType'>,
): void {
  const [page, below] = [...getPageStack()].reverse()
  const place = {
    pagePath: page?.route ?? '',
    titleText: page?.barTitle ?? '',
    referrer: below?.route ?? '',
    referrerTitle: below?.barTitle ?? '',
  }
  storage.set(queueKey, [...readQueue(), { endTime: '', stayTime: '', eventName: '', ...place, ...record }])
}

/** When each screen that is in front came there, in ms. */
const entered = new WeakMap<Page, number>()

/** Counts how long each screen stays in front; told of every screen's coming and going. */
export function pageStayMixin(page: Page, hook: 'show' | 'hide' | 'unload'): void {
  const code = entered.get(page)
  if (hook === 'show') {
    const now = new Date()
    entered.set(page, now.getTime())
    enqueue({ code: now.getTime(), startTime: now.toISOString(), eventType: 1 })
  } else if (code !== undefined) {
    entered.delete(page)
    endStay(code)
  }
}

function endStay(code: number): void {
  const queue = readQueue()
  const record = queue.findLast(it => it.code === code)
  // Posted in the meantime: the stay goes without its end.
  if (!record) return
  const now = new Date()
  record.endTime = now.toISOString()
  record.stayTime = now.getTime() - code
  storage.set(queueKey, queue)
}

/** Counts a tap, if the table knows it. */
export function clickReport({ page, eventName }: { page: string; eventName: string }): void {
  const name = clickEventNames[page]?.[eventName]
  if (!name) return
  const now = new Date().toISOString()
  enqueue({ eventName: name, eventType: 2, startTime: now, endTime: now })
}

/** Posts what was counted, in one batch. What fails to arrive is lost. */
export async function updateWatch(): Promise<void> {
  // Taken before the first wait: the next user's taps and token are none of this batch's.
  const { userInfo: user, token } = useUserInfoStore()
  const queue = readQueue()
  if (!user.id || !queue.length) return
  storage.remove(queueKey)
  const place = await getSystemIp().catch(() => undefined)
  const [, browserName = '', browserVersion = ''] =
    /(Chrome|Safari)\/([\d.]+)/.exec(navigator.userAgent) ?? []
  const batch = {
    apiVersion: 'v1',
    appVersion: settings.version,
    browserName,
    browserVersion,
    carrier: '',
    city: place?.city ?? '',
    country: place?.country ?? '',
    deviceBrand: hostInfo.deviceBrand,
    deviceId: hostInfo.deviceId,
    deviceModel: hostInfo.deviceModel,
    deviceOrientation: 'portrait',
    groupName: user.groupName,
    storeName: user.storeName,
    hostPackageName: hostInfo.hostPackageName,
    ip: place?.cip ?? '',
    ipProvider: settings.ipService.provider,
    latitude: place?.latitude ?? '',
    longitude: place?.longitude ?? '',
    macAddr: '',
    networkType: place?.networkType ?? '',
    nickname: user.nickname,
    openId: '',
    osName: hostInfo.osName,
    osVersion: hostInfo.osVersion,
    projectCode: 'saas',
    province: place?.province ?? '',
    screenHeight: screen.height,
    screenWidth: screen.width,
    storeType: '',
    uniPlatform: hostInfo.platform,
    userId: user.id,
    username: user.username,
    wxAppId: '',
    eventList: queue.map(event),
    header: { Authorization: token || getClientAuthorization() },
    hideLoading: true,
    hideErrorToast: true,
  }
  updateStatistics(batch).catch(() => {})
}

const event = (record: StatisticsRecord) => ({
  endTime: record.endTime,
  eventName: record.eventName,
  eventType: record.eventType,
  pagePath: record.pagePath,
  referrer: record.referrer,
  referrerTitle: record.referrerTitle,
  referrerHost: '',
  startTime: record.startTime,
  stayTime: record.stayTime,
  timeFinish: record.endTime,
  titleText: record.titleText,
  url: '',
  urlQuery: '',
})
