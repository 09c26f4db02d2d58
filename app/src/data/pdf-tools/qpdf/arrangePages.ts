import { PDFName } from '@cantoo/pdf-lib'
import type { ReportProgress } from '../pdfTool'
import { PdfToolFailure, type ProcessorOutput, pdfOutput } from '../toolOutput'
import { inputPath, openQpdf, type Qpdf } from './openQpdf'
import {
  moveOutline,
  type OutlineEntry,
  openPdf,
  type Structure,
  savePdf,
  settleNamedLinks,
  structureOf,
  type Target,
  writeOutline,
} from './structure'

export interface Source {
  /** Of the file, in the order in which they were given. */
  index: number
  /** In this order; counted from 1. */
  pages: readonly number[]
  pageCount: number
  /** Null where it could not be read. */
  structure: Structure | null
  /** Over the file's own outline. */
  title?: string
}

const nothing: Structure = { outline: [], names: new Map() }

/** How many pages a file has, and what it says about them. */
export async function readSource(qpdf: Qpdf, file: File, index: number) {
  const pageCount = Number(qpdf.run(['--show-npages', inputPath(index)]))
  let structure: Structure | null = null
  try {
    structure = structureOf(await openPdf(new Uint8Array(await file.arrayBuffer())))
  } catch {
    // The pages can be taken all the same; the result says that its bookmarks are missing.
  }
  return { index, pageCount, structure }
}

const isWhole = ({ pages, pageCount }: Source) =>
  pages.length === pageCount && pages.every((page, index) => page === index + 1)

/**
 * One PDF of these pages, with their outline, links and attachments. Of pages that are left out nothing stays in the
 * file, not even their titles.
 */
export async function arrangePages(
  qpdf: Qpdf,
  sources: readonly Source[],
  progress: ReportProgress = () => {},
): Promise<Uint8Array> {
  const [first] = sources
  if (!first) throw new Error('No pages were chosen')
  const isSingle = sources.length === 1
  const attachments = sources.flatMap(({ index }) => [
    ...['--copy-attachments-from', inputPath(index), `--prefix=${index + 1}-`, '--'],
  ])
  const chosen = sources.flatMap(({ index, pages }) => [inputPath(index), pages.join(',')])
  // Of a single file all stays that isn't about pages, such as its layers.
  const base = isSingle ? [inputPath(first.index), '--decrypt'] : ['--empty', ...attachments]
  qpdf.run([...base, '--pages', ...chosen, '--', '/arranged.pdf'], (percent) => progress(percent / 2))
  const arranged = qpdf.take('/arranged.pdf')
  const hasStructure = sources.some(
    ({ title, structure }) => title || structure?.outline.length || structure?.names.size,
  )
  if (!hasStructure && (!isSingle || isWhole(first))) return arranged

  const document = await openPdf(arranged)
  const outline: OutlineEntry[] = []
  let offset = 0
  for (const { pages, structure, title } of sources) {
    const { outline: own, names } = structure ?? nothing
    const start = offset
    const places = new Map(pages.map((page, index) => [page - 1, start + index]))
    const move = ({ page, view }: Target): Target | undefined => {
      const place = places.get(page)
      return place === undefined ? undefined : { page: place, view }
    }
    const kids = moveOutline(own, move)
    if (title) outline.push({ title, target: { page: start, view: ['Fit'] }, kids })
    else outline.push(...kids)
    const find = (key: string) => {
      const target = names.get(key)
      return target && move(target)
    }
    for (const index of pages.keys()) settleNamedLinks(document, start + index, find)
    offset += pages.length
  }
  writeOutline(document, outline)
  const { catalog, context } = document
  // Links no longer go by names, which may tell of pages that were left out. So may the texts for screen readers.
  catalog.delete(PDFName.of('Dests'))
  const names = context.lookup(catalog.get(PDFName.of('Names')))
  if (names && 'delete' in names) (names as typeof catalog).delete(PDFName.of('Dests'))
  if (!sources.every(isWhole))
    for (const key of ['StructTreeRoot', 'MarkInfo']) catalog.delete(PDFName.of(key))
  progress(75)
  qpdf.write('/edited.pdf', await savePdf(document))
  // It leaves out what nothing refers to any more.
  qpdf.run(['/edited.pdf', '--object-streams=generate', '/clean.pdf'], (percent) =>
    progress(75 + percent / 4),
  )
  qpdf.take('/edited.pdf')
  return qpdf.take('/clean.pdf')
}

/** For tools that take, leave out or reorder pages of one file. */
export async function rearrangeFile(
  file: File,
  choose: (pageCount: number) => readonly number[],
  name: string,
  progress: ReportProgress,
): Promise<ProcessorOutput> {
  const qpdf = await openQpdf([file])
  const source = await readSource(qpdf, file, 0)
  const pages = choose(source.pageCount)
  if (!pages.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'No page would be left')
  const bytes = await arrangePages(qpdf, [{ ...source, pages }], progress)
  const isUnread = !source.structure
  return pdfOutput(bytes, name, { pages: pages.length, ...(isUnread && { withoutOutline: [file.name] }) })
}
