import { createCipheriv } from 'node:crypto'
import { crc32, deflateSync } from 'node:zlib'

/** Noise as base64 text, by its size in pixels. */
const noiseImages = new Map<string, string>()

/**
 * Gives a drawing the file size of a real photo: 100 KB for 640 × 480 pixels, 4 MB for the photo of a camera. For this,
 * it adds an image of noise, because noise can't be compressed.
 */
export function addPhotoGrain(drawing: string, width: number, height: number): string {
  const [, x, y, viewWidth, viewHeight] = /viewBox="(\S+) (\S+) (\S+) (\S+)"/.exec(drawing)!
  const size = `${width}x${height}`
  const noise = noiseImages.get(size) ?? createNoiseImage(width, height)
  noiseImages.set(size, noise)
  return drawing
    .replace(/width="\d+" height="\d+"/, `width="${width}" height="${height}"`)
    .replace(
      /<\/svg>$/,
      `<image href="data:image/png;base64,${noise}" x="${x}" y="${y}" width="${viewWidth}" height="${viewHeight}" preserveAspectRatio="none" opacity=".06"/></svg>`,
    )
}

/** Creates a PNG image with noise in four shades of grey, as base64 text. The noise is the same every time. */
function createNoiseImage(width: number, height: number): string {
  const bytesPerRow = 1 + Math.ceil(width / 4)
  const pixels = createCipheriv('aes-128-ctr', Buffer.alloc(16), Buffer.alloc(16)).update(
    Buffer.alloc(bytesPerRow * height),
  )
  // Each row of a PNG image begins with the number of its filter. 0 means no filter.
  for (let index = 0; index < pixels.length; index += bytesPerRow) pixels[index] = 0
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 2, 0, 0, 0, 0])
  header.writeUInt32BE(width)
  header.writeUInt32BE(height, 4)
  const createChunk = (name: string, data: Buffer) => {
    const [length, checksum] = [Buffer.alloc(4), Buffer.alloc(4)]
    const nameAndData = Buffer.concat([Buffer.from(name), data])
    length.writeUInt32BE(data.length)
    checksum.writeUInt32BE(crc32(nameAndData))
    return Buffer.concat([length, nameAndData, checksum])
  }
  const chunks = [
    createChunk('IHDR', header),
    createChunk('IDAT', deflateSync(pixels)),
    createChunk('IEND', Buffer.alloc(0)),
  ]
  return Buffer.concat([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'), ...chunks]).toString('base64')
}
