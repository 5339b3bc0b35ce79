import type { CarPhoto } from '@/common/api/types/carManage'

/**
 * The address of a picture as the image host makes it to size. One with a query stays as it is: it may be signed. Some
 * records hold null for it, which must not stop their screen.
 */
export const getThumbnailUrl = (url: string, width = 640, height = 480, quality = 90) =>
  /\?/.test(url) ? url : `${url}?x-oss-process=image/resize,w_${width},h_${height}/quality,q_${quality}`

/** A photo as records of a car hold it: some only by its address. */
export type CarImage = string | { imgUrl: string; coveredImgUrl?: string }
export const getCarImageUrl = (image: CarImage) =>
  typeof image === 'string' ? image : image.coveredImgUrl || image.imgUrl

/** The version of a car photo to be shown: with its plate covered, else with its background blurred. */
export const getDisplayUrl = (photo?: Partial<CarPhoto>) =>
  photo?.coveredImgUrl || photo?.blurredBackgroundUrl || photo?.url || ''
