import { saveUserLoginRecord } from '@/common/api/module/system'
import { getClientAuthorization, tokenKey } from '@/common/api/request'
import { host, hostInfo } from '@/host'
import { sendHttpRequest } from '@/host/http'
import { secureStorage, storage } from '@/host/storage'
import { settings } from '@/settings'

export const ipInfoKey = '_qd_ip_info_'

/** The device's public address and where it is. */
export interface IpInfo {
  cip: string
  country: string
  province: string
  cname: string
  /** Province, city and district. */
  city: string
  latitude: string
  longitude: string
  networkType: string
}

let lookup: Promise<IpInfo> | undefined

/** Looks the device up once a run: whoever asks meanwhile waits for the same answer. */
export async function getSystemIp(): Promise<IpInfo> {
  const known = storage.get<IpInfo>(ipInfoKey)
  if (known) return known
  lookup ??= lookUp().finally(() => (lookup = undefined))
  return lookup
}

async function lookUp(): Promise<IpInfo> {
  let networkType = ''
  host.networkType().then(
    word => (networkType = word),
    () => (networkType = '未知'),
  )
  const { url, oid, mid, token } = settings.ipService
  // What waits for the place, the notice of the day among it, rather goes without.
  const late = new AbortController()
  setTimeout(() => late.abort(), 5000)
  const answer = await sendHttpRequest({
    method: 'GET',
    url: `${url}?oid=${oid}&mid=${mid}`,
    headers: { token },
    signal: late.signal,
  })
  const { ret, ip, data } = JSON.parse(answer.text) as { ret: string; ip?: string; data?: string[] }
  const [country, province, cname, district] = (ret === 'ok' && data) || []
  const info: IpInfo = {
    cip: (ret === 'ok' && ip) || '',
    country: country || '',
    province: province || '',
    cname: cname || '',
    city: [province, ...[cname, district].filter(Boolean)].join(' '),
    latitude: '',
    longitude: '',
    networkType,
  }
  storage.set(ipInfoKey, info)
  return info
}

/**
 * Leaves a record of a sign-in or sign-out with the user service: a sign-in in the name of the user who did it, however
 * long the place takes to be found; a sign-out in that of the client, since the service no longer knows the token.
 */
export async function logUserSystem(loginStatus: '已登录' | '已退出'): Promise<void> {
  const Authorization = loginStatus === '已登录' ? secureStorage.get(tokenKey) : getClientAuthorization()
  if (!Authorization) return
  const place = await getSystemIp().catch(() => undefined)
  const known = (text?: string) => text || '未知'
  await saveUserLoginRecord({
    deviceName: known(hostInfo.deviceModel),
    deviceType: known(hostInfo.platform),
    deviceUuid: known(hostInfo.deviceId),
    loginCity: known(place?.city),
    loginIp: known(place?.cip),
    loginStatus,
    loginVersion: known(settings.version),
    osVersion: known(hostInfo.osVersion),
    header: { Authorization },
  }).catch(() => {})
}
