import type { PlateCoverForm } from '@/common/api/types/carManage'
import { envelope, on } from '../api'
import { getImage, uploadedImages } from '../images'
import { cars } from '../records/cars'
import type { World } from '../world'

/** Returns a URL that contains the whole image. A drawing can only contain images with such a URL. */
function toDataUrl(world: World, address: string): string {
  const { type, content } = getImage(world, new URL(address, 'http://standin').pathname)
  return `data:${type};base64,${Buffer.from(content).toString('base64')}`
}

/** Returns the SVG element that shows an image. By default, the image fills the whole drawing. */
const drawImage = (source: string, attributes = 'width="800" height="600"') =>
  `<image href="${source}" preserveAspectRatio="xMidYMid slice" ${attributes}/>`

/** Stores the edited version of a photo and returns its URL. */
function storeDrawing(world: World, name: string, drawing: string): string {
  const file = `${name}-${world.nextId()}.jpg`
  const content = `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="600">${drawing}</svg>`
  world.get(uploadedImages).set(file, { type: 'image/svg+xml', content })
  return `/standin/picture/upload/${file}`
}

/**
 * Finds a photo of a saved car. Returns undefined while the user creates the car, because the photo is only in the
 * form.
 */
function findPhoto(world: World, vehicleId: unknown, url: string) {
  const car = world.get(cars).find(it => it.id === Number(vehicleId))
  return car?.form.carImgList.find(photo =>
    [photo.url, photo.coveredImgUrl, photo.blurredBackgroundUrl].includes(url),
  )
}

/** Covers the license plates on the photos of a car with the image that the user has selected. */
on.post('erp-manage-vehicle/plateCover', ({ world, params }) => {
  const { vehicleId, coverImgUrl, imgList } = params as PlateCoverForm
  const cover = drawImage(toDataUrl(world, coverImgUrl), 'x="290" y="380" width="220" height="70"')
  const data = imgList.map(({ code, originalImgUrl }) => {
    const original = drawImage(toDataUrl(world, originalImgUrl))
    const coveredImgUrl = storeDrawing(world, 'platekeepout', original + cover)
    const photo = findPhoto(world, vehicleId, originalImgUrl)
    if (photo) Object.assign(photo, { coveredImgUrl, blurredBackgroundUrl: '' })
    return { code, coveredImgUrl }
  })
  return envelope({ data, msg: `${data.length}张图片已遮挡车牌` })
})

/** Blurs the background of a photo. The middle of the photo stays sharp, because the car is there. */
on.put('erp-manage-vehicle/vehicle/blurBackground', ({ world, params }) => {
  const { vehicleId, vehicleFileCode, originalImgUrl } = params
  const source = toDataUrl(world, originalImgUrl)
  const blur = '<filter id="blur"><feGaussianBlur stdDeviation="14"/></filter>'
  const middle = '<clipPath id="car"><ellipse cx="400" cy="320" rx="350" ry="190"/></clipPath>'
  const blurredPhoto = drawImage(source, 'width="800" height="600" filter="url(#blur)"')
  const sharpMiddle = drawImage(source, 'width="800" height="600" clip-path="url(#car)"')
  // The name shows whether the license plate of the photo is already covered.
  const isCovered = originalImgUrl.includes('platekeepout')
  const blurredBackgroundImgUrl = storeDrawing(
    world,
    isCovered ? 'platekeepout-blurred' : 'blurred',
    blur + middle + blurredPhoto + sharpMiddle,
  )
  const photo = findPhoto(world, vehicleId, originalImgUrl)
  if (photo) photo[isCovered ? 'coveredImgUrl' : 'blurredBackgroundUrl'] = blurredBackgroundImgUrl
  return { vehicleFileCode, blurredBackgroundImgUrl }
})
