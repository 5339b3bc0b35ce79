import type { PlateCoverForm } from '@/common/api/types/carManage'
import { envelope, on } from '../api'
import { getImage, uploadedImages } from '../pictures'
import { cars } from '../records/cars'
import type { World } from '../world'

function toDataUrl(world: World, address: string): string {
  const { type, content } = getImage(world, new URL(address, 'http://standin').pathname)
  return `data:${type};base64,${Buffer.from(content).toString('base64')}`
}

const drawImage = (source: string, attributes = 'width="800" height="600"') =>
  `<image href="${source}" preserveAspectRatio="xMidYMid slice" ${attributes}/>`

/** Stores the edited version of a photo and returns its URL. */
function storeDrawing(world: World, name: string, drawing: string): string {
  const file = `${name}-${world.nextId()}.jpg`
  const content = `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="600">${drawing}</svg>`
  world.get(uploadedImages).set(file, { type: 'image/svg+xml', content })
  return `/standin/picture/upload/${file}`
}

/** Finds a photo of a saved car. While the user creates a car, its photos are only in the form and aren't found. */
const findPhoto = (world: World, vehicleId: unknown, address: string) =>
  world
    .get(cars)
    .find(it => it.id === Number(vehicleId))
    ?.form.carImgList.find(it => [it.url, it.coveredImgUrl, it.blurredBackgroundUrl].includes(address))

/** Covers the license plates on photos with an image. */
on.post('erp-manage-vehicle/plateCover', ({ world, params }) => {
  const { vehicleId, coverImgUrl, imgList } = params as PlateCoverForm
  const cover = drawImage(toDataUrl(world, coverImgUrl), 'x="290" y="380" width="220" height="70"')
  const data = imgList.map(({ code, originalImgUrl }) => {
    const coveredImgUrl = storeDrawing(
      world,
      'platekeepout',
      drawImage(toDataUrl(world, originalImgUrl)) + cover,
    )
    const photo = findPhoto(world, vehicleId, originalImgUrl)
    if (photo) Object.assign(photo, { coveredImgUrl, blurredBackgroundUrl: '' })
    return { code, coveredImgUrl }
  })
  return envelope({ data, msg: `${data.length}张图片已遮挡车牌` })
})

/** Blurs a photo except its middle, where the car is. */
on.put('erp-manage-vehicle/vehicle/blurBackground', ({ world, params }) => {
  const { vehicleId, vehicleFileCode, originalImgUrl } = params
  const source = toDataUrl(world, originalImgUrl)
  const isCovered = originalImgUrl.includes('platekeepout')
  const blurredBackgroundImgUrl = storeDrawing(
    world,
    isCovered ? 'platekeepout-blurred' : 'blurred',
    `<filter id="blur"><feGaussianBlur stdDeviation="14"/></filter><clipPath id="car"><ellipse cx="400" cy="320" rx="350" ry="190"/></clipPath>${drawImage(source, 'width="800" height="600" filter="url(#blur)"')}${drawImage(source, 'width="800" height="600" clip-path="url(#car)"')}`,
  )
  const photo = findPhoto(world, vehicleId, originalImgUrl)
  if (photo) photo[isCovered ? 'coveredImgUrl' : 'blurredBackgroundUrl'] = blurredBackgroundImgUrl
  return { vehicleFileCode, blurredBackgroundImgUrl }
})
