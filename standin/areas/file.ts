import type { PhotoSlot } from '@/common/api/types/configManage'
import type { SortedPhoto } from '@/common/api/types/fileManage'
import { on, ApiError, type ApiCall } from '../api'
import { getCarImagePath, getImage, uploadedImages, photoViews, type StoredImage } from '../images'
import { carDocuments } from '../records/cars'
import type { World } from '../world'

/** Stores an image and returns its id and URL. */
function storeImage(world: World, image: StoredImage) {
  const id = world.nextId()
  world.get(uploadedImages).set(`${id}.jpg`, image)
  return { id, url: `/standin/picture/upload/${id}.jpg` }
}

/** Stores the uploaded image. Throws if the request contains no file. */
function uploadFile({ world, files: [file] }: ApiCall) {
  if (!file) throw new ApiError('A0400', '请选择文件')
  return storeImage(world, file)
}
on.post('erp-manage-file/file/upload', uploadFile)
// The logo of a new institution is uploaded before the user has an account.
on.post('erp-manage-file/file/uploadFile', call => uploadFile(call).url, { open: true })

/**
 * Covers the license plate on a photo. The stand-in always covers the same area, in which most cars have their plate.
 */
on.post('erp-manage-file/file/maskImage', ({ world, params }) => {
  const { type, content } = getImage(world, new URL(params.url, 'http://standin').pathname)
  const source = `data:${type};base64,${Buffer.from(content).toString('base64')}`
  return storeImage(world, {
    type: 'image/svg+xml',
    content: `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="600"><image href="${source}" width="800" height="600" preserveAspectRatio="xMidYMid slice"/><rect x="300" y="380" width="200" height="64" rx="8" fill="#c9d2dd"/></svg>`,
  }).url
})

/**
 * Moves each photo into the slot whose code is the name of the photo file. All other photos stay in their slot if the
 * slot is still free. Otherwise they move to the next free slot.
 */
on.put('erp-manage-file/file/imageSorting', ({ params }) => {
  const slots: SortedPhoto[] = [...(params as unknown as SortedPhoto[])]
  const remainingPhotos = slots.filter(it => it.url)
  /** Removes the first matching photo from the remaining photos and returns it. */
  const takePhoto = (matches: (photo: SortedPhoto) => boolean) => {
    const position = remainingPhotos.findIndex(matches)
    return position < 0 ? undefined : remainingPhotos.splice(position, 1)[0]
  }
  const photosWithCode = slots.map(({ fileCode }) => takePhoto(({ url }) => url.endsWith(`/${fileCode}.jpg`)))
  const photosInSlots = slots.map((slot, index) => photosWithCode[index] ?? takePhoto(it => it === slot))
  return slots.map(({ fileCode }, index) => {
    const { url = '', fileId = '' } = photosInSlots[index] ?? remainingPhotos.shift() ?? {}
    return { fileCode, url, fileId }
  })
})

on.post('erp-manage-file/fileDragRecords/save', () => {})

/** Returns the photo slots of a form. Most forms have the same slots. The others have their own endpoints. */
on.get('erp-manage-config/configFile/getByFormCode/{fromCode}', ({ params }) => {
  /** Creates the place for one photo in the form. Only the photo from the front left is required. */
  const createSlot = (typeCode: string, code: string, name: string, background = ''): PhotoSlot => {
    const required = code === 'left_anterior_45' ? 1 : 0
    return {
      id: `${typeCode}-${code}`,
      code,
      name,
      typeCode,
      formCode: params.fromCode,
      required,
      background,
    }
  }
  return [
    ...Object.entries(photoViews).map(([code, [name]]) =>
      createSlot('vehicle', code, name, getCarImagePath('sedan', '#e3e8ee', code)),
    ),
    ...Object.entries(carDocuments).map(([code, name]) =>
      createSlot('driving_license', code, name, `/standin/picture/paper/${name}.jpg`),
    ),
    ...['vehicle', 'driving_license', 'other'].map(typeCode => createSlot(typeCode, 'attach', '更多照片')),
  ]
})
