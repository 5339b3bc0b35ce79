import { updateStatistics } from '@/common/api/module/statisticsManage'
import { getClientAuthorization } from '@/common/api/request'
import type { CodeOf } from '@/common/api/types/common'
import type { UserInfo } from '@/common/api/types/system'
import { hostInfo } from '@/host'
import { storage } from '@/host/storage'
import { getPageStack, type Page } from '@/runtime'
import { settings } from '@/settings'
import { ensureArray, useUserInfoStore } from '@/store'
import { clickEventNames } from './clickEventNames'
import { getSystemIp, type IpInfo } from './networkInfo'

const queueKey = '_qd_statistics_route_'

const StatisticsEvent = { pageView: 1, tap: 2 } as const

/** A page view or a tap, stored on the phone until the next upload. Times are ISO texts. */
interface StatisticsRecord {
  /** Identifies a page view: the time in ms at which the page was shown. */
  code?: number
  pagePath: string
  titleText: string
  startTime: string
  endTime: string
  /** How long the page was shown, in ms. */
  stayTime: number | ''
  /** Route of the page below. */
  referrer: string
  referrerTitle: string
  eventName: string
  eventType: CodeOf<typeof StatisticsEvent>
}

const readQueue = () => ensureArray<StatisticsRecord>(storage.get(queueKey))

/** Stores a page view or tap of the top page for the next upload. */
function enqueue(
  record: Partial<StatisticsRecord> & Pick<StatisticsRecord, 'startTime' | 'eventType'>,
): void {
  const [page, pageBelow] = [...getPageStack()].reverse()
  const pageFields = {
    pagePath: page?.route ?? '',
    titleText: page?.barTitle ?? '',
    referrer: pageBelow?.route ?? '',
    referrerTitle: pageBelow?.barTitle ?? '',
  }
  storage.set(queueKey, [
    ...readQueue(),
    { endTime: '', stayTime: '', eventName: '', ...pageFields, ...record },
  ])
}

/** When each visible page was shown, in ms. */
const shownAt = new WeakMap<Page, number>()

/**
 * Records how long a page is shown. The app calls this function whenever a page is shown, hidden or closed. It isn't
 * a mixin, although its name contains the word.
 */
export function pageStayMixin(page: Page, hook: 'show' | 'hide' | 'unload'): void {
  if (hook === 'show') {
    const now = new Date()
    const code = now.getTime()
    shownAt.set(page, code)
    enqueue({ code, startTime: now.toISOString(), eventType: StatisticsEvent.pageView })
    return
  }
  const code = shownAt.get(page)
  if (code === undefined) return
  shownAt.delete(page)
  endPageView(code)
}

/** Adds the end and the duration to a stored page view. `code` is the time at which the page was shown, in ms. */
function endPageView(code: number): void {
  const queue = readQueue()
  const record = queue.findLast(queued => queued.code === code)
  // The page view was uploaded while the page was still shown. It stays without an end.
  if (!record) return
  const now = new Date()
  record.endTime = now.toISOString()
  record.stayTime = now.getTime() - code
  storage.set(queueKey, queue)
}

/** Records a tap for the usage statistics if it is listed in `clickEventNames`. */
export function clickReport({ page, eventName }: { page: string; eventName: string }): void {
  const nameOnServer = clickEventNames[page]?.[eventName]
  if (!nameOnServer) return
  const now = new Date().toISOString()
  enqueue({ eventName: nameOnServer, eventType: StatisticsEvent.tap, startTime: now, endTime: now })
}

/** Uploads the usage statistics. Records whose upload fails are lost. */
export async function updateWatch(): Promise<void> {
  // Read everything before the first `await`. Afterwards another user may be signed in.
  const { userInfo: user, token } = useUserInfoStore()
  const queue = readQueue()
  if (!user.id || !queue.length) return
  storage.remove(queueKey)
  const ipInfo = await getSystemIp().catch(() => undefined)
  const request = {
    ...toStatistics(queue, user, ipInfo),
    header: { Authorization: token || getClientAuthorization() },
    hideLoading: true,
    hideErrorToast: true,
  }
  updateStatistics(request).catch(() => {})
}

/** Adds the user, the phone and its location to the records, as the server expects it. */
function toStatistics(records: StatisticsRecord[], user: UserInfo, ipInfo?: IpInfo) {
  const [, browserName = '', browserVersion = ''] =
    /(Chrome|Safari)\/([\d.]+)/.exec(navigator.userAgent) ?? []
  return {
    apiVersion: 'v1',
    appVersion: settings.version,
    browserName,
    browserVersion,
    carrier: '',
    city: ipInfo?.city ?? '',
    country: ipInfo?.country ?? '',
    deviceBrand: hostInfo.deviceBrand,
    deviceId: hostInfo.deviceId,
    deviceModel: hostInfo.deviceModel,
    deviceOrientation: 'portrait',
    groupName: user.groupName,
    storeName: user.storeName,
    hostPackageName: hostInfo.hostPackageName,
    ip: ipInfo?.cip ?? '',
    ipProvider: settings.ipService.provider,
    latitude: ipInfo?.latitude ?? '',
    longitude: ipInfo?.longitude ?? '',
    macAddr: '',
    networkType: ipInfo?.networkType ?? '',
    nickname: user.nickname,
    openId: '',
    osName: hostInfo.osName,
    osVersion: hostInfo.osVersion,
    projectCode: 'saas',
    province: ipInfo?.province ?? '',
    screenHeight: screen.height,
    screenWidth: screen.width,
    storeType: '',
    uniPlatform: hostInfo.platform,
    userId: user.id,
    username: user.username,
    wxAppId: '',
    eventList: records.map(toServerEvent),
  }
}

/** Converts a stored record to the format of the server. */
const toServerEvent = (record: StatisticsRecord) => ({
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
