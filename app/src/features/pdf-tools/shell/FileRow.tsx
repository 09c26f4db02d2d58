/*
 * Shows one chosen file as a sortable row with its preview, page count and size, and lets pages be
 * left out of it. The entry belongs to the parent: the row opens the PDF, reports the page count
 * back and sends each change as an edit function through onChange. Only whether the row is
 * unfolded is kept here. Files that aren't PDFs get a picture instead of pages.
 */
import { FileWarning, Lock, X } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { isPdfFile, stemOf } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { IconButton, PdfPage } from '@/shared/components'
import { Grip } from '@/shared/components/Grip'
import { SortableItem } from '@/shared/components/SortableItem'
import { classNames } from '@/shared/utils/classNames'
import { formatFileSize } from '@/shared/utils/fileSize'
import { FilePicture } from './FilePicture'
import { PageThumbs } from './PageThumbs'
import { useOpenedPdf } from './useOpenedPdf'
import './FileRow.css'

export interface ChosenFile {
  /**
   * Identifies the entry in place of the file, so the same file can stand in the list twice and
   * each entry has its own pages left out.
   */
  id: string
  file: File
  /** Once the file was read; a locked or damaged one never tells. */
  pageCount?: number
  /** Pages that are left out, counted from 1. */
  out: ReadonlySet<number>
}

/**
 * Five pages with 2 and 4 left out give 3. An unread file gives undefined, not 0, so callers can
 * tell "not known" from "nothing left".
 */
export const pagesLeft = ({ pageCount, out }: ChosenFile): number | undefined =>
  pageCount === undefined ? undefined : pageCount - out.size

interface FileRowProps {
  entry: ChosenFile
  picksPages: boolean
  /**
   * Gets a function instead of a finished entry, so an edit builds on the newest state and two
   * quick ones don't overwrite each other.
   */
  onChange: (edit: (entry: ChosenFile) => ChosenFile) => void
  onRemove: () => void
}

/** One of several files with its pages. On phones the first page opens the others. */
export function FileRow({ entry, picksPages, onChange, onRemove }: FileRowProps) {
  const { t, tPlural, locale } = useTranslation()
  const { file, out } = entry
  const isPdf = isPdfFile(file)
  // The hook is called for other files too, with null, because hooks may not be skipped between
  // renders.
  const { state, pdfDocument } = useOpenedPdf(isPdf ? file : null)
  const [isOpen, setIsOpen] = useState(false)
  const pageCount = pdfDocument?.numPages
  // An effect event sees the latest onChange without being a dependency. The parent makes a new
  // onChange on each render, and reporting the count renders the parent: as a dependency it would
  // start the effect over and over.
  const tellCount = useEffectEvent((count: number) => onChange((before) => ({ ...before, pageCount: count })))
  useEffect(() => {
    if (pageCount) tellCount(pageCount)
  }, [pageCount])

  const toggle = (page: number) =>
    onChange((before) => {
      // Works on a copy, as the set in state is read-only. delete returns false if the page wasn't
      // in it, and then it is added: with {2}, toggling 2 gives an empty set and toggling 3 gives
      // {2, 3}.
      const next = new Set(before.out)
      if (!next.delete(page)) next.add(page)
      return { ...before, out: next }
    })
  const name = stemOf(file.name)
  const size = formatFileSize(file.size, locale)
  // Stays undefined until the PDF is open, and the filter further down then leaves the size alone
  // in the line. Ten pages with three left out read "7 of 10 pages".
  const pages =
    pageCount &&
    (out.size
      ? t('pdfTools.someOf', '{count} of {all} pages', { count: pageCount - out.size, all: pageCount })
      : tPlural('pdfTools.pageCount', pageCount, { one: '{count} page', other: '{count} pages' }))
  // Is undefined while loading and when all went well, so the warning appears only for these two
  // states.
  const trouble =
    state === 'locked'
      ? t('pdfTools.locked', 'Locked with a password')
      : state === 'broken'
        ? t('pdfTools.broken', 'Damaged, no preview')
        : undefined
  return (
    <SortableItem id={entry.id} className={classNames('pdf-file', isOpen && 'is-open')}>
      {({ listeners }) => (
        <>
          <Grip of={name} {...listeners} />
          <button
            type="button"
            className="first phone"
            aria-expanded={isOpen}
            aria-label={t('pdfTools.showPages', 'Pages of {name}', { name })}
            onClick={() => setIsOpen(!isOpen)}
          >
            {pdfDocument && <PdfPage pdfDocument={pdfDocument} number={1} />}
            {!isPdf && <FilePicture file={file} />}
          </button>
          <div className="name">
            <b title={file.name}>{name}</b>
            <span className="secondary">{[pages, size].filter(Boolean).join(', ')}</span>
            {trouble && (
              <span className="trouble">
                {state === 'locked' ? <Lock /> : <FileWarning />}
                {trouble}
              </span>
            )}
          </div>
          {pdfDocument ? (
            <PageThumbs
              className="is-strip"
              pdfDocument={pdfDocument}
              chosen={
                new Set(
                  Array.from({ length: pdfDocument.numPages }, (_, i) => i + 1).filter((n) => !out.has(n)),
                )
              }
              onToggle={picksPages ? toggle : undefined}
            />
          ) : (
            <span className="desk">{!isPdf && <FilePicture file={file} />}</span>
          )}
          <IconButton
            icon={X}
            className="remove"
            label={t('pdfTools.removeFile', 'Remove {name}', { name })}
            onClick={onRemove}
          />
        </>
      )}
    </SortableItem>
  )
}
