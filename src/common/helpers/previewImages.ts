import { getTopPage } from '@/runtime'

/** Removes the back-key handler of the open preview. There is only one preview at a time. */
let removeBackHandler: (() => void) | undefined

/** Shows images on the full screen; the user can swipe and zoom. The back key only closes the preview. */
export async function previewImages(images: string[], startPosition = 0): Promise<void> {
  if (!images.length) return
  const [{ showImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style/index'),
  ])
  const page = getTopPage()
  // After a double tap a preview may already be open. Its back-key handler is replaced.
  removeBackHandler?.()
  removeBackHandler = page?.addHook('backPress', () => {
    preview?.close()
    return true
  })
  const preview = showImagePreview({
    images,
    startPosition,
    teleport: page?.popupLayer,
    onClose: removeBackHandler,
  })
}
