import { extraPhotoCode, type FilledSlot } from '@/blocks/photo/photoSlots'

interface CoveredPhoto {
  code: string
  coveredImgUrl: string
}

/**
 * The photos with the covered versions that the service has made of the chosen ones. It names a photo by its place,
 * and further ones have none of their own: they are told apart by their order, and left as they are when some of
 * them could not be covered.
 */
export function covered(photos: FilledSlot[], chosen: FilledSlot[], results: CoveredPhoto[]): FilledSlot[] {
  const sentFurther = chosen.filter(({ code }) => code === extraPhotoCode)
  const further = results.filter(({ code }) => code === extraPhotoCode)
  const resultOf = (photo: FilledSlot) => {
    if (photo.code !== extraPhotoCode) return results.find(({ code }) => code === photo.code)
    return further.length === sentFurther.length ? further[sentFurther.indexOf(photo)] : undefined
  }
  return photos.map(photo => {
    const result = resultOf(photo)
    return result ? { ...photo, coveredImgUrl: result.coveredImgUrl, blurredBackgroundUrl: '' } : photo
  })
}
