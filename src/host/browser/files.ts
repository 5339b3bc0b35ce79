import type { Host } from '../bridge'
import { sendHttpRequest, readFile } from '../http'
import type { PickOptions } from '../types'

/** The video uploads that are running, by video id. */
const videoUploads = new Map<string, AbortController>()

/**
 * The commands for images, videos and downloads, as far as a browser can carry them out. The returned paths are blob
 * URLs, which are valid until the page is closed.
 */
export const fileCommands = {
  /** Lets the user choose images. With `crop`, cuts them to the requested size. */
  async pickImages({ count = 9, sourceType, crop }) {
    const usesCamera = sourceType?.join() === 'camera'
    const paths = await pickFiles('image/*', { maxCount: count, usesCamera })
    if (!crop) return { tempFilePaths: paths }
    return { tempFilePaths: await Promise.all(paths.map(path => toJpeg(path, crop))) }
  },

  async compressImage({ path, quality }) {
    return { path: await toJpeg(path, { quality }) }
  },

  /** Downloads the image, because a browser can't save to the album of a phone. */
  async saveToAlbum({ path }) {
    const file = await readFile(path)
    const extension = /\/(\w+)/.exec(file.type)?.[1] ?? 'jpeg'
    const link = document.createElement('a')
    link.href = URL.createObjectURL(file)
    link.download = `${Date.now()}.${extension}`
    link.click()
  },

  /** Downloads a file into memory. Its path is a blob URL. */
  async download({ url }) {
    const response = await fetch(url)
    return { status: response.status, path: URL.createObjectURL(await response.blob()) }
  },

  /** Lets the user record or choose a video. Returns an empty path if they cancel. */
  async toRecordVideo() {
    const [path = ''] = await pickFiles('video/*', { maxCount: 1, usesCamera: true }).catch(() => [])
    return { video_local_path: path }
  },

  /** Uploads a video to the stand-in back end, whose upload address accepts a simple form. */
  async uploadVideo({ auth, address, videoId, filePath }) {
    const body = new FormData()
    body.append('videoId', videoId)
    body.append('file', await readFile(filePath))
    const abortController = new AbortController()
    videoUploads.set(videoId, abortController)
    const headers = { authorization: auth }
    const { signal } = abortController
    const { status } = await sendHttpRequest({ method: 'POST', url: address, headers, body, signal })
    return { code: status === 200 ? 0 : -1 }
  },
  async leaveVideoUpload({ videoId }) {
    videoUploads.get(videoId)?.abort()
  },
} satisfies Partial<Host>

/** Lets the user choose files and returns their paths. Throws an error if the user cancels. */
function pickFiles(
  accept: string,
  { maxCount, usesCamera }: { maxCount: number; usesCamera: boolean },
): Promise<string[]> {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple: maxCount > 1 && !usesCamera })
  if (usesCamera) input.capture = 'environment'
  return new Promise((resolve, reject) => {
    input.onchange = () =>
      resolve([...input.files!].slice(0, maxCount).map(file => URL.createObjectURL(file)))
    input.oncancel = () => reject(new Error('cancelled'))
    input.click()
  })
}

type JpegOptions = Pick<NonNullable<PickOptions['crop']>, 'quality'> & Partial<PickOptions['crop']>

/**
 * Converts an image to a JPEG file and returns its path. With `width` and `height`, cuts the largest area of this shape
 * out of the middle. With `resize`, the result also has this size in pixels.
 */
async function toJpeg(path: string, { quality, width, height, resize }: JpegOptions): Promise<string> {
  const image = await loadImage(path)
  const aspectRatio = width && height ? width / height : image.naturalWidth / image.naturalHeight
  const cropWidth = Math.min(image.naturalWidth, image.naturalHeight * aspectRatio)
  const cropHeight = Math.min(image.naturalHeight, image.naturalWidth / aspectRatio)
  const left = (image.naturalWidth - cropWidth) / 2
  const top = (image.naturalHeight - cropHeight) / 2

  const canvas = document.createElement('canvas')
  Object.assign(canvas, resize ? { width, height } : { width: cropWidth, height: cropHeight })
  const context = canvas.getContext('2d')!
  // JPEG has no transparency, so transparent parts become white.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(image, left, top, cropWidth, cropHeight, 0, 0, canvas.width, canvas.height)
  return saveAsJpeg(canvas, quality)
}

/** Loads an image, so that it can be drawn on a canvas. */
async function loadImage(path: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = path
  await image.decode()
  return image
}

/** Saves a drawing as a JPEG file and returns its path. `quality` is a number from 1 to 100. */
function saveAsJpeg(canvas: HTMLCanvasElement, quality: number): Promise<string> {
  return new Promise((resolve, reject) => {
    /** Called with null if the browser could not create the file. */
    const onConverted = (file: Blob | null) => {
      if (file) resolve(URL.createObjectURL(file))
      else reject(new Error('no picture'))
    }
    canvas.toBlob(onConverted, 'image/jpeg', quality / 100)
  })
}
