import { extraPhotoCode } from '@/blocks/photo/photoSlots'
import type { EditablePhoto } from '@/blocks/photo/photoVersions'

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
  photos: EditablePhoto[],
  sentPhotos: EditablePhoto[],
  results: CoveredPhoto[],
): EditablePhoto[] {
  const sentExtraPhotos = sentPhotos.filter(({ code }) => code === extraPhotoCode)
  const extraResults = results.filter(({ code }) => code === extraPhotoCode)
  const hasAllExtraResults = extraResults.length === sentExtraPhotos.length

  /** Finds the covered version of a photo. Returns undefined if there is none. */
  function findResult(photo: EditablePhoto): CoveredPhoto | undefined {
    if (photo.code !== extraPhotoCode) return results.find(({ code }) => code === photo.code)
    return hasAllExtraResults ? extraResults[sentExtraPhotos.indexOf(photo)] : undefined
  }

  return photos.map(photo => {
    const result = findResult(photo)
    return result ? { ...photo, coveredImgUrl: result.coveredImgUrl, blurredBackgroundUrl: '' } : photo
  })
}
