/**
 * Makes a part of an image unreadable. Each block gets the color of one of its pixels. The pixel is chosen at random, so
 * that the original can't be calculated from the colors. With `blockSize` 0, the whole part becomes black.
 */
export function smear(
  { data, width, height }: Pick<ImageData, 'data' | 'width' | 'height'>,
  blockSize: number,
): void {
  /** Returns the index at which the color of a pixel starts in `data`. */
  const getOffset = (x: number, y: number) => (y * width + x) * 4
  /** Returns a random coordinate inside a block. Blocks at the edge of the image may be smaller than the others. */
  const pickInBlock = (start: number, end: number) =>
    start + Math.floor(Math.random() * Math.min(blockSize, end - start))
  const step = blockSize || 1
  for (let top = 0; top < height; top += step) {
    for (let left = 0; left < width; left += step) {
      const source = getOffset(pickInBlock(left, width), pickInBlock(top, height))
      const color = blockSize ? data.slice(source, source + 4) : [0, 0, 0, data[source + 3]!]
      for (let y = top; y < Math.min(top + step, height); y++) {
        for (let x = left; x < Math.min(left + step, width); x++) data.set(color, getOffset(x, y))
      }
    }
  }
}
