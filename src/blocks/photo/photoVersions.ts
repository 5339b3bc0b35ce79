import type { CarPhoto } from '@/common/api/types/carManage'
import { useEvent } from '@/runtime'

interface BlurredPhoto {
  vehicleFileCode: string
  blurredBackgroundImgUrl: string
  /** The picture that was blurred, and the plain one. */
  _originalImgUrl: string
  _originUrl: string
}

declare module '@/runtime' {
  interface AppEvents {
    onBlockPlateResult: [photos: CarPhoto[]]
    onBackGroundResult: [photos: BlurredPhoto[]]
  }
}

/**
 * Gives photos the versions with covered plates and blurred backgrounds as they are made. Places can be shared or
 * filled anew: a photo is known by its plain picture.
 */
export function usePhotoVersions(photos: () => CarPhoto[]): void {
  function take(url: string, versions: Pick<CarPhoto, 'coveredImgUrl' | 'blurredBackgroundUrl'>) {
    for (const photo of photos()) if (photo.url === url) Object.assign(photo, versions)
  }
  useEvent('onBlockPlateResult', results => {
    for (const { url, coveredImgUrl, blurredBackgroundUrl } of results) {
      take(url, { coveredImgUrl, blurredBackgroundUrl })
    }
  })
  useEvent('onBackGroundResult', results => {
    for (const { blurredBackgroundImgUrl: blurred, _originalImgUrl, _originUrl } of results) {
      const wasPlain = _originalImgUrl === _originUrl
      take(_originUrl, {
        coveredImgUrl: wasPlain ? '' : blurred,
        blurredBackgroundUrl: wasPlain ? blurred : '',
      })
    }
  })
}
