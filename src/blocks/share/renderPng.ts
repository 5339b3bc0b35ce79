// This library is loaded together with the screen. If it were loaded after the first tap, a user with a bad connection
// would have to wait for it.
import { domToPng } from 'modern-screenshot'
import { loadImageData, showImage, waitForImages } from './shareImages'

interface RenderOptions {
  /** Pixels of the PNG per CSS pixel. 1 by default. */
  scale?: number
  /** White by default. */
  backgroundColor?: string
}

/** Returns the factor by which the phone enlarges all text because of its system settings, for example 1.3. */
function getSystemFontScale(): number {
  const sample = document.createElement('i')
  sample.style.fontSize = '100px'
  document.body.append(sample)
  const scale = parseFloat(getComputedStyle(sample).fontSize) / 100
  sample.remove()
  return scale
}

/**
 * Adds an invisible copy of an element to the page and returns the copy. Its text has the normal size, even if the
 * phone enlarges all text because of its system settings. Shared images are drawn from this copy, so that they look
 * the same from every phone. The caller must remove the copy.
 */
function addUnscaledCopy(element: HTMLElement, fontScale: number): HTMLElement {
  const copy = element.cloneNode(true) as HTMLElement
  // Without the attribute `data-drawing`, `renderAllPngs` doesn't draw the copy as a further image.
  delete copy.dataset.drawing
  Object.assign(copy.style, { position: 'absolute', left: '-9999px', width: `${element.offsetWidth}px` })
  element.after(copy)
  // Measure all parts before the first one is changed, because they inherit their sizes from each other.
  const enlargedParts = [copy, ...copy.querySelectorAll<HTMLElement>('*')].map(part => {
    const { fontSize, lineHeight } = getComputedStyle(part)
    return { part, fontSize: parseFloat(fontSize), lineHeight: parseFloat(lineHeight) }
  })
  for (const { part, fontSize, lineHeight } of enlargedParts) {
    const originalSize = Number((fontSize / fontScale).toFixed(3))
    // The phone enlarges this size, too, so it is divided by the scale once more. The factor 1.000001 prevents a rounding
    // error: an element that is as wide as its text could become too narrow for the text.
    part.style.fontSize = `${(originalSize * 1.000001) / fontScale}px`
    if (lineHeight) part.style.lineHeight = `${lineHeight / fontSize}`
  }
  return copy
}

/** Corrects the style of an element that `domToPng` has copied in order to draw it. */
function correctStyle(copy: Node): void {
  if (!(copy instanceof HTMLElement)) return
  // A text with a limited number of lines needs this value, otherwise it has no "…" at its end. `domToPng` doesn't
  // copy the value, because browsers report another one for the original element.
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
    // No time limit, because drawing may take long on a slow phone.
    timeout: 0,
    // Only called for images in style sheets. All other images have already been loaded.
    fetchFn: url => waitForImages(loadImageData(url)),
    fetch: {
      /** Called for an image that can't be loaded. */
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
