/*
 * Makes one picture smaller by drawing it anew and packing it at a lower quality. compressImage
 * reads the type from the file's first bytes, opens the picture, scales it on a canvas and lets
 * packCanvas write it. The result is compared with the original, and the original is answered if
 * the type is the same and nothing was saved. Failures come back as a result with `success: false`
 * and aren't thrown.
 */
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { type PdfToolErrorCode, PdfToolFailure } from '../toolOutput'
import type { CancelReference } from '../worker/pdfToolsWorkerClient'
import { packCanvas } from './packCanvas'

export interface CompressImageOptions {
  /** "low" keeps the most quality. */
  level: string
  /** "keep", or a type such as "image/webp". */
  format: string
  /** The longest side in pixels; 0 for any length. */
  longestSide: number
}

/**
 * The ratio and the file count are filled in by the batch; a single picture has only the two
 * sizes.
 */
export type CompressedImage =
  | {
      success: true
      blob: Blob
      filename: string
      metadata: {
        originalSize: number
        compressedSize: number
        compressionRatio?: string
        fileCount?: number
      }
    }
  | { success: false; error: string; code?: PdfToolErrorCode; file?: File }

const qualities: Readonly<Record<string, number>> = { low: 0.85, medium: 0.7, high: 0.5, maximum: 0.3 }
const endings: Readonly<Record<string, string>> = {
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'image/webp': 'webp',
}

/**
 * The content decides, not the file's name. WebP has its mark at byte 8, behind “RIFF” and a
 * length of four bytes. What is neither PNG nor WebP counts as JPEG.
 */
async function typeOf(file: File): Promise<string> {
  const bytes = new Uint8Array(await file.slice(0, 12).arrayBuffer())
  const textAt = (place: number) => String.fromCharCode(...bytes.subarray(place, place + 4))
  if (textAt(0) === '\u0089PNG') return 'image/png'
  return textAt(8) === 'WEBP' ? 'image/webp' : 'image/jpeg'
}

/** Browsers can't open what phones write: that goes through a JPEG. */
const open = (file: File) =>
  createImageBitmap(file).catch(async () =>
    createImageBitmap(await convertToJpeg(file, Number.POSITIVE_INFINITY)),
  )

/** One picture as a smaller file. Where nothing is gained, it stays what it was. */
export async function compressImage(
  file: File,
  { level, format, longestSide }: CompressImageOptions,
  progress: (percent: number, message?: string) => void,
  cancel: CancelReference,
): Promise<CompressedImage> {
  try {
    progress(0, file.name)
    const before = await typeOf(file)
    const type = format === 'keep' ? before : format
    const picture = await open(file)
    progress(40, file.name)
    if (cancel.current) return { success: false, error: 'Cancelled.' }
    // A picture of 4000 by 3000 with a longest side of 1000 gets 0.25 and becomes 1000 by 750. The
    // cap of 1 keeps small pictures from being blown up.
    const scale = longestSide ? Math.min(1, longestSide / Math.max(picture.width, picture.height)) : 1
    const width = Math.max(1, Math.round(picture.width * scale))
    const height = Math.max(1, Math.round(picture.height * scale))
    const canvas = new OffscreenCanvas(width, height)
    const context = canvas.getContext('2d')
    if (!context) throw new Error('This browser offers no drawing surface')
    context.imageSmoothingQuality = 'high'
    // JPEG knows no transparency: without the white ground, clear parts would turn black.
    if (type === 'image/jpeg') {
      context.fillStyle = 'white'
      context.fillRect(0, 0, width, height)
    }
    context.drawImage(picture, 0, 0, width, height)
    picture.close()
    const quality = qualities[level] ?? 0.7
    const smaller = await packCanvas(canvas, type, quality)
    progress(100, file.name)
    // After a change of type the new file counts even if it is larger, since the type was asked
    // for.
    const isKept = type === before && smaller.size >= file.size
    const blob = isKept ? file : smaller
    // “photo.old.png” gives “photo.old”. The lookbehind wants a character before the dot, so a
    // name such as “.png” isn't emptied.
    const stem = file.name.replace(/(?<=.)\.[a-z0-9]{1,5}$/i, '')
    return {
      success: true,
      blob,
      filename: isKept ? file.name : `${stem}.${endings[type]}`,
      metadata: { originalSize: file.size, compressedSize: blob.size },
    }
  } catch (error) {
    // The code is passed on so that callers can tell a type the browser can't write from a damaged
    // picture.
    if (error instanceof PdfToolFailure)
      return { success: false, error: error.message, code: error.reason.code }
    return { success: false, error: error instanceof Error ? error.message : 'It can’t be read.' }
  }
}
