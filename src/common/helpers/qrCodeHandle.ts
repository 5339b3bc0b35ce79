import { getDeliveryVehicleCode } from '@/common/api/module/auctionManage'
import { getTopPage, type Page } from '@/runtime'
import { settings } from '@/settings'
import { getQuery } from './tools'

/** Opens the screen for a scanned code in place of the scan screen: a pick-up, the sign-in on a computer, or the text. */
export async function qrCodeHandle({ message }: { type?: string; message: string }): Promise<void> {
  const page = getTopPage()
  if (!message || !page) return
  if (message.includes('drivlo://gopage?')) {
    // "tiche" is 提车: the buyer picks up a car.
    const isPickUp = getQuery(message, 'page') === 'tiche'
    const pickUpCode = getQuery(message, 'no')
    if (isPickUp && pickUpCode) await openPickUp(page, pickUpCode)
  } else if (message.includes(settings.pcLoginMarker)) {
    const code = message.replace(settings.pcLoginMarker, '')
    await page.replace('/pages/home/scanCode/scanCodeLogin', { code })
  } else {
    await page.replace('/pages/home/scanCode/scanResult', { code: message })
  }
}

/** Time for the user to read the error message before the scan screen closes. */
const errorDisplayMs = 1000

/** Opens the pick-up of an auctioned car in place of the scan screen. Closes the scan screen if the code is invalid. */
async function openPickUp(scanPage: Page, pickUpCode: string): Promise<void> {
  try {
    await getDeliveryVehicleCode({ deliveryVehicleCode: pickUpCode })
  } catch {
    setTimeout(() => void scanPage.close(), errorDisplayMs)
    return
  }
  await scanPage.replace('/manageCar/carPickUp/carPickUp', { no: pickUpCode })
}
