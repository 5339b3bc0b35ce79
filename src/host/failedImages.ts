import { isServerReachable, onReconnect } from './connection'

/** Loads an image again if it has failed. Setting the same address again makes the browser repeat the request. */
function reloadIfFailed(image: HTMLImageElement): void {
  const hasFailed = image.complete && !image.naturalWidth
  if (image.src && hasFailed) image.setAttribute('src', image.src)
}

/** The images that were loaded a second time, with their addresses. An image that fails twice doesn't exist. */
const retriedImages = new WeakMap<HTMLImageElement, string>()

/**
 * Called when an image fails to load. Loads it once more if the server can be reached, because the connection may
 * have been lost for a moment only. After a longer connection loss, `onReconnect` reloads all failed images.
 */
async function retryFailedImage(image: HTMLImageElement): Promise<void> {
  const hasFailedTwice = retriedImages.get(image) === image.src
  retriedImages.delete(image)
  const isReachable = await isServerReachable()
  if (!isReachable || hasFailedTwice) return
  retriedImages.set(image, image.src)
  reloadIfFailed(image)
}

onReconnect(() => document.querySelectorAll('img').forEach(reloadIfFailed))

// The error events of images don't bubble, so this listener must capture them.
addEventListener(
  'error',
  ({ target }) => {
    if (target instanceof HTMLImageElement) void retryFailedImage(target)
  },
  true,
)
