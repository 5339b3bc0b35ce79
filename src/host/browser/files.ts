import { sendHttpRequest, readFile } from '../http'
import type { Host, PickOptions } from '..'

const videoUploads = new Map<string, AbortController>()

/** Pictures, videos and downloads. Their paths are addresses that live as long as the page. */
export const fileCommands = {
  async pickImages({ count = 9, sourceType, crop }) {
    const paths = await pick('image/*', count, sourceType?.join() === 'camera')
    return { tempFilePaths: crop ? await Promise.all(paths.map(path => redraw(path, crop))) : paths }
  },

  async compressImage({ path, quality }) {
    return { path: await redraw(path, { quality }) }
  },

  async saveToAlbum({ path }) {
    const file = await readFile(path)
    const link = document.createElement('a')
    link.href = URL.createObjectURL(file)
    link.download = `${Date.now()}.${/\/(\w+)/.exec(file.type)?.[1] ?? 'jpeg'}`
    link.click()
  },

  async download({ url }) {
    const answer = await fetch(url)
    return { status: answer.status, path: URL.createObjectURL(await answer.blob()) }
  },

  async toRecordVideo() {
    const [path = ''] = await pick('video/*', 1, true).catch(() => [])
    return { video_local_path: path }
  },

  /** The stand-in's video service takes the file at the address that it gave out. */
  async uploadVideo({ auth, address, videoId, filePath }) {
    const body = new FormData()
    body.append('videoId', videoId)
    body.append('file', await readFile(filePath))
    const upload = new AbortController()
    videoUploads.set(videoId, upload)
    const headers = { authorization: auth }
    const { signal } = upload
    const { status } = await sendHttpRequest({ method: 'POST', url: address, headers, body, signal })
    return { code: status === 200 ? 0 : -1 }
  },
  async leaveVideoUpload({ videoId }) {
    videoUploads.get(videoId)?.abort()
  },
} satisfies Partial<Host>

/** Lets the user choose files; fails when there is no choice. */
function pick(accept: string, count: number, camera: boolean): Promise<string[]> {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple: count > 1 && !camera })
  if (camera) input.capture = 'environment'
  return new Promise((resolve, reject) => {
    input.onchange = () => resolve([...input.files!].slice(0, count).map(file => URL.createObjectURL(file)))
    input.oncancel = () => reject(new Error('cancelled'))
    input.click()
  })
}

type Drawing = Pick<NonNullable<PickOptions['crop']>, 'quality'> & Partial<PickOptions['crop']>

/** Makes a JPEG of a picture, cut around its middle to the shape of `width` and `height` if given. */
async function redraw(path: string, { quality, width, height, resize }: Drawing): Promise<string> {
  const picture = new Image()
  picture.crossOrigin = 'anonymous'
  picture.src = path
  await picture.decode()
  const { naturalWidth, naturalHeight } = picture
  const shape = width && height ? width / height : naturalWidth / naturalHeight
  const cut = {
    width: Math.min(naturalWidth, naturalHeight * shape),
    height: Math.min(naturalHeight, naturalWidth / shape),
  }
  const canvas = Object.assign(document.createElement('canvas'), resize ? { width, height } : cut)
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  const [left, top] = [(naturalWidth - cut.width) / 2, (naturalHeight - cut.height) / 2]
  context.drawImage(picture, left, top, cut.width, cut.height, 0, 0, canvas.width, canvas.height)
  return new Promise((resolve, reject) =>
    canvas.toBlob(
      file => (file ? resolve(URL.createObjectURL(file)) : reject(new Error('no picture'))),
      'image/jpeg',
      quality / 100,
    ),
  )
}
