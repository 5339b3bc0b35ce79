import { getDeliveryVehicleCode } from '@/common/api/module/auctionManage'
import { getTopPage } from '@/runtime'
import { settings } from '@/settings'
import { getQuery } from './tools'

const refusalTime = 1000

/** Leads from the scan screen to where a code belongs; the new screen takes its place. */
export async function qrCodeHandle({ message }: { type?: string; message: string }): Promise<void> {
  const page = getTopPage()
  if (!message || !page) return
  if (message.includes('drivlo://gopage?')) {
    const deliveryVehicleCode = getQuery(message, 'no')
    if (getQuery(message, 'page') !== 'tiche' || !deliveryVehicleCode) return
    try {
      await getDeliveryVehicleCode({ deliveryVehicleCode })
    } catch {
      setTimeout(() => void page.back(), refusalTime)
      return
    }
    await page.replace('/manageCar/carPickUp/carPickUp', { no: deliveryVehicleCode })
  } else if (message.includes(settings.pcLoginMarker)) {
    const code = message.replace(settings.pcLoginMarker, '')
    await page.replace('/pages/home/scanCode/scanCodeLogin', { code })
  } else {
    await page.replace('/pages/home/scanCode/scanResult', { code: message })
  }
}
