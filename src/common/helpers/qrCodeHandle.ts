import { getDeliveryVehicleCode } from '@/common/api/module/auctionManage'
import { getTopPage } from '@/runtime'
import { settings } from '@/settings'
import { getQuery } from './tools'

/** Time for the user to read the error message before the scan screen closes. */
const errorDisplayMs = 1000

/** Opens the screen for a scanned code in place of the scan screen: a pick-up, the sign-in on a computer, or the text. */
export async function qrCodeHandle({ message }: { type?: string; message: string }): Promise<void> {
  const page = getTopPage()
  if (!message || !page) return
  if (message.includes('drivlo://gopage?')) {
    const deliveryVehicleCode = getQuery(message, 'no')
    if (getQuery(message, 'page') !== 'tiche' || !deliveryVehicleCode) return
    try {
      await getDeliveryVehicleCode({ deliveryVehicleCode })
    } catch {
      setTimeout(() => void page.back(), errorDisplayMs)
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
