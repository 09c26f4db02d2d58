import { PDFDict, type PDFDocument, PDFName, PDFRef } from '@cantoo/pdf-lib'
import type { ReportProgress } from '../pdfTool'
import { PdfToolFailure, type ProcessorOutput, pdfOutput } from '../toolOutput'
import { appendChanges, openLazily } from './openLazily'
import { inputPath, openQpdf, type Qpdf } from './openQpdf'
import {
  moveOutline,
  type OutlineEntry,
  type Structure,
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

/** How many pages a file has, and what it says about them. */
export async function readSource(qpdf: Qpdf, index: number): Promise<Omit<Source, 'pages'>> {
  const path = inputPath(index)
  try {
    return await askFile(qpdf, path, (document) => {
      const structure = structureOf(document)
      return { index, pageCount: document.getPageCount(), structure }
    })
  } catch (error) {
    if (error instanceof PdfToolFailure) throw error
    // The pages can be taken all the same; the result says that its bookmarks are missing.
    return { index, pageCount: Number(qpdf.run(['--show-npages', path])), structure: null }
  }
}

const isWhole = ({ pages, pageCount }: Source) =>
  pages.length === pageCount && pages.every((page, index) => page === index + 1)

/**
 * A copy whose links go to pages, no longer by names, which may tell of pages that were left out; so may all that is
 * taken out of it. Answers its path. `isKept` tells whether a link from one page to another, counted from 0, will hold.
 */
async function settleSource(
  qpdf: Qpdf,
  { index, structure }: Omit<Source, 'pages'>,
  isKept: (from: number, to: number) => boolean,
): Promise<string> {
  const path = inputPath(index)
  if (!structure) return path
  const settled = `/settled-${index + 1}.pdf`
  const bytes = await askFile(qpdf, path, (document, source) =>
    appendChanges(
      source,
      document,
      () => {
        const changed = structure.names.size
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
        return [...changed, ...[context.trailerInfo.Root, names].filter((holder) => holder instanceof PDFRef)]
      },
      false,
    ),
  )
  qpdf.write(settled, bytes)
  return settled
}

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
    const kept = new Set(source.pages.map((page) => page - 1))
    // Of a whole file beside others only the links are needed: all else stays behind anyway.
    const isSettled = isSingle ? isAllWhole : !source.structure?.names.size
    paths.push(
      isSettled ? inputPath(source.index) : await settleSource(qpdf, source, (_, page) => kept.has(page)),
    )
  }
  progress(20)
  // The engine reads a file once more for them.
  const attachments = sources.flatMap(({ index, structure }) =>
    structure?.hasAttachments === false
      ? []
      : ['--copy-attachments-from', inputPath(index), `--prefix=${index + 1}-`, '--'],
  )
  const chosen = sources.flatMap(({ pages }, place) => [paths[place] ?? '', pages.join(',')])
  // Of a single file all stays that isn't about pages, such as its layers, unless nobody could look into it.
  const base = isSingle && first.structure ? [paths[0] ?? '', '--decrypt'] : ['--empty', ...attachments]
  // It would read every page for fonts and pictures that only others need: most of the time, and for nothing here.
  const resources = isAllWhole ? ['--remove-unreferenced-resources=no'] : []
  const places = ['--pages', ...chosen, '--', ...resources, '--object-streams=generate', '/arranged.pdf']
  qpdf.run([...base, ...places], (percent) => progress(20 + percent * 0.7))
  const arranged = qpdf.take('/arranged.pdf')
  return isSingle && isAllWhole ? arranged : addOutline(arranged, sources)
}

/** The file in parts of so many pages each, read only once. */
export async function splitEvery(
  qpdf: Qpdf,
  source: Omit<Source, 'pages'>,
  size: number,
  progress: ReportProgress,
): Promise<{ pages: readonly number[]; bytes: Uint8Array }[]> {
  const { pageCount, structure } = source
  const partOf = (page: number) => Math.floor(page / size)
  const path = structure?.names.size
    ? await settleSource(qpdf, source, (from, to) => partOf(from) === partOf(to))
    : inputPath(source.index)
  progress(20)
  // Packed objects would save a twentieth, and take as long as the rest.
  qpdf.run([path, '--decrypt', '--object-streams=disable', `--split-pages=${size}`, '/part-%d.pdf'])
  const parts: { pages: readonly number[]; bytes: Uint8Array }[] = []
  for (const result of qpdf.results()) {
    const start = parts.length * size + 1
    const pages = Array.from({ length: Math.min(size, pageCount - start + 1) }, (_, place) => start + place)
    parts.push({ pages, bytes: await addOutline(qpdf.take(result), [{ ...source, pages }], false) })
    progress(70 + (start / pageCount) * 30)
  }
  return parts
}

/** Puts the bookmarks of these pages into what the engine made of them. */
async function addOutline(
  bytes: Uint8Array,
  sources: readonly Source[],
  isPacked = true,
): Promise<Uint8Array> {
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
  if (!outline.length) return bytes
  const document = openLazily(bytes)
  // The engine lists them side by side.
  const pages = document.catalog
    .Pages()
    .Kids()
    .asArray()
    .filter((page) => page instanceof PDFRef)
  return appendChanges(
    bytes,
    document,
    () => {
      writeOutline(document, outline, pages.length === offset ? pages : undefined)
      const { Root } = document.context.trailerInfo
      return Root instanceof PDFRef ? [Root] : []
    },
    isPacked,
  )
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
