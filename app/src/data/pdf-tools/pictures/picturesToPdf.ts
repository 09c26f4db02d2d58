/*
 * Builds one PDF from picture files, in the order given. `embedAll` unpacks a TIFF page by page
 * and hands other files to `embed`, which puts JPEGs and PNGs in directly and converts the rest
 * first. Both answer with a reference into the shared document, the stored size and the
 * orientation, from which `addPicture` works out page, scale and turn. The document is saved once,
 * after the last file.
 */
import {
  concatTransformationMatrix,
  drawObject,
  PDFDocument,
  type PDFRef,
  popGraphicsState,
  pushGraphicsState,
} from '@cantoo/pdf-lib'
import { convertToJpeg } from '@/shared/services/imageProcessor'
import { withoutExif } from '../images/reencodeImage'
import type { ReportProgress } from '../pdfTool'
import { savePdf } from '../qpdf/structure'
import { paperOf } from '../sheets/paperSizes'
import { PdfToolFailure } from '../toolOutput'
import { embedPlainPng } from './plainPng'
import { readOrientation, uprightBy } from './readOrientation'

interface Embedded {
  ref: PDFRef
  width: number
  height: number
  orientation: number
}

const startsWith = (bytes: Uint8Array, ...start: number[]) =>
  start.every((byte, index) => bytes[index] === byte)
const textAt = (bytes: Uint8Array, place: number) => String.fromCharCode(...bytes.subarray(place, place + 4))

/** WebP and GIF; all other kinds that browsers read have no transparency, or are PNGs. */
const mayBeTransparent = (bytes: Uint8Array) =>
  textAt(bytes, 0) === 'GIF8' ||
  (textAt(bytes, 8) === 'WEBP' &&
    (textAt(bytes, 12) === 'VP8L' || (textAt(bytes, 12) === 'VP8X' && Boolean((bytes[20] ?? 0) & 0x10))))

/**
 * The browser decodes the picture, and the empty canvas under it keeps see-through parts
 * see-through, which a JPEG could not.
 */
async function toPng(file: Blob): Promise<Uint8Array> {
  const picture = await createImageBitmap(file)
  const canvas = new OffscreenCanvas(picture.width, picture.height)
  canvas.getContext('2d')?.drawImage(picture, 0, 0)
  picture.close()
  return new Uint8Array(await (await canvas.convertToBlob({ type: 'image/png' })).arrayBuffer())
}

const isTiff = (bytes: Uint8Array) =>
  startsWith(bytes, 0x49, 0x49, 0x2a, 0) || startsWith(bytes, 0x4d, 0x4d, 0, 0x2a)

/** Scans and faxes are often TIFFs, with all their pages in one file. */
async function embedAll(document: PDFDocument, file: File): Promise<Embedded[]> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  if (!isTiff(bytes)) return [await embed(document, file)]
  const { embedPixels, readTiffPages } = await import('./readTiff')
  const pages: Embedded[] = []
  for await (const picture of readTiffPages(bytes)) {
    const { width, height, orientation } = picture
    pages.push({ ref: embedPixels(document.context, picture), width, height, orientation })
  }
  if (!pages.length) throw new Error('No picture to show')
  return pages
}

async function embed(document: PDFDocument, file: File): Promise<Embedded> {
  let bytes = new Uint8Array(await file.arrayBuffer())
  // A function, since `bytes` may be replaced by the converted picture below and must then be
  // looked at again.
  const isPng = () => startsWith(bytes, 0x89, 0x50, 0x4e, 0x47)
  if (!startsWith(bytes, 0xff, 0xd8) && !isPng()) {
    bytes = new Uint8Array(
      mayBeTransparent(bytes)
        ? await toPng(file)
        : await (await convertToJpeg(file, Number.POSITIVE_INFINITY)).arrayBuffer(),
    )
  }
  if (isPng()) {
    const plain = embedPlainPng(document.context, bytes)
    if (plain) return { ...plain, orientation: 1 }
    const { ref, width, height } = await document.embedPng(bytes)
    return { ref, width, height, orientation: 1 }
  }
  // The photo's notes would tell where it was taken, and turn it a second time in some programs.
  const { ref, width, height } = await document.embedJpg(withoutExif(bytes))
  // Read from `bytes`, which still have their notes: the embedded copy has lost them, so the page
  // must do the turning.
  return { ref, width, height, orientation: readOrientation(bytes) }
}

const usualDpi = () => 150
/** No program shows larger pages. */
const shortest = 3
/**
 * In points. At 150 dpi this limit takes over once a side has more than 30,000 pixels.
 */
const longest = 14_400

function addPicture(
  document: PDFDocument,
  picture: Embedded,
  paper: string,
  dpiOf: (width: number, height: number) => number,
): void {
  const { ref, orientation } = picture
  // From 5 on the stored picture lies on its side: 4000 x 3000 with orientation 6 is laid out as
  // 3000 x 4000.
  const [width, height] = orientation > 4 ? [picture.height, picture.width] : [picture.width, picture.height]
  // Points for each pixel: 72 / 150 = 0.48, so 3000 x 2000 pixels make a page of 1440 x 960.
  const own = Math.min(72 / dpiOf(width, height), longest / Math.max(width, height))
  const [short, long] = paperOf(paper)
  const size: [number, number] =
    paper === 'own'
      ? [Math.max(shortest, width * own), Math.max(shortest, height * own)]
      : width > height
        ? [long, short]
        : [short, long]
  // The smaller ratio keeps the whole picture on the page without distortion; the space left over
  // is split evenly by the offsets below.
  const scale = Math.min(size[0] / width, size[1] / height)
  const w = width * scale
  const h = height * scale
  const page = document.addPage(size)
  const upright = uprightBy[orientation] ?? [1, 0, 0, 1, 0, 0]
  // The matrix added last acts first: the picture is turned within its square of size 1, then
  // stretched to w x h and centered. In the other order the turn would move it off the page.
  page.pushOperators(
    pushGraphicsState(),
    concatTransformationMatrix(w, 0, 0, h, (size[0] - w) / 2, (size[1] - h) / 2),
    concatTransformationMatrix(...upright),
    drawObject(page.node.newXObject('Picture', ref)),
    popGraphicsState(),
  )
}

/** One page for each picture, and for each page of a TIFF; `paper` is a size or "own", which `dpiOf` then tells from the pixels. */
export async function picturesToPdf(
  files: readonly File[],
  paper: string,
  progress: ReportProgress,
  dpiOf: (width: number, height: number) => number = usualDpi,
): Promise<{ bytes: Uint8Array; pages: number }> {
  const document = await PDFDocument.create()
  for (const [index, file] of files.entries()) {
    // One unreadable picture ends the whole run, and the failure names its file.
    const pictures = await embedAll(document, file).catch((error: Error) => {
      throw new PdfToolFailure('PICTURE_UNREADABLE', error.message, { file: file.name })
    })
    for (const picture of pictures) addPicture(document, picture, paper, dpiOf)
    progress(((index + 1) / files.length) * 90)
  }
  return { bytes: await savePdf(document), pages: document.getPageCount() }
}
