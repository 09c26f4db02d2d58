function crcOf(bytes: Uint8Array): number {
  let crc = -1
  for (const byte of bytes) {
    crc ^= byte
    for (let bit = 0; bit < 8; bit++) crc = crc & 1 ? (crc >>> 1) ^ 0xedb88320 : crc >>> 1
  }
  return (crc ^ -1) >>> 0
}

/** A part of a PNG: its length, its name, what it holds, and a checksum. */
function chunk(name: string, data: Uint8Array): Uint8Array {
  const bytes = new Uint8Array(data.length + 12)
  const view = new DataView(bytes.buffer)
  view.setUint32(0, data.length)
  bytes.set(new TextEncoder().encode(name), 4)
  bytes.set(data, 8)
  view.setUint32(data.length + 8, crcOf(bytes.subarray(4, data.length + 8)))
  return bytes
}

/** Black on white, each row of pixels in whole bytes after one that says that they are stored as they are. */
function bitRows({ data, width, height }: Pick<ImageData, 'data' | 'width' | 'height'>): Uint8Array {
  const length = Math.ceil(width / 8) + 1
  const rows = new Uint8Array(length * height)
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const isPaper = (data[(y * width + x) * 4 + 3] ?? 0) < 128
      const place = y * length + 1 + (x >> 3)
      if (isPaper) rows[place] = (rows[place] ?? 0) | (0x80 >> (x & 7))
    }
  }
  return rows
}

/**
 * Strokes on a clear ground as a PNG with one bit a pixel, as a data address: 3 kB, where the browser's own has 50.
 * Signatures stand in records, which are all read at each start.
 */
export async function inkPicture(pixels: Pick<ImageData, 'data' | 'width' | 'height'>): Promise<string> {
  const rows = bitRows(pixels)
  const { zlibSync } = await import('fflate')
  const head = new Uint8Array(13)
  const view = new DataView(head.buffer)
  view.setUint32(0, pixels.width)
  view.setUint32(4, pixels.height)
  head[8] = 1 // bit a pixel; the other fields say grey, and nothing special
  const parts = [
    Uint8Array.of(0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a),
    chunk('IHDR', head),
    chunk('IDAT', zlibSync(rows, { level: 9 })),
    chunk('IEND', new Uint8Array()),
  ]
  return `data:image/png;base64,${btoa(parts.map((part) => String.fromCharCode(...part)).join(''))}`
}
