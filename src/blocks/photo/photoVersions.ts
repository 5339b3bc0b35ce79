import type { BlurredPhoto, CarPhoto } from '@/common/api/types/carManage'
import { useEvent } from '@/runtime'

/** A photo of a car for which another screen creates an edited version. `name` is the name of its slot. */
export interface EditablePhoto extends Omit<CarPhoto, 'typeCode'> {
  name?: string
}

interface BlurredVersion extends BlurredPhoto {
  /** The URL of the version whose background was blurred: the photo itself, or the one with a covered plate. */
  _originalImgUrl: string
  /** The URL of the unedited photo. */
  _originUrl: string
}

declare module '@/runtime' {
  interface AppEvents {
    /** The user has covered the number plates on these photos. */
    onBlockPlateResult: [photos: EditablePhoto[]]
    /** The server has blurred the backgrounds of these photos. */
    onBackGroundResult: [photos: BlurredVersion[]]
  }
}

/**
 * Updates the photos of a screen when the user covers number plates or blurs backgrounds on another screen.
 *
 * The photos are recognized by the URL of the unedited photo. Their slot codes can't be used: all extra photos have the
 * same code, and the user may have put another photo into the slot in the meantime.
 */
export function usePhotoVersions(photos: () => CarPhoto[]): void {
  /** Stores the URLs of the edited versions in the photo with the given URL. */
  function setVersions(url: string, versions: Pick<CarPhoto, 'coveredImgUrl' | 'blurredBackgroundUrl'>) {
    for (const photo of photos()) {
      if (photo.url === url) Object.assign(photo, versions)
    }
  }
  useEvent('onBlockPlateResult', results => {
    for (const { url, coveredImgUrl, blurredBackgroundUrl } of results) {
      setVersions(url, { coveredImgUrl, blurredBackgroundUrl })
    }
  })
  useEvent('onBackGroundResult', results => {
    for (const result of results) {
      const {
        blurredBackgroundImgUrl: blurredUrl,
        _originalImgUrl: sourceUrl,
        _originUrl: uneditedUrl,
      } = result
      // If the number plate was already covered, the blurred photo replaces the version with the covered plate.
      const wasUnedited = sourceUrl === uneditedUrl
      setVersions(uneditedUrl, {
        coveredImgUrl: wasUnedited ? '' : blurredUrl,
        blurredBackgroundUrl: wasUnedited ? blurredUrl : '',
      })
    }
  })
}
