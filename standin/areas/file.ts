import type { PhotoSlot } from '@/common/api/types/configManage'
import type { SortedPhoto } from '@/common/api/types/fileManage'
import { on, ApiError, type ApiCall } from '../api'
import { getCarImagePath, getImage, uploadedImages, photoViews, type StoredImage } from '../pictures'
import { carDocuments } from '../records/cars'
import type { World } from '../world'

/** Keeps a file and answers its address. */
function keep(world: World, picture: StoredImage) {
  const id = world.nextId()
  world.get(uploadedImages).set(`${id}.jpg`, picture)
  return { id, url: `/standin/picture/upload/${id}.jpg` }
}

function upload({ world, files: [file] }: ApiCall) {
  if (!file) throw new ApiError('A0400', '请选择文件')
  return keep(world, file)
}
on.post('erp-manage-file/file/upload', upload)
// The logo comes before anybody has signed in.
on.post('erp-manage-file/file/uploadFile', call => upload(call).url, { open: true })

/** Paints over the place where cars have their plate. */
on.post('erp-manage-file/file/maskImage', ({ world, params }) => {
  const { type, content } = getImage(world, new URL(params.url, 'http://standin').pathname)
  const source = `data:${type};base64,${Buffer.from(content).toString('base64')}`
  return keep(world, {
    type: 'image/svg+xml',
    content: `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="600"><image href="${source}" width="800" height="600" preserveAspectRatio="xMidYMid slice"/><rect x="300" y="380" width="200" height="64" rx="8" fill="#c9d2dd"/></svg>`,
  }).url
})

/** Puts each photo into the place that its address names; the others stay, or go where there is room. */
on.put('erp-manage-file/file/imageSorting', ({ params }) => {
  const places: SortedPhoto[] = [...(params as unknown as SortedPhoto[])]
  const photos = places.filter(it => it.url)
  const take = (fits: (photo: SortedPhoto) => boolean) => {
    const at = photos.findIndex(fits)
    return at < 0 ? undefined : photos.splice(at, 1)[0]
  }
  const found = places.map(({ fileCode }) => take(({ url }) => url.endsWith(`/${fileCode}.jpg`)))
  places.forEach((place, at) => (found[at] ??= take(it => it === place)))
  return places.map(({ fileCode }, at) => {
    const { url = '', fileId = '' } = found[at] ?? photos.shift() ?? {}
    return { fileCode, url, fileId }
  })
})

on.post('erp-manage-file/fileDragRecords/save', () => {})

/** The photo places of a form: they are the same on all. */
on.get('erp-manage-config/configFile/getByFormCode/{fromCode}', ({ params }) => {
  const place = (typeCode: string, code: string, name: string, background = ''): PhotoSlot => {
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
      place('vehicle', code, name, getCarImagePath('sedan', '#e3e8ee', code)),
    ),
    ...Object.entries(carDocuments).map(([code, name]) =>
      place('driving_license', code, name, `/standin/picture/paper/${name}.jpg`),
    ),
    ...['vehicle', 'driving_license', 'other'].map(typeCode => place(typeCode, 'attach', '更多照片')),
  ]
})
