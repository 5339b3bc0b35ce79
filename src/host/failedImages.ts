import { isServerReachable, onReconnect } from './connection'

function reloadIfFailed(image: HTMLImageElement): void {
  if (image.src && image.complete && !image.naturalWidth) image.setAttribute('src', image.src)
}
onReconnect(() => document.querySelectorAll('img').forEach(reloadIfFailed))

/** The images that were loaded a second time, with their addresses. An image that fails twice doesn't exist. */
const retriedImages = new WeakMap<HTMLImageElement, string>()
async function retryFailedImage({ target: image }: Event): Promise<void> {
  if (!(image instanceof HTMLImageElement)) return
  const isMissing = retriedImages.get(image) === image.src
  retriedImages.delete(image)
  // While the server can't be reached, there is nothing to do, because all failed images are reloaded on reconnect. But
  // if no request has noticed a short connection loss, no reconnect is reported, and the image must be reloaded here.
  if (!(await isServerReachable()) || isMissing) return
  retriedImages.set(image, image.src)
  reloadIfFailed(image)
}
addEventListener('error', event => void retryFailedImage(event), true)
