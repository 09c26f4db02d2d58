/*
 * Lets bookmarks be read from a PDF, edited in a list and handed to the worker as a tree. Opening
 * a file puts the bookmarks found into the history, and button and list then alter the rows
 * through the history's change. The page number is shared: it picks the page shown, the target of
 * a new bookmark, and follows the list. Processing stays disabled while the history has nothing to
 * undo.
 */
import { BookmarkPlus } from 'lucide-react'
import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useRef, useState } from 'react'
import { type PdfTool, WorkerPdfProcessor } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { BookmarkList } from '../bookmarks/BookmarkList'
import { type BookmarkRow, newBookmarkId, readBookmarks, treeOf } from '../bookmarks/bookmarkRows'
import { HistoryButtons } from '../editor/HistoryButtons'
import { PageSwitch } from '../editor/PageSwitch'
import { useHistory } from '../editor/useHistory'
import { GenericPdfTool } from '../shell/GenericPdfTool'
import { LargePage } from '../shell/LargePage'
import { useResultName } from '../shell/useResultName'

const none: readonly BookmarkRow[] = []

/** The bookmarks of a file beside the page that they lead to. */
export default function BookmarkTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  const history = useHistory(none)
  const { value: rows, change } = history
  const [page, setPage] = useState(1)
  // Remembers which document the rows belong to, so that a slow read can tell whether it is still
  // wanted.
  const latest = useRef<PDFDocumentProxy>(null)
  const { nameFor, renderField } = useResultName(tool)

  const open = async (pdfDocument: PDFDocumentProxy) => {
    latest.current = pdfDocument
    // A file whose bookmarks can't be read is treated like one without any, so new ones can still
    // be added.
    const found = await readBookmarks(pdfDocument).catch(() => none)
    // Another file may have been chosen during the read; its rows must not be overwritten by
    // these.
    if (latest.current === pdfDocument) history.reset(found)
  }
  const add = () => {
    // Behind the last one for this page or an earlier one, as deep as that.
    const before = rows.findLastIndex(({ pageNumber }) => pageNumber <= page)
    const title = t('pdfTools.bookmark.newTitle', 'Page {page}', { page })
    // With rows for pages 1, 3 and 5 and page 4 showing, the index is 1, so the new row goes in at
    // 2 with the level of the row for page 3. Without an earlier row the index is -1: it goes in
    // first, at level 0.
    const row = { id: newBookmarkId(), title, pageNumber: page, level: rows[before]?.level ?? 0 }
    change((all) => all.toSpliced(before + 1, 0, row))
  }
  return (
    <GenericPdfTool
      slug={tool.slug}
      title={tool.name(t)}
      accept={tool.accept}
      processLabel={tool.action(t, 1)}
      createProcessor={() => new WorkerPdfProcessor(tool)}
      onFileSelect={() => {
        // Clearing this first makes a read still under way for the former file drop its result.
        latest.current = null
        history.reset(none)
        setPage(1)
      }}
      onOpened={(pdfDocument) => void open(pdfDocument)}
      isProcessDisabled={() => !history.canUndo}
      hasUnsavedWork={history.canUndo}
      options={(file) => ({ name: nameFor(file), bookmarks: treeOf(rows) })}
      renderPages={(pdfDocument) => (
        <>
          <LargePage pdfDocument={pdfDocument} number={page} renderHandles={() => null} />
          {pdfDocument.numPages > 1 && (
            <PageSwitch count={pdfDocument.numPages} page={page} onPage={setPage} />
          )}
        </>
      )}
    >
      {(file, pageCount = 1) => (
        <>
          <div className="line">
            <Button icon={BookmarkPlus} className="grow" onClick={add}>
              {t('pdfTools.bookmark.add', 'Bookmark page {page}', { page })}
            </Button>
            <HistoryButtons history={history} />
          </div>
          <BookmarkList
            rows={rows}
            pageCount={pageCount}
            onChange={(changed, group) => change(() => changed, group)}
            onPage={setPage}
          />
          {renderField(file)}
        </>
      )}
    </GenericPdfTool>
  )
}
