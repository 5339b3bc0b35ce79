import type { CarPhoto } from '@/common/api/types/carManage'

/**
 * Returns the URL of an image in a smaller size, which the image server creates. A URL with a query stays as it is,
 * because it may be signed.
 */
export const getThumbnailUrl = (url: string, width = 640, height = 480, quality = 90) =>
  // Not `url.includes('?')`: some records contain null instead of a URL, for which this would throw an error.
  /\?/.test(url) ? url : `${url}?x-oss-process=image/resize,w_${width},h_${height}/quality,q_${quality}`

/** A photo in a car record. Some records contain only its URL. */
export type CarImage = string | { imgUrl: string; coveredImgUrl?: string }
/** Returns the URL of a car photo, with the plate covered if there is such a version. */
export const getCarImageUrl = (image: CarImage) =>
  typeof image === 'string' ? image : image.coveredImgUrl || image.imgUrl

/** Returns the URL of the version of a car photo to show: with covered plate, else with blurred background. */
export const getDisplayUrl = (photo?: Partial<CarPhoto>) =>
  photo?.coveredImgUrl || photo?.blurredBackgroundUrl || photo?.url || ''
