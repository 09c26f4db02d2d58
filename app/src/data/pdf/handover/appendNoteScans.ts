import { reportWarn } from '@/shared/services/logger'

/** The bytes of a PDF or a JPEG. */
export type Scan = Uint8Array<ArrayBuffer>

const a4: [number, number] = [595.28, 841.89]
const margin = 24
const isPdf = ([first, second]: Scan) => first === 0x25 && second === 0x50

/** Puts what was signed on paper behind a finished file. One that can't be read leaves the others standing. */
export async function appendNoteScans(
  file: Uint8Array<ArrayBuffer>,
  scans: readonly Scan[],
): Promise<Uint8Array<ArrayBuffer>> {
  if (!scans.length) return file
  const { PDFDocument } = await import('@cantoo/pdf-lib')
  const whole = await PDFDocument.load(file, { updateMetadata: false })
  for (const scan of scans) {
    try {
      if (isPdf(scan)) {
        const source = await PDFDocument.load(scan)
        for (const page of await whole.copyPages(source, source.getPageIndices())) whole.addPage(page)
        continue
      }
      const picture = await whole.embedJpg(scan)
      const [width, height] = picture.width > picture.height ? [a4[1], a4[0]] : a4
      const { width: w, height: h } = picture.scaleToFit(width - 2 * margin, height - 2 * margin)
      whole
        .addPage([width, height])
        .drawImage(picture, { x: (width - w) / 2, y: (height - h) / 2, width: w, height: h })
    } catch (error) {
      reportWarn({ message: 'A scan is missing behind its note', error, source: 'appendNoteScans' })
    }
  }
  return (await whole.save()) as Uint8Array<ArrayBuffer>
}
