import { host, hostInfo } from '@/host'
import { settings } from '@/settings'

/** Opens the page of the auction app (竞锤汇) in the app store of this phone's brand. */
export function openAuctionAppStore() {
  const storeUrls = settings.auctionAppStores
  const brand = hostInfo.deviceBrand.toLowerCase()
  return host.openStorePage({ url: storeUrls[brand] ?? storeUrls.other! })
}
