import type { Directive } from 'vue'
import { logFault } from '@/common/helpers/logFault'
import { whole } from '@/host/http'
import { acrossBreaks, boxPatience, lineCarries, onLineBack } from '@/host/line'

/** The host of a picture answers, but not with one that may be drawn: to ask again is no use. */
export class LostPicture {}

/** So long may a line that carries be silent, whichever picture something comes for. */
const patience = 15_000
let transfers = new AbortController()
let silence: ReturnType<typeof setTimeout> | undefined
let end: ReturnType<typeof setTimeout> | undefined
function heard(): void {
  clearTimeout(silence)
  clearTimeout(end)
  const own = (silence = setTimeout(async () => {
    if ((await lineCarries()) && own === silence) giveUp()
  }, patience))
  end = setTimeout(giveUp, boxPatience)
}
function giveUp(): void {
  clearTimeout(end)
  silence = undefined
  transfers.abort()
  transfers = new AbortController()
}
// The silence of a break says nothing of the line that is back.
onLineBack(() => silence && heard())

/** Waits for pictures as long as anything arrives. */
export function whileArriving<Result>(pictures: Promise<Result>): Promise<Result> {
  heard()
  const { signal } = transfers
  const end = new Promise<never>((_, reject) =>
    signal.addEventListener('abort', () => reject(signal.reason as Error)),
  )
  return Promise.race([pictures, end])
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
  try {
    return await acrossBreaks(() => read(address))
  } catch (failure) {
    // Also a host that only lets its pictures be shown answers this. While the line is down, nobody does.
    const question = { method: 'HEAD', mode: 'no-cors', cache: 'no-store' } as const
    await fetch(address, { ...question, signal: AbortSignal.timeout(patience) }).catch(() => {
      throw failure
    })
    throw new LostPicture()
  }
}

async function read(address: string): Promise<string> {
  heard()
  // What another screen has shown may lie in the cache without the right to be drawn.
  const answer = await fetch(address, { cache: 'reload', signal: transfers.signal })
  if (!answer.ok) throw new LostPicture()
  const bytes = await dataUrl(await whole(answer, heard).blob())
  const picture = Object.assign(new Image(), { src: bytes })
  await picture.decode().catch(() => {
    throw new LostPicture()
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
export async function shown(picture: HTMLImageElement): Promise<void> {
  const { address } = picture.dataset
  if (!address) throw new Error(`no picture: ${picture.alt}`)
  const show = (source: string) => {
    if (picture.dataset.address === address && picture.getAttribute('src') !== source) picture.src = source
  }
  try {
    show(await bytesOf(address))
  } catch (error) {
    show(address)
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
