// Comes with the screen: on a bad line the first tap would wait for it.
import { domToPng } from 'modern-screenshot'
import { loadImageData, showImage, waitForImages } from './shareImages'

interface Look {
  scale?: number
  backgroundColor?: string
}

/** How much larger than set the system makes all letters. */
function letterScale(): number {
  const letter = document.createElement('i')
  letter.style.fontSize = '100px'
  document.body.append(letter)
  const scale = parseFloat(getComputedStyle(letter).fontSize) / 100
  letter.remove()
  return scale
}

/**
 * The element in letters as large as they are set: what leaves the house looks the same from every phone. Where the
 * system enlarges them, a copy beside the element is laid out for it, out of sight.
 */
function inSetLetters(element: HTMLElement): HTMLElement {
  const scale = letterScale()
  if (scale === 1) return element
  const copy = element.cloneNode(true) as HTMLElement
  delete copy.dataset.drawing
  Object.assign(copy.style, { position: 'absolute', left: '-9999px', width: `${element.offsetWidth}px` })
  element.after(copy)
  const parts = [copy, ...copy.querySelectorAll<HTMLElement>('*')].map(part => {
    const { fontSize, lineHeight } = getComputedStyle(part)
    return { part, size: parseFloat(fontSize), line: parseFloat(lineHeight) }
  })
  for (const { part, size, line } of parts) {
    const set = Number((size / scale).toFixed(3))
    // Enlarged again. A trace is added, or a box as wide as its text may be too narrow for it.
    part.style.fontSize = `${(set * 1.000001) / scale}px`
    if (line) part.style.lineHeight = `${line / size}`
  }
  return copy
}

/**
 * Draws an element as it is laid out, whatever it is shrunk to on the screen, and answers a PNG picture. Its pictures
 * have `v-picture`. Fails if one of them is missing: a poster without its photo or code must not leave the phone.
 */
export async function renderPng(
  element: HTMLElement,
  { scale = 1, backgroundColor = '#fff' }: Look = {},
): Promise<string> {
  await waitForImages(Promise.all([...element.querySelectorAll('img')].map(showImage)))
  let isWhole = true
  const paper = inSetLetters(element)
  const png = await domToPng(paper, {
    width: paper.offsetWidth,
    height: paper.offsetHeight,
    scale,
    backgroundColor,
    style: { transform: 'none', position: 'static' },
    // Browsers report this box under another name, and a long text would lose its "…".
    onCloneEachNode(copy) {
      if (!(copy instanceof HTMLElement)) return
      if (Number(copy.style.webkitLineClamp)) copy.style.display = '-webkit-box'
      // The letters have their size already.
      copy.style.setProperty('-webkit-text-size-adjust', '100%')
    },
    // Everything is there but what a style names: a slow phone may take its time.
    timeout: 0,
    fetchFn: address => waitForImages(loadImageData(address)),
    fetch: {
      placeholderImage() {
        isWhole = false
        return ''
      },
    },
  }).finally(() => paper !== element && paper.remove())
  if (!isWhole) throw new Error('a picture could not be drawn')
  return png
}

/** Draws what is marked with `data-drawing` in an area, in its order. */
export const renderAllPngs = (area: HTMLElement, look?: Look): Promise<string[]> =>
  Promise.all([...area.querySelectorAll<HTMLElement>('[data-drawing]')].map(it => renderPng(it, look)))
