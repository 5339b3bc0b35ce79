import { createCipheriv } from 'node:crypto'
import { crc32, deflateSync } from 'node:zlib'

const encoded = new Map<string, string>()

/**
 * A drawing as large as a photo of that size: 100 KB at 640 by 480, 4 MB as a camera makes it. The grain of its film
 * can't be compressed.
 */
export function addPhotoGrain(drawing: string, width: number, height: number): string {
  const [, x, y, across, down] = /viewBox="(\S+) (\S+) (\S+) (\S+)"/.exec(drawing)!
  const size = `${width}x${height}`
  const grain = encoded.get(size) ?? noise(width, height)
  encoded.set(size, grain)
  return drawing
    .replace(/width="\d+" height="\d+"/, `width="${width}" height="${height}"`)
    .replace(
      /<\/svg>$/,
      `<image href="data:image/png;base64,${grain}" x="${x}" y="${y}" width="${across}" height="${down}" preserveAspectRatio="none" opacity=".06"/></svg>`,
    )
}

/** A PNG of four greys, the same every time. */
function noise(width: number, height: number): string {
  const row = 1 + Math.ceil(width / 4)
  const pixels = createCipheriv('aes-128-ctr', Buffer.alloc(16), Buffer.alloc(16)).update(
    Buffer.alloc(row * height),
  )
  for (let at = 0; at < pixels.length; at += row) pixels[at] = 0
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 2, 0, 0, 0, 0])
  header.writeUInt32BE(width)
  header.writeUInt32BE(height, 4)
  const chunk = (name: string, data: Buffer) => {
    const [length, sum] = [Buffer.alloc(4), Buffer.alloc(4)]
    const named = Buffer.concat([Buffer.from(name), data])
    length.writeUInt32BE(data.length)
    sum.writeUInt32BE(crc32(named))
    return Buffer.concat([length, named, sum])
  }
  const parts = [chunk('IHDR', header), chunk('IDAT', deflateSync(pixels)), chunk('IEND', Buffer.alloc(0))]
  return Buffer.concat([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'), ...parts]).toString('base64')
}
