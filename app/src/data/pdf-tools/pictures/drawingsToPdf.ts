/*
 * Turns SVG files into one PDF with a page for each drawing. Each file is read as text, freed of
 * linked pictures, measured by `sizeOfSvg` and made into a document of that size; several
 * documents are joined at the end. A file that can't be used stops the whole run with a failure
 * that names it.
 */
import { makeDocument } from '@/data/pdf/makeDocument'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import type { ReportProgress } from '../pdfTool'
import { joinFiles } from '../qpdf/joinFiles'
import { PdfToolFailure } from '../toolOutput'

const pointsOf: Readonly<Record<string, number>> = {
  pt: 1,
  px: 0.75,
  mm: 72 / 25.4,
  cm: 72 / 2.54,
  in: 72,
  pc: 12,
}
const longestPage = 14_400

/** The size of a drawing in points; one that doesn't tell is as large as browsers show it. */
export function sizeOfSvg(svg: string): { width: number; height: number } {
  const tag = /<svg\b[^>]*>/.exec(svg)?.[0] ?? ''
  const lengthOf = (name: string) => {
    // A length that is missing or in per cent doesn't match and becomes NaN, which counts as "not
    // told" below. A number without a unit has an empty one and is read as pixels.
    const [, value, unit = 'px'] =
      new RegExp(`\\s${name}\\s*=\\s*["']\\s*([\\d.]+)(\\w*)\\s*["']`).exec(tag) ?? []
    return Number(value) * (pointsOf[unit || 'px'] ?? 0.75)
  }
  const [, , seenWidth = 0, seenHeight = 0] = (/\sviewBox\s*=\s*["']([^"']+)/.exec(tag)?.[1] ?? '')
    .trim()
    .split(/[\s,]+/)
    .map(Number)
  const ratio = seenWidth > 0 && seenHeight > 0 ? seenHeight / seenWidth : 0
  const ownWidth = lengthOf('width')
  const ownHeight = lengthOf('height')
  // A missing side follows from the other one and the ratio of the view box. The last resort is
  // 300 by 150 pixels, which is 225 by 112.5 points.
  const width = ownWidth || (ownHeight && ratio ? ownHeight / ratio : seenWidth * 0.75) || 225
  const height = ownHeight || (ratio ? width * ratio : 112.5)
  // Both sides shrink by the same factor, which keeps the shape: 28,800 by 7,200 becomes 14,400 by
  // 3,600.
  const scale = Math.min(1, longestPage / Math.max(width, height))
  return { width: width * scale, height: height * scale }
}

/** Pictures that lie elsewhere, which nobody would fetch. */
const linkedPictures = /<image\b(?=[^>]*\bhref\s*=\s*["'](?!data:))[^>]*?(?:\/>|>[\s\S]*?<\/image>)/gi

export async function drawingsToPdf(files: readonly File[], progress: ReportProgress): Promise<Uint8Array> {
  const pages: File[] = []
  for (const file of files) {
    const svg = (await readTextFile(file)).replace(linkedPictures, '')
    const fail = (message: string) => new PdfToolFailure('PICTURE_UNREADABLE', message, { file: file.name })
    if (!/<svg\b/.test(svg)) throw fail('This is no SVG')
    const page = await makeDocument('drawing', 'en', { svg, ...sizeOfSvg(svg) }).catch((error: Error) => {
      throw fail(error.message)
    })
    pages.push(new File([page], file.name))
    // The last 20 per cent are left for joining.
    progress((pages.length / files.length) * 80)
  }
  const [first, ...others] = pages
  if (first && !others.length) return new Uint8Array(await first.arrayBuffer())
  return (await joinFiles(pages, { pages: [], hasTitles: false }, () => {})).bytes
}
