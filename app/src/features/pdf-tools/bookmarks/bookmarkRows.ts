import type { PDFDocumentProxy } from 'pdfjs-dist'
import type { PdfBookmark } from '@/data/pdf-tools'

/** A bookmark in a list: how deep it lies is a number, so moving it is easy. */
export interface BookmarkRow extends Omit<PdfBookmark, 'children'> {
  /** How deep the bookmark lies, from 0. */
  level: number
}

let count = 0
export const newBookmarkId = () => `bm-${Date.now()}-${count++}`

/** Below the last row that lies less deep; nobody lies more than one step below the row above. */
export function treeOf(rows: readonly BookmarkRow[]): PdfBookmark[] {
  const top: PdfBookmark[] = []
  const open: PdfBookmark[][] = [top]
  for (const { level, ...row } of rows) {
    const depth = Math.min(level, open.length - 1)
    const children: PdfBookmark[] = []
    open[depth]?.push({ ...row, children })
    open.length = depth + 1
    open.push(children)
  }
  return top
}

/** No row lies deeper than its place in the list allows. */
export function settleLevels(rows: readonly BookmarkRow[]): BookmarkRow[] {
  let most = 0
  return rows.map((row) => {
    const level = Math.min(row.level, most)
    most = level + 1
    return level === row.level ? row : { ...row, level }
  })
}

/** Reads the bookmarks that a file has. */
export async function readBookmarks(pdfDocument: PDFDocumentProxy): Promise<BookmarkRow[]> {
  const rows: BookmarkRow[] = []
  type Entries = Awaited<ReturnType<PDFDocumentProxy['getOutline']>>
  const list = async (entries: Entries, level: number) => {
    for (const { title, dest, items } of entries ?? []) {
      const target = typeof dest === 'string' ? await pdfDocument.getDestination(dest) : dest
      const [page, kind, ...view] = target ?? []
      const index =
        typeof page === 'number' ? page : page ? await pdfDocument.getPageIndex(page).catch(() => 0) : 0
      rows.push({
        id: newBookmarkId(),
        title,
        pageNumber: index + 1,
        view: kind?.name ? [kind.name, ...view] : undefined,
        level,
      })
      await list(items, level + 1)
    }
  }
  await list(await pdfDocument.getOutline(), 0)
  return rows
}
