import { detectionNetwork } from '@/common/helpers/appHandle'
import { settings } from '@/settings'
import { useUserInfoStore } from '@/store'

/** Lets the native app test the connection to the server. The native app also shows the result. */
export function checkNetwork(): Promise<unknown> {
  const { hostname } = new URL(settings.baseUrl)
  return detectionNetwork({
    userName: useUserInfoStore().userInfo.username ?? '',
    version: settings.version,
    netCheckDomain: hostname,
    netDiagnosticsDomain: hostname,
    netCheckStaticPage: settings.networkCheckUrl,
    netCheckStaticResource: settings.networkCheckUrl,
    netSpeedDownloadUrl: settings.speedTestUrl,
  })
}
