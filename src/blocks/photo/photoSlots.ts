import { reactive, toRefs } from 'vue'
import type { CarPhoto } from '@/common/api/types/carManage'
import type { Id } from '@/common/api/types/common'
import type { PhotoSlot } from '@/common/api/types/configManage'
import type { SortedPhoto } from '@/common/api/types/fileManage'
import { looseEqual } from '@/common/helpers/looseEqual'
import type { PickOptions } from '@/host'
import { usePhotoUploads, type PhotoUpload } from './uploads'

/** A photo place with the picture in it, if any; or a further picture under the code "attach". */
export type FilledSlot = Partial<PhotoSlot> & CarPhoto

export const extraPhotoCode = 'attach'

const pictureFields = ['url', 'coveredImgUrl', 'blurredBackgroundUrl', 'originalUrl'] as const

interface SlotUpload extends PhotoUpload {
  /** The place it is meant for, or "attach". */
  code: string
  isOpenAutoClassification: 0 | 1
}

/**
 * The photo places of one kind on a form: fixed ones, and as many further pictures as the form allows.
 * `arrived` hears the address of each picture that was uploaded; what it then does belongs to the upload.
 */
export function usePhotoSlots(deletedIds: () => Id[], onUploaded?: (url: string) => unknown) {
  const photos = reactive({
    slots: [] as FilledSlot[],
    /** Where further pictures go; a form without it takes none. */
    extraSlot: undefined as PhotoSlot | undefined,
  })

  let placeCodes: FilledSlot['code'][] = []
  /** The form's own places stay when they are empty; one that a further picture had goes with it. */
  function setSlots(list: FilledSlot[]): void {
    photos.slots = list.filter(({ url, code }) => url || placeCodes.includes(code))
  }

  /** Lays the pictures that the form has into its places; what fits nowhere comes after them. */
  function assignPhotos(slots: PhotoSlot[], stored: CarPhoto[]): void {
    photos.extraSlot = slots.findLast(slot => slot.code === extraPhotoCode)
    const fixed = slots
      .filter(slot => slot.code !== extraPhotoCode)
      .map(slot => ({ ...slot, url: '' }) as FilledSlot)
    const rest: FilledSlot[] = []
    for (const photo of stored) {
      const slot = fixed.find(it => it.code === photo.code && !it.url)
      if (!slot) {
        // Results find their photo by its code: a second one under the same code would be taken for the first.
        const isTaken = [...fixed, ...rest].some(it => it.code === photo.code)
        rest.push({ ...photo, code: isTaken ? extraPhotoCode : photo.code })
      } else {
        slot.id = photo.id
        for (const field of pictureFields) slot[field] = photo[field] ?? ''
      }
    }
    placeCodes = fixed.map(({ code }) => code)
    photos.slots = [...fixed, ...rest]
  }

  /** The empty place that waits for the picture; without one it becomes a further picture. */
  const findSlot = ({ code }: SlotUpload) =>
    photos.slots.find(slot => slot.code === code && code !== extraPhotoCode && !slot.url)

  const { uploads, add, ...sending } = usePhotoUploads<SlotUpload>(
    upload => {
      const {
        code = extraPhotoCode,
        formCode = '',
        typeCode = '',
      } = findSlot(upload) ?? photos.extraSlot ?? {}
      const { isOpenAutoClassification } = upload
      return { fileCode: code, formCode, typeCode, isOpenAutoClassification }
    },
    ({ id, url }, upload) => {
      const slot = findSlot(upload)
      if (slot) Object.assign(slot, { id, url })
      else
        photos.slots.push({
          typeCode: (photos.extraSlot ?? photos.slots[0])?.typeCode ?? '',
          code: extraPhotoCode,
          url,
          id,
        })
      return onUploaded?.(url)
    },
  )

  /** Uploads a picture into a slot, or as a further one. */
  const uploadPhoto = (path: string, slot?: FilledSlot, isOpenAutoClassification: 0 | 1 = 0) =>
    add({ path, code: slot?.code ?? extraPhotoCode, isOpenAutoClassification })

  /** Several pictures at once: into the empty places first, then as further ones if the form takes any. */
  function uploadPhotos(paths: string[], classify: 0 | 1): void {
    const awaited = uploads.value.map(findSlot)
    const empty = photos.slots.filter(slot => !slot.url && !awaited.includes(slot))
    const taken = photos.extraSlot ? paths : paths.slice(0, empty.length)
    taken.forEach((path, index) => uploadPhoto(path, empty[index], classify))
  }

  function remove(slot: FilledSlot): void {
    for (const field of pictureFields) slot[field] = ''
    // Sorting may have put one picture into two places.
    if (slot.id && !getFilledSlots().some(({ id }) => looseEqual(id, slot.id))) deletedIds().push(slot.id)
    setSlots(photos.slots)
  }

  /** Puts the pictures where the service found them to belong; those without a place become further ones. */
  function moveToSlots(sorted: SortedPhoto[]): void {
    const before = getFilledSlots().map(photo => ({ ...photo }))
    const places = photos.slots.filter(slot => slot.code !== extraPhotoCode)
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
    setSlots([
      ...places,
      ...further.map(photo => ({ ...photo, code: extraPhotoCode, name: '', required: 0 })),
    ])
  }

  const getFilledSlots = () => photos.slots.filter(slot => slot.url)
  /** The first place that the form can't do without and that is still empty. */
  const findMissingSlot = () => photos.slots.find(slot => Number(slot.required) === 1 && !slot.url)

  return reactive({
    ...toRefs(photos),
    ...sending,
    uploads,
    assignPhotos,
    setSlots,
    findSlot,
    uploadPhoto,
    uploadPhotos,
    remove,
    moveToSlots,
    getFilledSlots,
    findMissingSlot,
  })
}

export type PhotoSlots = ReturnType<typeof usePhotoSlots>

/** A single car or certificate photo is cut to the shape in which it is shown. */
export const croppedPhotoOptions: PickOptions = {
  count: 1,
  sizeType: ['original', 'compressed'],
  crop: { quality: 100, width: 800, height: 600, resize: false },
}
/** For people and their codes. */
export const squareCrop: PickOptions['crop'] = { quality: 100, width: 800, height: 800, resize: false }
export const plainPhotoOptions: PickOptions = { count: 1, sizeType: ['original', 'compressed'] }
