// Imported with the screen, not after the first tap: with a bad connection the user would have to wait for this
// library.
import { domToPng } from 'modern-screenshot'
import { loadImageData, showImage, waitForImages } from './shareImages'

interface RenderOptions {
  /** Pixels of the PNG per CSS pixel. 1 by default. */
  scale?: number
  /** White by default. */
  backgroundColor?: string
}

/** Returns by how much the phone enlarges all text because of its system settings. 1 means that it doesn't. */
function getSystemFontScale(): number {
  const sample = document.createElement('i')
  sample.style.fontSize = '100px'
  document.body.append(sample)
  const scale = parseFloat(getComputedStyle(sample).fontSize) / 100
  sample.remove()
  return scale
}

/**
 * Adds an invisible copy of an element to the page, without the larger text of the system settings, and returns it.
 * Shared images are drawn from this copy, because they must look the same from every phone. The caller removes it.
 */
function addUnscaledCopy(element: HTMLElement, fontScale: number): HTMLElement {
  const copy = element.cloneNode(true) as HTMLElement
  delete copy.dataset.drawing
  Object.assign(copy.style, { position: 'absolute', left: '-9999px', width: `${element.offsetWidth}px` })
  element.after(copy)
  const enlargedParts = [copy, ...copy.querySelectorAll<HTMLElement>('*')].map(part => {
    const { fontSize, lineHeight } = getComputedStyle(part)
    return { part, fontSize: parseFloat(fontSize), lineHeight: parseFloat(lineHeight) }
  })
  for (const { part, fontSize, lineHeight } of enlargedParts) {
    const originalSize = Number((fontSize / fontScale).toFixed(3))
    // Divided by the scale because the phone enlarges this size, too. The factor prevents a rounding error: an
    // element that is as wide as its text could become too narrow for it.
    part.style.fontSize = `${(originalSize * 1.000001) / fontScale}px`
    if (lineHeight) part.style.lineHeight = `${lineHeight / fontSize}`
  }
  return copy
}

/** Corrects the style of an element that `domToPng` has copied in order to draw it. */
function correctStyle(copy: Node): void {
  if (!(copy instanceof HTMLElement)) return
  // A text with a limited number of lines needs this value, otherwise it has no "…" at its end. It got lost because
  // browsers report another value for the original element.
  if (Number(copy.style.webkitLineClamp)) copy.style.display = '-webkit-box'
  // The font sizes are final: the phone must not enlarge them again.
  copy.style.setProperty('-webkit-text-size-adjust', '100%')
}

/**
 * Draws an element as a PNG and returns its data URL. The PNG has the size of the layout, even if the screen shows
 * the element scaled down. All images in the element need `v-image`. Rejects if one of them is missing, because a
 * poster without its photo or QR code must not be shared.
 */
export async function renderPng(
  element: HTMLElement,
  { scale = 1, backgroundColor = '#fff' }: RenderOptions = {},
): Promise<string> {
  await waitForImages(Promise.all([...element.querySelectorAll('img')].map(showImage)))
  let hasAllImages = true
  const fontScale = getSystemFontScale()
  const drawnElement = fontScale === 1 ? element : addUnscaledCopy(element, fontScale)
  const png = await domToPng(drawnElement, {
    width: drawnElement.offsetWidth,
    height: drawnElement.offsetHeight,
    scale,
    backgroundColor,
    style: { transform: 'none', position: 'static' },
    onCloneEachNode: correctStyle,
    // No time limit, because a slow phone may need long. Only images from style sheets are still loaded here.
    timeout: 0,
    fetchFn: url => waitForImages(loadImageData(url)),
    fetch: {
      placeholderImage() {
        hasAllImages = false
        return ''
      },
    },
  }).finally(() => {
    if (drawnElement !== element) drawnElement.remove()
  })
  if (!hasAllImages) throw new Error('An image could not be drawn')
  return png
}

/** Draws all elements with the attribute `data-drawing` inside a container, in their order. */
export const renderAllPngs = (container: HTMLElement, options?: RenderOptions): Promise<string[]> =>
  Promise.all(
    [...container.querySelectorAll<HTMLElement>('[data-drawing]')].map(element =>
      renderPng(element, options),
    ),
  )
