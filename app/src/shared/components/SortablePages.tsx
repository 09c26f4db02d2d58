import { RotateCw, X } from 'lucide-react'
import type { PDFDocumentProxy } from 'pdfjs-dist'
import type { PlacedPage as Place } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { IconButton } from './Button'
import { PdfPage } from './PdfPages'
import { SortableItem, SortableList } from './SortableItem'
import './SortablePages.css'

// Heavy, as `SortableItem` is: import it by its own path.

export interface PlacedPage extends Place {
  id: string
}

interface SortablePagesProps {
  pdfDocument: PDFDocumentProxy
  /** The pages as somebody placed them; null for all as they are in the file. */
  pages: readonly PlacedPage[] | null
  onChange: (pages: readonly PlacedPage[]) => void
}

/** The pages of a file, to drag, turn and leave out. */
export function SortablePages({ pdfDocument, pages: placed, onChange }: SortablePagesProps) {
  const { t } = useTranslation()
  const pages =
    placed ??
    Array.from({ length: pdfDocument.numPages }, (_, index) => ({
      id: `${index + 1}`,
      page: index + 1,
      turn: 0,
    }))
  const turn = (id: string) =>
    onChange(pages.map((entry) => (entry.id === id ? { ...entry, turn: (entry.turn + 90) % 360 } : entry)))
  return (
    <SortableList items={pages} onReorder={onChange}>
      <div className="sortable-pages">
        {pages.map(({ id, page, turn: angle }) => (
          <SortableItem key={id} id={id}>
            {({ listeners }) => (
              <>
                <button
                  type="button"
                  className="paper"
                  aria-label={`${t('common.dragToReorder', 'Drag to reorder')}: ${page}`}
                  {...listeners}
                >
                  <span style={{ rotate: `${angle}deg`, scale: angle % 180 ? '0.72' : undefined }}>
                    <PdfPage pdfDocument={pdfDocument} number={page} />
                  </span>
                </button>
                <div className="line">
                  <span className="grow muted">{page}</span>
                  <IconButton
                    icon={RotateCw}
                    size="sm"
                    label={t('pdfTools.organize-pdf.turn', 'Turn page {page}', { page })}
                    onClick={() => turn(id)}
                  />
                  <IconButton
                    icon={X}
                    size="sm"
                    label={t('pdfTools.organize-pdf.leaveOut', 'Leave out page {page}', { page })}
                    onClick={() => onChange(pages.filter((entry) => entry.id !== id))}
                  />
                </div>
              </>
            )}
          </SortableItem>
        ))}
      </div>
    </SortableList>
  )
}
