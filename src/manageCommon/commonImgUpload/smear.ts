/**
 * Makes a piece of a picture unreadable: each block takes the colour of one of its pixels, picked at random so that
 * nothing can be worked out from it. Without a block the piece turns black.
 */
export function smear(
  { data, width, height }: Pick<ImageData, 'data' | 'width' | 'height'>,
  block: number,
): void {
  const at = (x: number, y: number) => (y * width + x) * 4
  const within = (from: number, end: number) => from + Math.floor(Math.random() * Math.min(block, end - from))
  const size = block || 1
  for (let top = 0; top < height; top += size) {
    for (let left = 0; left < width; left += size) {
      const source = at(within(left, width), within(top, height))
      const colour = block ? data.slice(source, source + 4) : [0, 0, 0, data[source + 3]!]
      for (let y = top; y < Math.min(top + size, height); y++) {
        for (let x = left; x < Math.min(left + size, width); x++) data.set(colour, at(x, y))
      }
    }
  }
}
