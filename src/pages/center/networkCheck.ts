import { detectionNetwork } from '@/common/helpers/appHandle'
import { settings } from '@/settings'
import { useUserInfoStore } from '@/store'

/** The native side tests the way to the service and shows what it finds. */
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
