import { getTopPage } from '@/runtime'

/** Of the one preview there is. A second tap may ask for it before it stands. */
let release: (() => void) | undefined

/** Shows pictures over the whole screen, to be swiped and enlarged. The back key closes them and nothing else. */
export async function previewImages(images: string[], startPosition = 0): Promise<void> {
  if (!images.length) return
  const [{ showImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style/index'),
  ])
  const page = getTopPage()
  release?.()
  release = page?.addHook('backPress', () => {
    preview?.close()
    return true
  })
  const preview = showImagePreview({ images, startPosition, teleport: page?.popupLayer, onClose: release })
}
