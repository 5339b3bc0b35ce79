const patience = 10_000

/** Settles once a picture has come or failed, or takes too long. One that had failed before is asked for again. */
const settled = (picture: HTMLImageElement) =>
  new Promise<void>(done => {
    if (picture.complete && picture.naturalWidth) return done()
    picture.addEventListener('load', () => done(), { once: true })
    picture.addEventListener('error', () => done(), { once: true })
    setTimeout(done, patience)
    if (picture.complete) picture.setAttribute('src', picture.src)
  })

/**
 * Draws an element as it is laid out, whatever it is shrunk to on the screen, and answers a PNG picture. Fails if one
 * of its pictures is missing: a poster without its photo or code must not leave the phone.
 */
export async function drawn(
  element: HTMLElement,
  { scale = 1, backgroundColor = '#fff' } = {},
): Promise<string> {
  const pictures = [...element.querySelectorAll('img')]
  await Promise.all(pictures.map(settled))
  const missing = pictures.find(({ naturalWidth }) => !naturalWidth)
  if (missing) throw new Error(`missing: ${missing.src}`)
  const { domToPng } = await import('modern-screenshot')
  let isWhole = true
  const png = await domToPng(element, {
    width: element.offsetWidth,
    height: element.offsetHeight,
    scale,
    backgroundColor,
    style: { transform: 'none', position: 'static' },
    // Browsers report this box under another name, and a long text would lose its "…".
    onCloneEachNode(copy) {
      if (copy instanceof HTMLElement && Number(copy.style.webkitLineClamp))
        copy.style.display = '-webkit-box'
    },
    timeout: 5000,
    // What the screen shows may lie in the cache without the right to be drawn.
    fetch: {
      requestInit: { cache: 'reload' },
      placeholderImage() {
        isWhole = false
        return ''
      },
    },
  })
  if (!isWhole) throw new Error('a picture could not be drawn')
  return png
}

/** Draws what is marked with `data-drawing` in an area, in its order. */
export const allDrawn = (area: HTMLElement): Promise<string[]> =>
  Promise.all([...area.querySelectorAll<HTMLElement>('[data-drawing]')].map(element => drawn(element)))
