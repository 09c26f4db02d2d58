import { type PDFDocument, PDFName, PDFRef } from '@cantoo/pdf-lib'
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

const nothing: Structure = { outline: [], names: new Map(), hasAttachments: false }

/** How many pages a file has, and what it says about them. */
export async function readSource(qpdf: Qpdf, index: number) {
  const pageCount = Number(qpdf.run(['--show-npages', inputPath(index)]))
  let structure: Structure | null = null
  try {
    structure = structureOf(await openPdf(qpdf.read(inputPath(index))))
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
  // The engine reads a file once more for them.
  const attachments = sources.flatMap(({ index, structure }) =>
    structure?.hasAttachments === false
      ? []
      : ['--copy-attachments-from', inputPath(index), `--prefix=${index + 1}-`, '--'],
  )
  const chosen = sources.flatMap(({ index, pages }) => [inputPath(index), pages.join(',')])
  // Of a single file all stays that isn't about pages, such as its layers.
  const base = isSingle ? [inputPath(first.index), '--decrypt'] : ['--empty', ...attachments]
  const isAllWhole = sources.every(isWhole)
  // It would read every page for fonts and pictures that only others need: most of the time, and for nothing here.
  const resources = isAllWhole ? ['--remove-unreferenced-resources=no'] : []
  const places = ['--pages', ...chosen, '--', ...resources, '--object-streams=generate', '/arranged.pdf']
  qpdf.run([...base, ...places], (percent) => progress(percent / 2))
  const arranged = qpdf.take('/arranged.pdf')
  const hasStructure = sources.some(
    ({ title, structure }) => title || structure?.outline.length || structure?.names.size,
  )
  if (!hasStructure && (!isSingle || isAllWhole)) return arranged
  if (isAllWhole && !isSingle) {
    // Nothing was left out, so nothing can be found in what stands before the addition.
    const document = await openPdf(arranged)
    const snapshot = document.takeSnapshot()
    snapshot.markRefsForSave(restoreStructure(document, sources))
    progress(75)
    const addition = await document.saveIncremental(snapshot, { useObjectStreams: true })
    const whole = new Uint8Array(arranged.length + addition.length)
    whole.set(arranged)
    whole.set(addition, arranged.length)
    return whole
  }
  const document = await openPdf(arranged)
  restoreStructure(document, sources)
  progress(75)
  qpdf.write('/edited.pdf', await savePdf(document))
  // It leaves out what nothing refers to any more.
  qpdf.run(['/edited.pdf', '--object-streams=generate', '/clean.pdf'], (percent) =>
    progress(75 + percent / 4),
  )
  qpdf.take('/edited.pdf')
  return qpdf.take('/clean.pdf')
}

/** The file in parts of so many pages each, read only once. */
export async function splitEvery(
  qpdf: Qpdf,
  source: Omit<Source, 'pages'>,
  size: number,
  progress: ReportProgress,
): Promise<{ pages: readonly number[]; bytes: Uint8Array }[]> {
  const { index, pageCount, structure } = source
  const split = ['--object-streams=generate', `--split-pages=${size}`, '/part-%d.pdf']
  qpdf.run([inputPath(index), '--decrypt', ...split])
  progress(50)
  const parts: { pages: readonly number[]; bytes: Uint8Array }[] = []
  for (const path of qpdf.results()) {
    const start = parts.length * size + 1
    const pages = Array.from({ length: Math.min(size, pageCount - start + 1) }, (_, place) => start + place)
    let bytes = qpdf.take(path)
    if (structure?.outline.length || structure?.names.size) {
      const document = await openPdf(bytes)
      restoreStructure(document, [{ ...source, pages }])
      bytes = await document.save({ updateFieldAppearances: false, addDefaultPage: false })
    }
    parts.push({ pages, bytes })
    progress(50 + (start / pageCount) * 50)
  }
  return parts
}

/**
 * Puts back the bookmarks and named links of pages that now stand in `document` alone, in this order. Answers what it
 * has changed.
 */
function restoreStructure(document: PDFDocument, sources: readonly Source[]): PDFRef[] {
  const outline: OutlineEntry[] = []
  const changed: PDFRef[] = []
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
    for (const index of pages.keys()) changed.push(...settleNamedLinks(document, start + index, find))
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
  const holders = [context.trailerInfo.Root, catalog.get(PDFName.of('Names'))]
  return [...changed, ...holders.filter((holder) => holder instanceof PDFRef)]
}

/** For tools that take, leave out or reorder pages of one file. */
export async function rearrangeFile(
  file: File,
  choose: (pageCount: number) => readonly number[],
  name: string,
  progress: ReportProgress,
): Promise<ProcessorOutput> {
  const qpdf = await openQpdf([file])
  const source = await readSource(qpdf, 0)
  const pages = choose(source.pageCount)
  if (!pages.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'No page would be left')
  const bytes = await arrangePages(qpdf, [{ ...source, pages }], progress)
  const isUnread = !source.structure
  return pdfOutput(bytes, name, { pages: pages.length, ...(isUnread && { withoutOutline: [file.name] }) })
}
