/*
 * Writes bookmarks edited by hand into a PDF as its outline. The list from the option goes through
 * outlineOf, and writeOutline puts the result into the document, both inside the callback that
 * editFile gets.
 */
import type { PdfBookmark } from '../draw/bookmarks'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'bookmark',
  group: 'edit',
  order: 9,
  name: (t) => t('pdfTools.bookmark.name', 'Bookmarks'),
  summary: (t) => t('pdfTools.bookmark.summary', 'Adds, renames and orders the bookmarks of a file'),
  action: (t) => t('pdfTools.bookmark.action', 'Save bookmarks'),
  resultWord: (t) => t('pdfTools.bookmark.result', 'bookmarked'),
  features: ['outline', 'chapters', 'Lesezeichen', 'Gliederung', 'Kapitel', 'Szenen'],
  accept: pdfFiles,
  options: {
    bookmarks: {
      kind: 'byHand',
      value: [] as readonly PdfBookmark[],
      label: (t) => t('pdfTools.bookmark.name', 'Bookmarks'),
    },
  },
  async run([file], { name, bookmarks }, progress) {
    const [{ editFile }, { writeOutline }, { outlineOf }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../qpdf/structure'),
      import('../draw/bookmarks'),
    ])
    return editFile(
      file,
      {
        name,
        // outlineOf needs the page count, which is known only once the document is open, so the
        // conversion can't happen before editFile. An empty list takes the same path, with no
        // early exit.
        edit: (document) => writeOutline(document, outlineOf(bookmarks, document.getPageCount())),
      },
      progress,
    )
  },
})
