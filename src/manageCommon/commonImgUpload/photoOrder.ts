import { extraPhotoCode, type FilledSlot } from '@/blocks/photo/photoSlots'
import type { DragRecord } from '@/common/api/types/fileManage'

/** What moves with a picture; all else belongs to its place. */
const pictureOf = ({ id, url, coveredImgUrl, blurredBackgroundUrl, originalUrl }: FilledSlot) => ({
  id: id ?? '',
  url,
  coveredImgUrl: coveredImgUrl ?? '',
  blurredBackgroundUrl: blurredBackgroundUrl ?? '',
  originalUrl: originalUrl ?? '',
})

/** The places with the pictures that `order` puts there. A further one that lost its picture is gone. */
export const refilled = (list: FilledSlot[], order: number[]): FilledSlot[] =>
  list
    .map((slot, at) => (order[at] === at ? slot : { ...slot, ...pictureOf(list[order[at]!]!) }))
    .filter(slot => slot.url || slot.code !== extraPhotoCode)

/** Only so many places are learnt from. */
const recorded = 18

/** Which pictures the user has moved, place by place. */
export const dragRecords = (before: FilledSlot[], after: FilledSlot[]): DragRecord[] =>
  after.slice(0, recorded).flatMap(({ code, url, coveredImgUrl, blurredBackgroundUrl }, at) => {
    if (url === before[at]!.url) return []
    const oldFileCode = before.findLast(slot => slot.url === url)!.code
    return [{ newFileCode: code, oldFileCode, url, coveredImgUrl, blurredBackgroundUrl }]
  })
