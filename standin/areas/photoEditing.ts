import type { PlateCoverForm } from '@/common/api/types/carManage'
import { envelope, on } from '../api'
import { getImage, uploadedImages } from '../pictures'
import { cars } from '../records/cars'
import type { World } from '../world'

function embedded(world: World, address: string): string {
  const { type, content } = getImage(world, new URL(address, 'http://standin').pathname)
  return `data:${type};base64,${Buffer.from(content).toString('base64')}`
}

const image = (source: string, more = 'width="800" height="600"') =>
  `<image href="${source}" preserveAspectRatio="xMidYMid slice" ${more}/>`

/** Keeps a new version of a picture and answers its address. */
function keep(world: World, name: string, drawing: string): string {
  const file = `${name}-${world.nextId()}.jpg`
  const content = `<svg xmlns="http://www.w3.org/2000/svg" width="800" height="600">${drawing}</svg>`
  world.get(uploadedImages).set(file, { type: 'image/svg+xml', content })
  return `/standin/picture/upload/${file}`
}

/** The photo of a stored car; one that is only in a form has none. */
const photoOf = (world: World, vehicleId: unknown, address: string) =>
  world
    .get(cars)
    .find(it => it.id === Number(vehicleId))
    ?.form.carImgList.find(it => [it.url, it.coveredImgUrl, it.blurredBackgroundUrl].includes(address))

/** Lays the template over the place where cars have their plate. */
on.post('erp-manage-vehicle/plateCover', ({ world, params }) => {
  const { vehicleId, coverImgUrl, imgList } = params as PlateCoverForm
  const cover = image(embedded(world, coverImgUrl), 'x="290" y="380" width="220" height="70"')
  const data = imgList.map(({ code, originalImgUrl }) => {
    const coveredImgUrl = keep(world, 'platekeepout', image(embedded(world, originalImgUrl)) + cover)
    const photo = photoOf(world, vehicleId, originalImgUrl)
    if (photo) Object.assign(photo, { coveredImgUrl, blurredBackgroundUrl: '' })
    return { code, coveredImgUrl }
  })
  return envelope({ data, msg: `${data.length}张图片已遮挡车牌` })
})

/** Leaves only the middle sharp. */
on.put('erp-manage-vehicle/vehicle/blurBackground', ({ world, params }) => {
  const { vehicleId, vehicleFileCode, originalImgUrl } = params
  const source = embedded(world, originalImgUrl)
  const isCovered = originalImgUrl.includes('platekeepout')
  const blurredBackgroundImgUrl = keep(
    world,
    isCovered ? 'platekeepout-blurred' : 'blurred',
    `<filter id="blur"><feGaussianBlur stdDeviation="14"/></filter><clipPath id="car"><ellipse cx="400" cy="320" rx="350" ry="190"/></clipPath>${image(source, 'width="800" height="600" filter="url(#blur)"')}${image(source, 'width="800" height="600" clip-path="url(#car)"')}`,
  )
  const photo = photoOf(world, vehicleId, originalImgUrl)
  if (photo) photo[isCovered ? 'coveredImgUrl' : 'blurredBackgroundUrl'] = blurredBackgroundImgUrl
  return { vehicleFileCode, blurredBackgroundImgUrl }
})
