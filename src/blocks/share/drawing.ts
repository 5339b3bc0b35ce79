/** Settles once a picture has come or failed. */
const settled = (picture: HTMLImageElement) =>
  new Promise<void>(done => {
    if (picture.complete) return done()
    picture.addEventListener('load', () => done(), { once: true })
    picture.addEventListener('error', () => done(), { once: true })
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
  return domToPng(element, {
    width: element.offsetWidth,
    height: element.offsetHeight,
    scale,
    backgroundColor,
    style: { transform: 'none', position: 'static' },
    timeout: 5000,
    // What the screen shows may lie in the cache without the right to be drawn.
    fetch: { requestInit: { cache: 'reload' } },
  })
}

/** Draws what is marked with `data-drawing` in an area, in its order. */
export const allDrawn = (area: HTMLElement): Promise<string[]> =>
  Promise.all([...area.querySelectorAll<HTMLElement>('[data-drawing]')].map(element => drawn(element)))
