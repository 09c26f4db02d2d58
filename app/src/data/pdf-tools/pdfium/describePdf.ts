/*
 * Gathers a PDF's properties, its bookmarks, and the size and text of each page. The pages are
 * read by PDFium from what `withTextsFlat` returns, one after another. Properties and outline then
 * come from a second reading of the file as it was given.
 */
import { withTextsFlat } from '../draw/withTextsFlat'
import { readProperties } from '../metadata/properties'
import type { ReportProgress } from '../pdfTool'
import { readFile } from '../qpdf/editFile'
import { type OutlineEntry, structureOf } from '../qpdf/structure'
import { openPdfium } from './openPdfium'

export interface DescribedBookmark {
  title: string
  /** The page from 1. */
  page: number | null
  children: readonly DescribedBookmark[]
}

export interface DescribedPdf {
  properties: Readonly<Record<string, string>>
  outline: readonly DescribedBookmark[]
  /** Sizes in points, as people see the page. */
  pages: readonly { number: number; width: number; height: number; text: string }[]
}

/**
 * Targets count pages from 0, so 4 becomes 5; an entry without a target keeps its title and
 * children but gets null.
 */
const describeOutline = (entries: readonly OutlineEntry[]): DescribedBookmark[] =>
  entries.map(({ title, target, kids }) => ({
    title,
    page: target ? target.page + 1 : null,
    children: describeOutline(kids),
  }))

const round = (points: number) => Math.round(points * 100) / 100

export async function describePdf(file: File, progress: ReportProgress): Promise<DescribedPdf> {
  const pdfium = await openPdfium(await withTextsFlat(file))
  const pages = Array.from({ length: pdfium.pageCount }, (_, index) =>
    pdfium.withPage(index, (page) => {
      // Told before the page is read, so ten pages end at 63, not 70.
      progress((index / pdfium.pageCount) * 70)
      const { width, height } = pdfium.sizeOf(page)
      // Lone carriage returns become line feeds too, not just pairs.
      const text = pdfium.textOf(page).replace(/\r\n?/g, '\n')
      return { number: index + 1, width: round(width), height: round(height), text }
    }),
  )
  const document = await readFile(file)
  return {
    properties: Object.fromEntries(readProperties(document)),
    outline: describeOutline(structureOf(document).outline),
    pages,
  }
}
