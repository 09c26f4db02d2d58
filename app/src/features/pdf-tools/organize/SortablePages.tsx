import { RotateCw, X } from 'lucide-react'
import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useTranslation } from '@/i18n'
import { IconButton, PdfPage } from '@/shared/components'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import './SortablePages.css'

export interface PlacedPage {
  id: string
  /** In the file as it was, counted from 1. */
  page: number
  /** Clockwise, in degrees. */
  turn: number
}

interface SortablePagesProps {
  pdfDocument: PDFDocumentProxy
  pages: readonly PlacedPage[]
  onChange: (pages: readonly PlacedPage[]) => void
}

export function SortablePages({ pdfDocument, pages, onChange }: SortablePagesProps) {
  const { t } = useTranslation()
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
