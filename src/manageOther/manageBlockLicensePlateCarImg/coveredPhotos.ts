import { extraPhotoCode, type FilledSlot } from '@/blocks/photo/photoSlots'

interface CoveredPhoto {
  code: string
  coveredImgUrl: string
}

/**
 * Returns all photos, with the new versions on which the server has covered the license plate. The server identifies
 * a photo by the code of its slot. Extra photos share one code, so they are matched by their order. If the server
 * could not cover some of them, the order is unknown, and all extra photos stay unchanged.
 */
export function applyCoveredVersions(
  photos: FilledSlot[],
  sentPhotos: FilledSlot[],
  results: CoveredPhoto[],
): FilledSlot[] {
  const sentExtraPhotos = sentPhotos.filter(({ code }) => code === extraPhotoCode)
  const extraResults = results.filter(({ code }) => code === extraPhotoCode)
  const hasAllExtraResults = extraResults.length === sentExtraPhotos.length

  function findResult(photo: FilledSlot): CoveredPhoto | undefined {
    if (photo.code !== extraPhotoCode) return results.find(({ code }) => code === photo.code)
    return hasAllExtraResults ? extraResults[sentExtraPhotos.indexOf(photo)] : undefined
  }

  return photos.map(photo => {
    const result = findResult(photo)
    return result ? { ...photo, coveredImgUrl: result.coveredImgUrl, blurredBackgroundUrl: '' } : photo
  })
}
