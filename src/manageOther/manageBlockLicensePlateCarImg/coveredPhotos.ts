import { extraPhotoCode, type FilledSlot } from '@/blocks/photo/photoSlots'

interface CoveredPhoto {
  code: string
  coveredImgUrl: string
}

/**
 * Adds the versions with a covered license plate to the photos of a car. `results` contains these versions.
 *
 * A result belongs to the photo with the same code. Extra photos share one code, so their order decides. If the server
 * couldn't cover some extra photos, their order is unknown, and all extra photos stay unchanged.
 */
export function applyCoveredVersions(
  photos: FilledSlot[],
  sentPhotos: FilledSlot[],
  results: CoveredPhoto[],
): FilledSlot[] {
  const sentExtraPhotos = sentPhotos.filter(({ code }) => code === extraPhotoCode)
  const extraResults = results.filter(({ code }) => code === extraPhotoCode)
  const hasAllExtraResults = extraResults.length === sentExtraPhotos.length

  /** Finds the covered version of a photo. Returns undefined if there is none. */
  function findResult(photo: FilledSlot): CoveredPhoto | undefined {
    if (photo.code !== extraPhotoCode) return results.find(({ code }) => code === photo.code)
    return hasAllExtraResults ? extraResults[sentExtraPhotos.indexOf(photo)] : undefined
  }

  return photos.map(photo => {
    const result = findResult(photo)
    return result ? { ...photo, coveredImgUrl: result.coveredImgUrl, blurredBackgroundUrl: '' } : photo
  })
}
