import { host, hostInfo } from '@/host'
import { settings } from '@/settings'

/** Opens the page of the auction app (竞锤汇) in the app store of this phone's brand. */
export function openAuctionAppStore() {
  const { [hostInfo.deviceBrand.toLowerCase()]: url, other } = settings.auctionAppStores
  return host.openStorePage({ url: url ?? other! })
}
