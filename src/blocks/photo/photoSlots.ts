import { onScopeDispose, reactive } from 'vue'
import { fileUpload } from '@/common/api/module/fileManage'
import type { CarPhoto } from '@/common/api/types/carManage'
import type { Id } from '@/common/api/types/common'
import type { PhotoSlot } from '@/common/api/types/configManage'
import type { SortedPhoto } from '@/common/api/types/fileManage'
import { host, type PickOptions } from '@/host'

/** A photo place with the picture in it, if any; or a further picture under the code "attach". */
export type FilledSlot = Partial<PhotoSlot> & CarPhoto

export const attach = 'attach'

const pictureFields = ['url', 'coveredImgUrl', 'blurredBackgroundUrl', 'originalUrl'] as const

/** A picture that has not arrived at the service yet. One that failed stays, to be sent again. */
export interface PhotoUpload {
  path: string
  /** What is sent: a smaller version may still be in the making. */
  file: string | Promise<string>
  /** The place it is meant for, or "attach". */
  code: string
  isOpenAutoClassification: 0 | 1
  failed: boolean
}

/**
 * The photo places of one kind on a form: fixed ones, and as many further pictures as the form allows.
 * `arrived` hears the address of each picture that was uploaded; what it then does belongs to the upload.
 */
export function usePhotoSlots(deletedIds: () => Id[], arrived?: (url: string) => unknown) {
  const photos = reactive({
    list: [] as FilledSlot[],
    /** Where further pictures go; a form without it takes none. */
    extra: undefined as PhotoSlot | undefined,
    uploads: [] as PhotoUpload[],
  })

  let placeCodes: FilledSlot['code'][] = []
  /** The form's own places stay when they are empty; one that a further picture had goes with it. */
  function lay(list: FilledSlot[]): void {
    photos.list = list.filter(({ url, code }) => url || placeCodes.includes(code))
  }

  /** Lays the pictures that the form has into its places; what fits nowhere comes after them. */
  function fill(slots: PhotoSlot[], stored: CarPhoto[]): void {
    photos.extra = slots.findLast(slot => slot.code === attach)
    const fixed = slots.filter(slot => slot.code !== attach).map(slot => ({ ...slot, url: '' }) as FilledSlot)
    const rest: FilledSlot[] = []
    for (const photo of stored) {
      const slot = fixed.find(it => it.code === photo.code && !it.url)
      if (!slot) {
        // Results find their photo by its code: a second one under the same code would be taken for the first.
        const isTaken = [...fixed, ...rest].some(it => it.code === photo.code)
        rest.push({ ...photo, code: isTaken ? attach : photo.code })
      } else {
        slot.id = photo.id
        for (const field of pictureFields) slot[field] = photo[field] ?? ''
      }
    }
    placeCodes = fixed.map(({ code }) => code)
    photos.list = [...fixed, ...rest]
  }

  /** The empty place that waits for the picture; without one it becomes a further picture. */
  const placeOf = ({ code }: PhotoUpload) =>
    photos.list.find(slot => slot.code === code && code !== attach && !slot.url)

  // Nobody waits for the pictures of a screen that was left.
  const left = new AbortController()
  onScopeDispose(() => left.abort())

  let transfers: Promise<unknown> = Promise.resolve()
  function send(upload: PhotoUpload): void {
    upload.failed = false
    transfers = Promise.all([transfers, transfer(upload)])
  }
  /** Resolves when nothing is on its way any more. */
  const settled = () => transfers

  async function transfer(upload: PhotoUpload): Promise<void> {
    const { code = attach, formCode = '', typeCode = '' } = placeOf(upload) ?? photos.extra ?? {}
    const { isOpenAutoClassification } = upload
    try {
      const filePath = await upload.file
      const codes = { fileCode: code, formCode, typeCode }
      const { signal } = left
      const { data } = await fileUpload({
        filePath,
        ...codes,
        isOpenAutoClassification,
        inPlace: true,
        signal,
      })
      const { id, url } = data
      const slot = placeOf(upload)
      if (slot) Object.assign(slot, { id, url })
      else photos.list.push({ typeCode, code: attach, url, id })
      drop(upload)
      await arrived?.(url)
    } catch {
      upload.failed = true
    }
  }

  /** Uploads a picture into a slot, or as a further one. */
  function put(path: string, slot?: FilledSlot, file: PhotoUpload['file'] = path, classify: 0 | 1 = 0): void {
    const code = slot?.code ?? attach
    photos.uploads.push({ path, file, code, isOpenAutoClassification: classify, failed: false })
    send(photos.uploads.at(-1)!)
  }

  /** Several pictures at once: into the empty places first, then as further ones if the form takes any. */
  function putAll(paths: string[], classify: 0 | 1): void {
    const awaited = photos.uploads.map(placeOf)
    const empty = photos.list.filter(slot => !slot.url && !awaited.includes(slot))
    const taken = photos.extra ? paths : paths.slice(0, empty.length)
    taken.forEach((path, index) => put(path, empty[index], compressed(path), classify))
  }

  const drop = (upload: PhotoUpload) => (photos.uploads = photos.uploads.filter(it => it !== upload))

  function remove(slot: FilledSlot): void {
    if (slot.id) deletedIds().push(slot.id)
    for (const field of pictureFields) slot[field] = ''
    lay(photos.list)
  }

  /** Puts the pictures where the service found them to belong; those without a place become further ones. */
  function arrange(sorted: SortedPhoto[]): void {
    const before = filled().map(photo => ({ ...photo }))
    const places = photos.list.filter(slot => slot.code !== attach)
    for (const slot of places) {
      const found = sorted.find(({ fileCode }) => fileCode === slot.code)
      if (found) {
        const { url, fileId: id } = found
        const { coveredImgUrl = '', blurredBackgroundUrl = '' } = before.find(it => it.url === url) ?? {}
        Object.assign(slot, { url, id, coveredImgUrl, blurredBackgroundUrl })
      }
      if (!slot.url) slot.id = ''
    }
    const further = before.filter(photo => !places.some(slot => slot.url === photo.url))
    lay([...places, ...further.map(photo => ({ ...photo, code: attach, name: '', required: 0 }))])
  }

  const filled = () => photos.list.filter(slot => slot.url)
  /** The first place that the form can't do without and that is still empty. */
  const missing = () => photos.list.find(slot => Number(slot.required) === 1 && !slot.url)

  return Object.assign(photos, {
    fill,
    lay,
    placeOf,
    send,
    settled,
    put,
    putAll,
    drop,
    remove,
    arrange,
    filled,
    missing,
  })
}

export type PhotoSlots = ReturnType<typeof usePhotoSlots>

/** A smaller version, or the picture itself when there can be none. */
export const compressed = (path: string) =>
  host.compressImage({ path, quality: 80 }).then(
    smaller => smaller.path,
    () => path,
  )

/** A single car or certificate photo is cut to the shape in which it is shown. */
export const croppedPhoto: PickOptions = {
  count: 1,
  sizeType: ['original', 'compressed'],
  crop: { quality: 100, width: 800, height: 600, resize: false },
}
/** For people and their codes. */
export const squareCrop: PickOptions['crop'] = { quality: 100, width: 800, height: 800, resize: false }
export const plainPhoto: PickOptions = { count: 1, sizeType: ['original', 'compressed'] }
