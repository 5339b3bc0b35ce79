import type { Directive } from 'vue'
import { logFault } from '@/common/helpers/logFault'

/** The host of a picture has answered, but not with one that may be drawn: to ask again is no use. */
export class LostPicture extends Error {}

/** So long may the line be silent, whichever picture something comes for. */
const patience = 15_000
const pause = 1000
let transfers = new AbortController()
let silence: ReturnType<typeof setTimeout> | undefined
function heard(): void {
  clearTimeout(silence)
  silence = setTimeout(() => {
    transfers.abort()
    transfers = new AbortController()
  }, patience)
}

/** What is shared, by its address: the very bytes that the screen shows are drawn. */
const held = new Map<string, Promise<string>>()
export function bytesOf(address: string): Promise<string> {
  const bytes = held.get(address) ?? load(address)
  held.set(address, bytes)
  bytes.catch(() => held.get(address) === bytes && held.delete(address))
  return bytes
}

export const forgetPictures = () => held.clear()

async function load(address: string): Promise<string> {
  const { signal } = transfers
  heard()
  for (let isUp = false; ;) {
    try {
      return await read(address, signal)
    } catch (error) {
      if (signal.aborted || error instanceof LostPicture) throw error
      if (isUp) throw new LostPicture(address)
      isUp = error instanceof TypeError && (await answers(address, signal))
      if (!isUp) await new Promise(resolve => setTimeout(resolve, pause))
    }
  }
}

/** Also a host that only lets its pictures be shown answers this. While the line is down, nobody does. */
const answers = (address: string, signal: AbortSignal) =>
  fetch(address, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal }).then(
    () => true,
    () => false,
  )

async function read(address: string, signal: AbortSignal): Promise<string> {
  // What another screen has shown may lie in the cache without the right to be drawn.
  const answer = await fetch(address, { cache: 'reload', signal })
  if (!answer.ok) throw new (answer.status < 500 ? LostPicture : Error)(address)
  const listening = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
    transform(part, out) {
      heard()
      out.enqueue(part)
    },
  })
  const { headers } = answer
  const bytes = await dataUrl(await new Response(answer.body!.pipeThrough(listening), { headers }).blob())
  const picture = Object.assign(new Image(), { src: bytes })
  await picture.decode().catch(() => {
    throw new LostPicture(address)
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

/** Resolves once a picture shows its bytes. */
export async function shown(picture: HTMLImageElement): Promise<void> {
  const { address } = picture.dataset
  if (!address) throw new Error(`no picture: ${picture.alt}`)
  const show = (source: string) => {
    if (picture.dataset.address === address && picture.getAttribute('src') !== source) picture.src = source
  }
  try {
    show(await bytesOf(address))
  } catch (error) {
    if (error instanceof LostPicture) show(address)
    throw error
  }
}

/** In the place of `src` on every picture of what is shared. */
export const vPicture: Directive<HTMLImageElement, string | undefined> = (picture, { value = '' }) => {
  if (picture.dataset.address === value) return
  picture.dataset.address = value
  picture.removeAttribute('src')
  if (value) shown(picture).catch(logFault)
}
