import type { Directive } from 'vue'
import { logError } from '@/common/helpers/logError'
import { trackDownload } from '@/host/http'
import { isServerReachable, onReconnect } from '@/host/connection'
import { retryOnConnectionLoss, loadingTimeoutMs } from '@/host/retry'

/** The host of a picture answers, but not with one that may be drawn: to ask again is no use. */
export class UnavailableImage {}

/** So long may a line that carries be silent, whichever picture something comes for. */
const patience = 15_000
let transfers = new AbortController()
let silence: ReturnType<typeof setTimeout> | undefined
let end: ReturnType<typeof setTimeout> | undefined
function heard(): void {
  clearTimeout(silence)
  clearTimeout(end)
  const own = (silence = setTimeout(async () => {
    if ((await isServerReachable()) && own === silence) giveUp()
  }, patience))
  end = setTimeout(giveUp, loadingTimeoutMs)
}
function giveUp(): void {
  clearTimeout(end)
  silence = undefined
  transfers.abort()
  transfers = new AbortController()
}
// The silence of a break says nothing of the line that is back.
onReconnect(() => silence && heard())

/** Waits for pictures as long as anything arrives. */
export function waitForImages<Result>(pictures: Promise<Result>): Promise<Result> {
  heard()
  const { signal } = transfers
  const end = new Promise<never>((_, reject) =>
    signal.addEventListener('abort', () => reject(signal.reason as Error)),
  )
  return Promise.race([pictures, end])
}

/** What is shared, by its address: the very bytes that the screen shows are drawn. */
const held = new Map<string, Promise<string>>()
export function loadImageData(address: string): Promise<string> {
  const bytes = held.get(address) ?? load(address)
  held.set(address, bytes)
  bytes.catch(() => held.get(address) === bytes && held.delete(address))
  return bytes
}

export const clearImageCache = () => held.clear()

async function load(address: string): Promise<string> {
  try {
    return await retryOnConnectionLoss(() => read(address))
  } catch (failure) {
    // Also a host that only lets its pictures be shown answers this. While the line is down, nobody does.
    const question = { method: 'HEAD', mode: 'no-cors', cache: 'no-store' } as const
    await fetch(address, { ...question, signal: AbortSignal.timeout(patience) }).catch(() => {
      throw failure
    })
    throw new UnavailableImage()
  }
}

async function read(address: string): Promise<string> {
  heard()
  // What another screen has shown may lie in the cache without the right to be drawn.
  const answer = await fetch(address, { cache: 'reload', signal: transfers.signal })
  if (!answer.ok) throw new UnavailableImage()
  const bytes = await dataUrl(await trackDownload(answer, heard).blob())
  const picture = Object.assign(new Image(), { src: bytes })
  await picture.decode().catch(() => {
    throw new UnavailableImage()
  })
  return bytes
}

const dataUrl = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error!)
    reader.readAsDataURL(file)
  })

/** Resolves once a picture shows its bytes. One that can't be drawn is shown all the same. */
export async function showImage(picture: HTMLImageElement): Promise<void> {
  const { address } = picture.dataset
  if (!address) throw new Error(`no picture: ${picture.alt}`)
  const show = (source: string) => {
    if (picture.dataset.address === address && picture.getAttribute('src') !== source) picture.src = source
  }
  try {
    show(await loadImageData(address))
  } catch (error) {
    show(address)
    throw error
  }
}

/** In the place of `src` on every picture of what is shared. */
export const vImage: Directive<HTMLImageElement, string | undefined> = (picture, { value = '' }) => {
  if (picture.dataset.address === value) return
  picture.dataset.address = value
  picture.removeAttribute('src')
  if (value) showImage(picture).catch(logError)
}
