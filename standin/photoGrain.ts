import { createCipheriv } from 'node:crypto'
import { crc32, deflateSync } from 'node:zlib'

/** PNG images of noise as base64 text, by their size in pixels, for example "640x480". */
const noiseImages = new Map<string, string>()

/**
 * Gives a drawing the file size of a real photo: 100 KB for 640 × 480 pixels, 4 MB for the photo of a camera. The
 * function adds an image of noise to the drawing, because noise can't be compressed.
 */
export function addPhotoGrain(drawing: string, width: number, height: number): string {
  const [, x, y, viewWidth, viewHeight] = /viewBox="(\S+) (\S+) (\S+) (\S+)"/.exec(drawing)!
  const sizeKey = `${width}x${height}`
  const noise = noiseImages.get(sizeKey) ?? createNoiseImage(width, height)
  noiseImages.set(sizeKey, noise)
  return drawing
    .replace(/width="\d+" height="\d+"/, `width="${width}" height="${height}"`)
    .replace(
      /<\/svg>$/,
      `<image href="data:image/png;base64,${noise}" x="${x}" y="${y}" width="${viewWidth}" height="${viewHeight}" preserveAspectRatio="none" opacity=".06"/></svg>`,
    )
}

/** Creates a PNG image with noise in four shades of gray, as base64 text. The noise is the same every time. */
function createNoiseImage(width: number, height: number): string {
  const bytesPerRow = 1 + Math.ceil(width / 4)
  // An encryption with a constant key produces bytes that look random.
  const cipher = createCipheriv('aes-128-ctr', Buffer.alloc(16), Buffer.alloc(16))
  const pixels = cipher.update(Buffer.alloc(bytesPerRow * height))
  // Each row of a PNG image begins with the number of its filter. 0 means no filter.
  for (let index = 0; index < pixels.length; index += bytesPerRow) pixels[index] = 0

  // After width and height: two bits for each pixel, and the default values of all other settings.
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 2, 0, 0, 0, 0])
  header.writeUInt32BE(width)
  header.writeUInt32BE(height, 4)
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    createPngChunk('IHDR', header),
    createPngChunk('IDAT', deflateSync(pixels)),
    createPngChunk('IEND', Buffer.alloc(0)),
  ]).toString('base64')
}

/** Creates a chunk of a PNG image: the length of the data, the name, the data, and a checksum. */
function createPngChunk(name: string, data: Buffer): Buffer {
  const length = Buffer.alloc(4)
  length.writeUInt32BE(data.length)
  const nameAndData = Buffer.concat([Buffer.from(name), data])
  const checksum = Buffer.alloc(4)
  checksum.writeUInt32BE(crc32(nameAndData))
  return Buffer.concat([length, nameAndData, checksum])
}
