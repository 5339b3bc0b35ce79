import type { Directive } from 'vue'
import { logError } from '@/common/helpers/logError'
import { trackDownload } from '@/host/http'
import { isServerReachable, onReconnect } from '@/host/connection'
import { retryOnConnectionLoss, loadingTimeoutMs } from '@/host/retry'

/**
 * Thrown for an image that doesn't exist or that its server doesn't allow to be drawn. It isn't an `Error`, so that
 * `retryOnConnectionLoss` doesn't repeat the download: that would not help.
 */
export class UnavailableImage {}

/** If the server is reachable, but no data of any image is received for this time, the downloads fail. */
const silenceTimeoutMs = 15_000
/** Cancels all running downloads of images. */
let downloads = new AbortController()
/** Cancels the downloads after `silenceTimeoutMs`, but only if the server is reachable. */
let silenceTimer: ReturnType<typeof setTimeout> | undefined
/** Cancels the downloads even if there is no connection. */
let finalTimer: ReturnType<typeof setTimeout> | undefined
/** Starts the time limits for all image downloads again. Called whenever data of any image is received. */
function restartTimers(): void {
  clearTimeout(silenceTimer)
  clearTimeout(finalTimer)
  const timer = setTimeout(async () => {
    const isReachable = await isServerReachable()
    // If data were received during this check, a newer timer has replaced this one.
    const hasReceivedData = timer !== silenceTimer
    if (isReachable && !hasReceivedData) cancelDownloads()
  }, silenceTimeoutMs)
  silenceTimer = timer
  finalTimer = setTimeout(cancelDownloads, loadingTimeoutMs)
}
/** Cancels all running downloads. Later downloads get a new signal. */
function cancelDownloads(): void {
  clearTimeout(finalTimer)
  silenceTimer = undefined
  downloads.abort()
  downloads = new AbortController()
}
// When the phone is online again, the time limits start again, because no data could be received during the
// connection loss.
onReconnect(() => {
  if (silenceTimer) restartTimers()
})

/** Waits for images that are being loaded. Rejects if no data are received for too long. */
export function waitForImages<Result>(images: Promise<Result>): Promise<Result> {
  restartTimers()
  const { signal } = downloads
  const cancelled = new Promise<never>((_, reject) =>
    signal.addEventListener('abort', () => reject(signal.reason as Error)),
  )
  return Promise.race([images, cancelled])
}

/** The data of all images that are shared, by URL. The screen and the shared image use the same data. */
const imageCache = new Map<string, Promise<string>>()
/** Returns an image as a data URL. Each image is downloaded only once. If this fails, the next call tries again. */
export function loadImageData(url: string): Promise<string> {
  const cachedData = imageCache.get(url)
  if (cachedData) return cachedData
  const imageData = downloadWithRetry(url)
  imageCache.set(url, imageData)
  imageData.catch(() => {
    // After `clearImageCache`, the cache may already contain a newer download of the same image. Keep that one.
    if (imageCache.get(url) === imageData) imageCache.delete(url)
  })
  return imageData
}

export const clearImageCache = () => imageCache.clear()

/** Downloads an image. Throws an `UnavailableImage` if another attempt would not help. */
async function downloadWithRetry(url: string): Promise<string> {
  try {
    return await retryOnConnectionLoss(() => downloadImage(url))
  } catch (downloadError) {
    // Find out whether the connection was lost, or whether the server doesn't allow the image to be drawn. In the second
    // case, the server still responds to the following request.
    const signal = AbortSignal.timeout(silenceTimeoutMs)
    await fetch(url, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal }).catch(() => {
      throw downloadError
    })
    throw new UnavailableImage()
  }
}

/** Downloads an image as a data URL, and checks that the browser can show it. */
async function downloadImage(url: string): Promise<string> {
  restartTimers()
  // Don't use the browser's cache. It may contain a copy of the image from another screen, which the browser
  // doesn't allow to be drawn.
  const response = await fetch(url, { cache: 'reload', signal: downloads.signal })
  if (!response.ok) throw new UnavailableImage()
  const dataUrl = await toDataUrl(await trackDownload(response, restartTimers).blob())
  const image = Object.assign(new Image(), { src: dataUrl })
  await image.decode().catch(() => {
    throw new UnavailableImage()
  })
  return dataUrl
}

/** Converts a file to a data URL, which contains the whole file as text. */
const toDataUrl = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error!)
    reader.readAsDataURL(file)
  })

/**
 * Loads the image of an element with `v-image` and shows it. Rejects if the image can't be drawn into a shared
 * poster. The user may still see such an image on the screen.
 */
export async function showImage(element: HTMLImageElement): Promise<void> {
  const { address: url } = element.dataset
  if (!url) throw new Error(`An image has no URL: ${element.alt}`)
  // While the image was loading, the element may have received the URL of another image.
  const show = (source: string) => {
    if (element.dataset.address === url && element.getAttribute('src') !== source) element.src = source
  }
  try {
    show(await loadImageData(url))
  } catch (error) {
    show(url)
    throw error
  }
}

/** Shows an image that can also be drawn into a shared poster. Use `v-image="url"` instead of `src`. */
export const vImage: Directive<HTMLImageElement, string | undefined> = (element, { value: url = '' }) => {
  if (element.dataset.address === url) return
  element.dataset.address = url
  element.removeAttribute('src')
  if (url) showImage(element).catch(logError)
}
