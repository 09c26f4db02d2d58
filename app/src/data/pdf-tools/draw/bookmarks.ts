import type { OutlineEntry } from '../qpdf/structure'

export interface PdfBookmark {
  id: string
  title: string
  /** Counted from 1. */
  pageNumber: number
  /** Which part of the page it shows; the whole page without it. */
  view?: readonly (string | number | null)[]
  children: readonly PdfBookmark[]
}

/** Bookmarks as they stand in a file. */
export const outlineOf = (bookmarks: readonly PdfBookmark[], pageCount: number): OutlineEntry[] =>
  bookmarks.map(({ title, pageNumber, view = ['Fit'], children }) => ({
    title,
    target: { page: Math.min(Math.max(1, Math.round(pageNumber)), pageCount) - 1, view },
    isOpen: true,
    kids: outlineOf(children, pageCount),
  }))
