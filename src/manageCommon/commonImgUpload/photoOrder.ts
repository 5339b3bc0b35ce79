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
    .map((slot, index) => {
      const sourceIndex = order[index]!
      return sourceIndex === index ? slot : { ...slot, ...getPhotoFields(slots[sourceIndex]!) }
    })
    .filter(slot => slot.url || slot.code !== extraPhotoCode)

/** The server learns from how users sort their photos, but only from the first slots. */
const reportedSlotCount = 18

/** Returns which photos the user has moved, with their previous and their new slot. */
export function getMovedPhotos(before: FilledSlot[], after: FilledSlot[]): DragRecord[] {
  const changedSlots = after
    .slice(0, reportedSlotCount)
    .filter(({ url }, index) => url !== before[index]!.url)
  return changedSlots.map(({ code, url, coveredImgUrl, blurredBackgroundUrl }) => {
    // If several slots contained the same photo, the last one counts.
    const previousSlot = before.findLast(slot => slot.url === url)!
    return { newFileCode: code, oldFileCode: previousSlot.code, url, coveredImgUrl, blurredBackgroundUrl }
  })
}
