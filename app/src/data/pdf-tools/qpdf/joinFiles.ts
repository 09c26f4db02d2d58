import { parsePageRange } from '../parsePageRange'
import { type ReportProgress, stemOf } from '../pdfTool'
import { PdfToolFailure } from '../toolOutput'
import { arrangePages, keeps, readSource } from './arrangePages'
import { openQpdf } from './openQpdf'

interface Joined {
  bytes: Uint8Array
  /** How many pages each file gave. */
  counts: readonly number[]
  /** Files whose bookmarks could not be read. */
  withoutOutline: readonly string[]
}

/** One PDF of several, with the chosen pages of each: one range for each file, where an empty one means all. */
export async function joinFiles(
  files: readonly File[],
  { pages = [], hasTitles }: { pages?: readonly string[]; hasTitles: boolean },
  progress: ReportProgress,
): Promise<Joined> {
  const qpdf = await openQpdf(files)
  const sources = []
  for (const [index, file] of files.entries()) {
    const choose = (count: number) => parsePageRange(pages[index] || `1-${count}`, count)
    const settle = (count: number) => keeps(choose(count))
    const source = await readSource(qpdf, index, files.length > 1 ? settle : undefined)
    const chosen = choose(source.pageCount)
    if (chosen.length)
      sources.push({ ...source, pages: chosen, title: hasTitles ? stemOf(file.name) : undefined })
    progress(((index + 1) / files.length) * 40)
  }
  if (!sources.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of the files has a page')
  return {
    bytes: await arrangePages(qpdf, sources, (percent) => progress(40 + percent * 0.6)),
    counts: sources.map((source) => source.pages.length),
    withoutOutline: sources.flatMap(({ index, structure }) => (structure ? [] : (files[index]?.name ?? []))),
  }
}
