import { host, hostInfo } from '@/host'
import { settings } from '@/settings'

/** Opens the page of the dealers' auction app in the store of this phone. */
export function openAuctionAppStore() {
  const { [hostInfo.deviceBrand.toLowerCase()]: url, other } = settings.auctionAppStores
  return host.openStorePage({ url: url ?? other! })
}
