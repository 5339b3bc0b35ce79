import { extraPhotoCode, type FilledSlot } from '@/blocks/photo/photoSlots'
import type { DragRecord } from '@/common/api/types/fileManage'

/** Returns the fields that move with a photo. All other fields belong to the slot. */
const getPhotoFields = ({ id, url, coveredImgUrl, blurredBackgroundUrl, originalUrl }: FilledSlot) => ({
  id: id ?? '',
  url,
  coveredImgUrl: coveredImgUrl ?? '',
  blurredBackgroundUrl: blurredBackgroundUrl ?? '',
  originalUrl: originalUrl ?? '',
})

/** Moves the photos into the given order; the slots stay in place. Removes additional slots that end up empty. */
export const reorderPhotos = (slots: FilledSlot[], order: number[]): FilledSlot[] =>
  slots
    .map((slot, index) =>
      order[index] === index ? slot : { ...slot, ...getPhotoFields(slots[order[index]!]!) },
    )
    .filter(slot => slot.url || slot.code !== extraPhotoCode)

/** The server learns from how users sort their photos, but only from the first slots. */
const reportedSlotCount = 18

/** Returns which photos the user has moved, with their previous and their new slot. */
export const getMovedPhotos = (before: FilledSlot[], after: FilledSlot[]): DragRecord[] =>
  after.slice(0, reportedSlotCount).flatMap(({ code, url, coveredImgUrl, blurredBackgroundUrl }, index) => {
    if (url === before[index]!.url) return []
    const oldFileCode = before.findLast(slot => slot.url === url)!.code
    return [{ newFileCode: code, oldFileCode, url, coveredImgUrl, blurredBackgroundUrl }]
  })
