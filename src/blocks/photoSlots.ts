import { reactive } from 'vue'
import { fileUpload } from '@/common/api/module/fileManage'
import type { CarPhoto } from '@/common/api/types/carManage'
import type { PhotoSlot } from '@/common/api/types/configManage'
import { host, type PickOptions } from '@/host'
import type { Id } from '@/store'

/** A photo place with the picture in it, if any; or a further picture under the code "attach". */
export type FilledSlot = Partial<PhotoSlot> & CarPhoto

export const attach = 'attach'

const pictureFields = ['url', 'coveredImgUrl', 'blurredBackgroundUrl', 'originalUrl'] as const

/** The photo places of one kind on a form: fixed ones, and as many further pictures as the form allows. */
export function usePhotoSlots(deletedIds: () => Id[]) {
  const photos = reactive({
    list: [] as FilledSlot[],
    /** Where further pictures go; a form without it takes none. */
    extra: undefined as PhotoSlot | undefined,
  })

  /** Lays the pictures that the form has into its places; what fits nowhere comes after them. */
  function fill(slots: PhotoSlot[], stored: CarPhoto[]): void {
    photos.extra = slots.findLast(slot => slot.code === attach)
    const fixed = slots.filter(slot => slot.code !== attach).map(slot => ({ ...slot, url: '' }) as FilledSlot)
    const rest: FilledSlot[] = []
    for (const photo of stored) {
      const slot = photo.code === attach ? undefined : fixed.find(it => it.code === photo.code)
      if (!slot) rest.push({ ...photo })
      else {
        slot.id = photo.id
        for (const field of pictureFields) slot[field] = photo[field] ?? ''
      }
    }
    photos.list = [...fixed, ...rest]
  }

  /** Uploads a picture into a slot, or as a further one. */
  async function put(filePath: string, slot: FilledSlot | undefined, isOpenAutoClassification: 0 | 1 = 0) {
    const target = slot ?? photos.extra
    if (!target) return undefined
    const { code, formCode = '', typeCode } = target
    const { data } = await fileUpload({
      filePath,
      fileCode: code!,
      formCode,
      typeCode: typeCode!,
      isOpenAutoClassification,
    })
    const { id, url } = data
    if (slot) Object.assign(slot, { id, url })
    else photos.list.push({ typeCode: typeCode!, code: attach, url, id })
    return data
  }

  /** Several pictures at once: into the empty places first. */
  async function putAll(filePaths: string[], classify: 0 | 1): Promise<void> {
    const empty = photos.list.filter(slot => !slot.url)
    await Promise.allSettled(
      filePaths.map(async (path, index) => put(await compressed(path), empty[index], classify)),
    )
  }

  function remove(slot: FilledSlot): void {
    if (slot.id) deletedIds().push(slot.id)
    if (slot.code === attach) photos.list = photos.list.filter(it => it !== slot)
    else for (const field of pictureFields) slot[field] = ''
  }

  const filled = () => photos.list.filter(slot => slot.url)
  /** The first place that the form can't do without and that is still empty. */
  const missing = () => photos.list.find(slot => Number(slot.required) === 1 && !slot.url)

  return Object.assign(photos, { fill, put, putAll, remove, filled, missing })
}

export type PhotoSlots = ReturnType<typeof usePhotoSlots>

export const compressed = async (path: string) => (await host.compressImage({ path, quality: 80 })).path

/** A single car or certificate photo is cut to the shape in which it is shown. */
export const croppedPhoto: PickOptions = {
  count: 1,
  sizeType: ['original', 'compressed'],
  crop: { quality: 60, width: 800, height: 600, resize: false },
}
export const plainPhoto: PickOptions = { count: 1, sizeType: ['original', 'compressed'] }
