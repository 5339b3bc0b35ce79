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

/** The downloads fail when the server is reachable, but no image has received any data for this time. */
const silenceTimeoutMs = 15_000
/** Cancels all running downloads of images. */
let downloads = new AbortController()
let silenceTimer: ReturnType<typeof setTimeout> | undefined
let finalTimer: ReturnType<typeof setTimeout> | undefined
/** Called whenever data of any image is received. Without further data the downloads are cancelled later. */
function restartTimers(): void {
  clearTimeout(silenceTimer)
  clearTimeout(finalTimer)
  const currentTimer = (silenceTimer = setTimeout(async () => {
    if ((await isServerReachable()) && currentTimer === silenceTimer) cancelDownloads()
  }, silenceTimeoutMs))
  finalTimer = setTimeout(cancelDownloads, loadingTimeoutMs)
}
function cancelDownloads(): void {
  clearTimeout(finalTimer)
  silenceTimer = undefined
  downloads.abort()
  downloads = new AbortController()
}
// Once the phone is online again, the images get the full time: no data could be received during the connection loss.
onReconnect(() => silenceTimer && restartTimers())

/** Waits for images that are being loaded. Rejects when no data of any image is received for too long. */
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
/** Returns an image as a data URL. Each image is downloaded once; after a failure the next call tries again. */
export function loadImageData(url: string): Promise<string> {
  const imageData = imageCache.get(url) ?? downloadWithRetry(url)
  imageCache.set(url, imageData)
  imageData.catch(() => imageCache.get(url) === imageData && imageCache.delete(url))
  return imageData
}

export const clearImageCache = () => imageCache.clear()

async function downloadWithRetry(url: string): Promise<string> {
  try {
    return await retryOnConnectionLoss(() => downloadImage(url))
  } catch (error) {
    // Find out whose fault it is. A server that doesn't allow its image to be drawn still responds to this request,
    // but without a connection the request fails too.
    const request = { method: 'HEAD', mode: 'no-cors', cache: 'no-store' } as const
    await fetch(url, { ...request, signal: AbortSignal.timeout(silenceTimeoutMs) }).catch(() => {
      throw error
    })
    throw new UnavailableImage()
  }
}

async function downloadImage(url: string): Promise<string> {
  restartTimers()
  // Don't use the browser's cache: images that another screen has shown may be stored without the permission to draw
  // them.
  const response = await fetch(url, { cache: 'reload', signal: downloads.signal })
  if (!response.ok) throw new UnavailableImage()
  const dataUrl = await toDataUrl(await trackDownload(response, restartTimers).blob())
  const image = Object.assign(new Image(), { src: dataUrl })
  await image.decode().catch(() => {
    throw new UnavailableImage()
  })
  return dataUrl
}

const toDataUrl = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error!)
    reader.readAsDataURL(file)
  })

/**
 * Loads the image of an element with `v-image` and shows it. Rejects if the image can't be drawn; the user still sees
 * it if the browser can show it.
 */
export async function showImage(element: HTMLImageElement): Promise<void> {
  const { address: url } = element.dataset
  if (!url) throw new Error(`no picture: ${element.alt}`)
  // The element may have got another image meanwhile.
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

/** Use `v-image="url"` instead of `src` for every image in an element that `renderPng` draws. */
export const vImage: Directive<HTMLImageElement, string | undefined> = (element, { value: url = '' }) => {
  if (element.dataset.address === url) return
  element.dataset.address = url
  element.removeAttribute('src')
  if (url) showImage(element).catch(logError)
}
