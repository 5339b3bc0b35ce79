import { saveUserLoginRecord } from '@/common/api/module/system'
import { getClientAuthorization, tokenKey } from '@/common/api/request'
import { host, hostInfo } from '@/host'
import { sendHttpRequest } from '@/host/http'
import { secureStorage, storage } from '@/host/storage'
import { settings } from '@/settings'

export const ipInfoKey = '_qd_ip_info_'

/** The public IP address of the phone and the location that belongs to it. */
export interface IpInfo {
  /** The IP address. */
  cip: string
  country: string
  province: string
  /** The name of the city. */
  cname: string
  /** Province, city and district as one text. */
  city: string
  latitude: string
  longitude: string
  networkType: string
}

let pendingRequest: Promise<IpInfo> | undefined

/** Returns the IP address and location of the phone. Cached after the first call. Concurrent callers share one request. */
export async function getSystemIp(): Promise<IpInfo> {
  const cachedInfo = storage.get<IpInfo>(ipInfoKey)
  if (cachedInfo) return cachedInfo
  pendingRequest ??= loadIpInfo().finally(() => {
    pendingRequest = undefined
  })
  return pendingRequest
}

/** Loads the IP address, location and network type of the phone, and stores them for later calls. */
async function loadIpInfo(): Promise<IpInfo> {
  let networkType = ''
  // Not awaited: the type is loaded at the same time as the location, and isn't worth a delay.
  host.networkType().then(
    type => {
      networkType = type
    },
    () => {
      networkType = '未知'
    },
  )
  const { ip, names } = await loadLocation()
  const [country, province, cityName, district] = names
  const info: IpInfo = {
    cip: ip,
    country: country || '',
    province: province || '',
    cname: cityName || '',
    city: [province, ...[cityName, district].filter(Boolean)].join(' '),
    // The service returns no coordinates.
    latitude: '',
    longitude: '',
    networkType,
  }
  storage.set(ipInfoKey, info)
  return info
}

/** Loads the IP address of the phone and the names of its country, province, city and district. */
async function loadLocation(): Promise<{ ip: string; names: string[] }> {
  const { url, oid, mid, token } = settings.ipService
  // Stop after 5 seconds. Callers, such as the announcement on the home screen, wait and then go on without a location.
  const timeout = new AbortController()
  setTimeout(() => timeout.abort(), 5000)
  const response = await sendHttpRequest({
    method: 'GET',
    url: `${url}?oid=${oid}&mid=${mid}`,
    headers: { token },
    signal: timeout.signal,
  })
  const { ret, ip, data } = JSON.parse(response.text) as { ret: string; ip?: string; data?: string[] }
  const isFound = ret === 'ok'
  return { ip: (isFound && ip) || '', names: (isFound && data) || [] }
}

/**
 * Records a sign-in or sign-out on the server, with device and location. A sign-out is sent with the credentials of
 * the app, because the user's token is no longer valid.
 */
export async function logUserSystem(loginStatus: '已登录' | '已退出'): Promise<void> {
  // Read the token before the location loads. Afterwards another user may be signed in.
  const Authorization = loginStatus === '已登录' ? secureStorage.get(tokenKey) : getClientAuthorization()
  if (!Authorization) return
  const ipInfo = await getSystemIp().catch(() => undefined)
  const orUnknown = (text?: string) => text || '未知'
  await saveUserLoginRecord({
    deviceName: orUnknown(hostInfo.deviceModel),
    deviceType: orUnknown(hostInfo.platform),
    deviceUuid: orUnknown(hostInfo.deviceId),
    loginCity: orUnknown(ipInfo?.city),
    loginIp: orUnknown(ipInfo?.cip),
    loginStatus,
    loginVersion: orUnknown(settings.version),
    osVersion: orUnknown(hostInfo.osVersion),
    header: { Authorization },
  }).catch(() => {})
}
