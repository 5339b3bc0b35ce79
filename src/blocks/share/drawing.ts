// Comes with the screen: on a bad line the first tap would wait for it.
import { domToPng } from 'modern-screenshot'
import { bytesOf, shown, whileArriving } from './pictures'

interface Look {
  scale?: number
  backgroundColor?: string
}

/**
 * Draws an element as it is laid out, whatever it is shrunk to on the screen, and answers a PNG picture. Its pictures
 * have `v-picture`. Fails if one of them is missing: a poster without its photo or code must not leave the phone.
 */
export async function drawn(
  element: HTMLElement,
  { scale = 1, backgroundColor = '#fff' }: Look = {},
): Promise<string> {
  await whileArriving(Promise.all([...element.querySelectorAll('img')].map(shown)))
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
    // Everything is there but what a style names: a slow phone may take its time.
    timeout: 0,
    fetchFn: address => whileArriving(bytesOf(address)),
    fetch: {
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
export const allDrawn = (area: HTMLElement, look?: Look): Promise<string[]> =>
  Promise.all([...area.querySelectorAll<HTMLElement>('[data-drawing]')].map(it => drawn(it, look)))
