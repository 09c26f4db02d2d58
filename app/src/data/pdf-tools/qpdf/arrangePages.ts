import { PDFArray, PDFDict, type PDFDocument, PDFName, PDFRef } from '@cantoo/pdf-lib'
import { hasListedAttachments, separateAttachments } from '../attachments/attachments'
import { parsePageRange, splitRanges } from '../parsePageRange'
import type { ReportProgress } from '../pdfTool'
import { PdfToolFailure, type ProcessorOutput, pdfOutput } from '../toolOutput'
import { listMarkedLayers, markLayers } from './layers'
import { appendChanges, openLazily, writeChanges } from './openLazily'
import { inputPath, openQpdf, type Qpdf } from './openQpdf'
import {
  divideOutline,
  moveOutline,
  type OutlineEntry,
  type Structure,
  settleNamedLinks,
  structureOf,
  type Target,
  writeOutline,
} from './structure'

export interface Source {
  /** The file's place in the order in which files were given. */
  index: number
  /** The chosen pages in this order, counted from 1. */
  pages: readonly number[]
  pageCount: number
  /** What the file holds beside its pages; null where it could not be read. */
  structure: Structure | null
  /** Path of the copy that `settleLinks` has made for these pages. */
  settled?: string
  /** Over the file's own outline. */
  title?: string
}

/** Asks a file; where it isn't sound, what the engine makes of it. */
async function askFile<Answer>(
  qpdf: Qpdf,
  path: string,
  ask: (document: PDFDocument, bytes: Uint8Array) => Answer | Promise<Answer>,
): Promise<Answer> {
  const open = () => {
    const bytes = qpdf.read(path)
    return ask(openLazily(bytes), bytes)
  }
  try {
    return await open()
  } catch {
    qpdf.run([path, '--decrypt', '/sound.pdf'])
    qpdf.write(path, qpdf.take('/sound.pdf'))
    return open()
  }
}

/**
 * How many pages a file has, and what it says about them. Where its pages won't stay by themselves, `settle` tells which
 * links will hold: they are settled at once, while it is open.
 */
export async function readSource(
  qpdf: Qpdf,
  index: number,
  settle?: (pageCount: number) => IsKept,
): Promise<Omit<Source, 'pages'>> {
  const path = inputPath(index)
  try {
    return await askFile(qpdf, path, async (document, bytes) => {
      const structure = structureOf(document)
      const source = { index, pageCount: document.getPageCount(), structure }
      if (!settle || !structure.names.size) return source
      const settled = await settleLinks(qpdf, source, settle(source.pageCount), document, bytes)
      // With the names the whole document would stay in memory, for each of many files.
      return { ...source, settled, structure: { ...structure, names: new Map() } }
    })
  } catch (error) {
    if (error instanceof PdfToolFailure) throw error
    // The pages can be taken all the same; the result says that its bookmarks are missing.
    return { index, pageCount: Number(qpdf.run(['--show-npages', path])), structure: null }
  }
}

const isWhole = ({ pages, pageCount }: Source) =>
  pages.length === pageCount && pages.every((page, index) => page === index + 1)

/** Whether a link from one page to another, counted from 0, will hold. */
type IsKept = (from: number, to: number) => boolean

export const keeps = (pages: readonly number[]): IsKept => {
  const kept = new Set(pages)
  return (_, page) => kept.has(page + 1)
}

/**
 * A copy whose links go to pages, no longer by names, which may tell of pages that were left out; so may all that is
 * taken out of it. Answers its path.
 */
async function settleLinks(
  qpdf: Qpdf,
  { index, structure }: Pick<Source, 'index' | 'structure'>,
  isKept: IsKept,
  document: PDFDocument,
  bytes: Uint8Array,
): Promise<string> {
  const settled = `/settled-${index + 1}.pdf`
  const change = () => {
    const changed = structure?.names.size
      ? settleNamedLinks(document, (key, page) => {
          const target = structure.names.get(key)
          return target && isKept(page, target.page) ? target : undefined
        })
      : []
    const { catalog, context } = document
    const names = catalog.get(PDFName.of('Names'))
    const trees = context.lookup(names)
    if (trees instanceof PDFDict) trees.delete(PDFName.of('Dests'))
    // The texts for screen readers name pages too.
    for (const key of ['Dests', 'Outlines', 'StructTreeRoot', 'MarkInfo']) catalog.delete(PDFName.of(key))
    // Where pages inherit a mere list, the engine would read every object of the file, also those that nobody needs.
    const pages = catalog.Pages()
    const box = pages.get(PDFName.of('MediaBox'))
    if (box instanceof PDFArray) pages.set(PDFName.of('MediaBox'), context.register(box))
    const holders = [context.trailerInfo.Root, names, catalog.get(PDFName.of('Pages'))]
    return [...changed, ...holders.filter((holder) => holder instanceof PDFRef)]
  }
  qpdf.write(settled, await appendChanges(bytes, document, change, false))
  return settled
}

const settleSource = async (qpdf: Qpdf, source: Omit<Source, 'pages'>, isKept: IsKept): Promise<string> =>
  source.settled ??
  (source.structure
    ? askFile(qpdf, inputPath(source.index), (...file) => settleLinks(qpdf, source, isKept, ...file))
    : inputPath(source.index))

/** The engine only copies attachments that are objects of their own; some programs write them into the list. */
const settleAttachments = (qpdf: Qpdf, path: string): Promise<void> =>
  askFile(qpdf, path, async (document, bytes) => {
    if (!hasListedAttachments(document)) return
    const separate = () => separateAttachments(document)
    qpdf.write(path, await appendChanges(bytes, document, separate, false))
  })

/** Lets the layers of a file go with its pages to another one. */
const settleLayers = (qpdf: Qpdf, path: string): Promise<void> =>
  askFile(qpdf, path, async (document, bytes) =>
    qpdf.write(path, await appendChanges(bytes, document, () => markLayers(document), false)),
  )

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
  const isAllWhole = sources.every(isWhole)
  const paths: string[] = []
  for (const source of sources) {
    const { index, settled = inputPath(index) } = source
    // Of a file beside others only the links are needed: all else stays behind anyway.
    if (!isSingle) paths.push(settled)
    else paths.push(isAllWhole ? inputPath(index) : await settleSource(qpdf, source, keeps(source.pages)))
  }
  progress(20)
  for (const [place, { index, structure }] of isSingle ? [] : sources.entries()) {
    if (structure?.hasLayers) await settleLayers(qpdf, paths[place] ?? '')
    if (structure?.hasAttachments) await settleAttachments(qpdf, inputPath(index))
  }
  // The engine reads a file once more for them.
  const attachments = sources.flatMap(({ index, structure }) =>
    structure?.hasAttachments === false
      ? []
      : ['--copy-attachments-from', inputPath(index), `--prefix=${index + 1}-`, '--'],
  )
  const chosen = sources.flatMap(({ pages }, place) => [paths[place] ?? '', pages.join(',')])
  // Of a single file all stays that isn't about pages, such as its layers, unless nobody could look into it.
  const base = isSingle && first.structure ? [paths[0] ?? '', '--decrypt'] : ['--empty', ...attachments]
  // qpdf would read every page for fonts and pictures that only others need: most of the time, and for nothing here.
  const resources = isAllWhole ? ['--remove-unreferenced-resources=no'] : []
  const places = ['--pages', ...chosen, '--', ...resources, '--object-streams=generate', '/arranged.pdf']
  qpdf.run([...base, ...places], (percent) => progress(20 + percent * 0.7))
  const taken = qpdf.take('/arranged.pdf')
  const isLayered = !isSingle && sources.some(({ structure }) => structure?.hasLayers)
  const arranged = isLayered ? await listMarkedLayers(taken) : taken
  const outline = isSingle && isAllWhole ? [] : joinOutlines(sources)
  if (!outline.length) return arranged
  const pageCount = sources.reduce((sum, { pages }) => sum + pages.length, 0)
  return appendChanges(arranged, ...outlineChange(arranged, outline, pageCount), true)
}

/** Some pages of a file, as a PDF in pieces: hundreds hold the same fonts, and to join each would copy all of them. */
interface Part {
  pages: readonly number[]
  pieces: readonly Uint8Array[]
}

/** The first file in parts of so many pages each, read only once. */
export async function splitEvery(
  qpdf: Qpdf,
  size: number,
  progress: ReportProgress,
): Promise<{ pageCount: number; parts: readonly Part[] }> {
  const partOf = (page: number) => Math.floor(page / size)
  const source = await readSource(qpdf, 0, () => (from, to) => partOf(from) === partOf(to))
  const { pageCount, structure, settled: path = inputPath(0) } = source
  if (structure?.hasLayers) await settleLayers(qpdf, path)
  progress(20)
  // Packed objects would save a twentieth, and take as long as the rest.
  qpdf.run([path, '--decrypt', '--object-streams=disable', `--split-pages=${size}`, '/part-%d.pdf'])
  const outlines = divideOutline(structure?.outline ?? [], partOf)
  const parts: Part[] = []
  for (const result of qpdf.results()) {
    const start = parts.length * size + 1
    const pages = Array.from({ length: Math.min(size, pageCount - start + 1) }, (_, place) => start + place)
    const taken = qpdf.take(result)
    const part = structure?.hasLayers ? await listMarkedLayers(taken) : taken
    const move = ({ page, view }: Target) => ({ page: page + 1 - start, view })
    const outline = moveOutline(outlines.get(parts.length) ?? [], move)
    const pieces = [part]
    if (outline.length) pieces.push(await writeChanges(...outlineChange(part, outline, pages.length), false))
    parts.push({ pages, pieces })
    progress(70 + (start / pageCount) * 30)
  }
  return { pageCount, parts }
}

/** The first file in parts of these pages: "1-3, 8". */
export async function splitByRanges(
  qpdf: Qpdf,
  ranges: string,
  progress: ReportProgress,
): Promise<{ pageCount: number; parts: readonly Part[] }> {
  const source = await readSource(qpdf, 0)
  const { pageCount } = source
  const parts: Part[] = []
  const chosen = splitRanges(ranges).map((text) => parsePageRange(text, pageCount))
  for (const pages of chosen.filter(({ length }) => length)) {
    parts.push({ pages, pieces: [await arrangePages(qpdf, [{ ...source, pages }])] })
    progress((parts.length / chosen.length) * 100)
  }
  return { pageCount, parts }
}

/** The outlines of all sources, for the file in which their pages stand one behind the other. */
function joinOutlines(sources: readonly Source[]): OutlineEntry[] {
  const outline: OutlineEntry[] = []
  let offset = 0
  for (const { pages, structure, title } of sources) {
    const start = offset
    const places = new Map(pages.map((page, index) => [page - 1, start + index]))
    const move = ({ page, view }: Target): Target | undefined => {
      const place = places.get(page)
      return place === undefined ? undefined : { page: place, view }
    }
    const kids = moveOutline(structure?.outline ?? [], move)
    if (title) outline.push({ title, target: { page: start, view: ['Fit'] }, kids })
    else outline.push(...kids)
    offset += pages.length
  }
  return outline
}

/** What puts an outline into a file that the engine has made of so many pages. */
function outlineChange(bytes: Uint8Array, outline: readonly OutlineEntry[], pageCount: number) {
  const document = openLazily(bytes)
  // The engine lists them side by side.
  const pages = document.catalog
    .Pages()
    .Kids()
    .asArray()
    .filter((page) => page instanceof PDFRef)
  const change = () => {
    writeOutline(document, outline, pages.length === pageCount ? pages : undefined)
    const { Root } = document.context.trailerInfo
    return Root instanceof PDFRef ? [Root] : []
  }
  return [document, change] as const
}

/** Takes, leaves out or reorders pages of one file. */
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
