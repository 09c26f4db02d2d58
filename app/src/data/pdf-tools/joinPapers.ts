import { findPdfTool } from './catalogue'
import { WorkerPdfProcessor } from './PdfToolProcessor'

async function runTool(slug: string, files: readonly File[], options: object): Promise<File> {
  const tool = findPdfTool(slug)
  if (!tool) throw new Error(`There is no tool ${slug}`)
  const output = await new WorkerPdfProcessor(tool).process({ files, options: { ...options } })
  if (!output.success) throw new Error(output.error.message)
  return new File([output.result], output.filename, { type: 'application/pdf' })
}

/** Pictures of sheets as one PDF. */
export function joinSheets(sheets: readonly Blob[], name: string): Promise<File> {
  const files = sheets.map((sheet, index) => new File([sheet], `${index + 1}.jpg`, { type: sheet.type }))
  return runTool('scan-document', files, { name, searchable: false })
}

/** Puts further pages behind a paper, which may be a picture itself. */
export async function appendPages(paper: Blob, pages: File, name: string): Promise<File> {
  const first =
    paper.type === 'application/pdf'
      ? new File([paper], 'first.pdf', { type: paper.type })
      : await joinSheets([paper], 'first')
  return runTool('merge-pdf', [first, pages], { name, bookmarks: false })
}

export interface PlacedPage {
  /** The page's number in the file as it was, from 1. */
  page: number
  /** Clockwise, in degrees. */
  turn: number
}

/** "3+90,1+0", as the tool for that takes it. */
export const writePageOrder = (pages: readonly PlacedPage[]): string =>
  pages.map(({ page, turn }) => `${page}+${turn}`).join()

/** A PDF with these of its pages alone, in this order. */
export const arrangePaper = (paper: Blob, pages: readonly PlacedPage[], name: string): Promise<File> =>
  runTool('organize-pdf', [new File([paper], 'paper.pdf', { type: paper.type })], {
    name,
    order: writePageOrder(pages),
  })
