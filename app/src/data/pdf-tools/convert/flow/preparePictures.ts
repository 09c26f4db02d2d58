import { toBase64 } from '../../../encryption/ciphertext'
import { readTiff } from '../../pictures/readTiff'
import { type Block, isTable, type PictureRun } from '../content'

/** Finer than this, nobody sees it on paper. */
const dotsPerInch = 220
const mostPixels = 50_000_000

export interface PreparedPicture {
  dataUrl: string
  width: number
  height: number
}

interface PictureFacts {
  type: 'image/jpeg' | 'image/png' | 'image/gif' | 'image/bmp' | 'image/webp' | 'image/tiff'
  /** The width in pixels; 0 where only the browser knows. */
  width: number
  height: number
}

/** The generator gives up on the whole document where a picture breaks off. */
function hasPngEnd(view: DataView): boolean {
  let place = 8
  while (place + 12 <= view.byteLength) {
    if (view.getUint32(place + 4) === 0x49454e44) return true
    place += 12 + view.getUint32(place)
  }
  return false
}

/** The kind and size of a picture by its first bytes. Null for all that no browser draws, as WMF and EMF. */
export function readPictureFacts(bytes: Uint8Array): PictureFacts | null {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const start = String.fromCharCode(...bytes.subarray(0, 12))
  if (start.startsWith('\x89PNG') && hasPngEnd(view))
    return { type: 'image/png', width: view.getUint32(16), height: view.getUint32(20) }
  if (start.startsWith('\xff\xd8')) {
    for (let place = 2; place + 9 < bytes.length; ) {
      const marker = bytes[place + 1] ?? 0
      if (bytes[place] !== 0xff) return null
      const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker)
      if (isFrame)
        return { type: 'image/jpeg', width: view.getUint16(place + 7), height: view.getUint16(place + 5) }
      place += marker === 0xff ? 1 : 2 + view.getUint16(place + 2)
    }
    return null
  }
  if (start.startsWith('GIF8'))
    return { type: 'image/gif', width: view.getUint16(6, true), height: view.getUint16(8, true) }
  if (start.startsWith('BM')) return { type: 'image/bmp', width: 0, height: 0 }
  if (start.startsWith('II*\0') || start.startsWith('MM\0*'))
    return { type: 'image/tiff', width: 0, height: 0 }
  if (start.startsWith('RIFF') && start.endsWith('WEBP')) return { type: 'image/webp', width: 0, height: 0 }
  return null
}

async function openPicture(bytes: Uint8Array, type: PictureFacts['type']): Promise<ImageBitmap> {
  if (type !== 'image/tiff') return createImageBitmap(new Blob([bytes as Uint8Array<ArrayBuffer>], { type }))
  const { width, height, pixels } = await readTiff(bytes)
  return createImageBitmap(new ImageData(new Uint8ClampedArray(pixels), width, height))
}

/** Drawn anew by the browser, `scale` times as large: JPEG, unless parts of it are transparent. */
async function redraw(bytes: Uint8Array, { type }: PictureFacts, pixelWidth: number) {
  const whole = await openPicture(bytes, type)
  try {
    const scale = Math.min(1, pixelWidth / whole.width)
    const width = Math.max(1, Math.round(whole.width * scale))
    const height = Math.max(1, Math.round(whole.height * scale))
    const canvas = new OffscreenCanvas(width, height)
    const context = canvas.getContext('2d')
    if (!context) throw new Error('No canvas')
    context.imageSmoothingQuality = 'high'
    context.drawImage(whole, 0, 0, width, height)
    const isPhoto = type === 'image/jpeg' || type === 'image/bmp'
    const file = await canvas.convertToBlob({ type: isPhoto ? 'image/jpeg' : 'image/png', quality: 0.88 })
    // A closed picture has no size any more.
    const size = { width: whole.width, height: whole.height }
    return { bytes: new Uint8Array(await file.arrayBuffer()), type: file.type, size }
  } finally {
    whole.close()
  }
}

/** A picture as the generator takes it; null where it can't be shown. `widest` in points. */
export async function preparePicture(run: PictureRun, widest: number): Promise<PreparedPicture | null> {
  const facts = readPictureFacts(run.picture)
  if (!facts) return null
  const pointsWide = Math.min(run.width ?? facts.width * 0.75, widest)
  const pixelWidth = Math.ceil(((pointsWide || widest) / 72) * dotsPerInch)
  const isReady = facts.type === 'image/jpeg' || facts.type === 'image/png'
  let { width: ownWidth, height: ownHeight } = facts
  let bytes: Uint8Array = run.picture
  let type: string = facts.type
  // A little too fine is no reason to lose the original's sharpness.
  if (!isReady || ownWidth > pixelWidth * 1.5) {
    try {
      const drawn = await redraw(run.picture, facts, pixelWidth)
      if (!isReady || drawn.bytes.length < bytes.length) [bytes, type] = [drawn.bytes, drawn.type]
      if (!ownWidth) [ownWidth, ownHeight] = [drawn.size.width, drawn.size.height]
    } catch {
      // A picture that is too large for the browser is too large for the generator, which unpacks it as well.
      if (!isReady || (facts.type === 'image/png' && ownWidth * ownHeight > mostPixels)) return null
    }
  }
  if (!ownWidth || !ownHeight) return null
  const width = run.width || ownWidth * 0.75
  const height = run.height || (width * ownHeight) / ownWidth
  return { dataUrl: `data:${type};base64,${toBase64(bytes)}`, width, height }
}

/** All pictures, at any depth. */
export function picturesOf(blocks: readonly Block[]): PictureRun[] {
  return blocks.flatMap((block) =>
    isTable(block)
      ? block.rows.flatMap((row) => row.flatMap((cell) => picturesOf(cell.blocks)))
      : block.runs.flatMap((run) => {
          if ('picture' in run) return [run]
          if ('box' in run) return picturesOf(run.box)
          return []
        }),
  )
}
