import { Plus } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import { FilePicture } from '../shell/FilePicture'
import type { ScanPage } from './scanPages'

interface PageStripProps {
  pages: readonly ScanPage[]
  selected: string | undefined
  onSelect: (id: string) => void
  onMove: (from: number, to: number) => void
  onAdd: (() => void) | undefined
}

/** All pages in their order. Dragging moves one, pressing shows it. */
export function PageStrip({ pages, selected, onSelect, onMove, onAdd }: PageStripProps) {
  const { t } = useTranslation()
  const reorder = (next: readonly ScanPage[]) => {
    const start = next.findIndex(({ id }, index) => id !== pages[index]?.id)
    const hasLeft = next[start]?.id === pages[start + 1]?.id
    const moved = (hasLeft ? pages : next)[start]?.id
    const placeIn = (list: readonly ScanPage[]) => list.findIndex(({ id }) => id === moved)
    if (moved) onMove(placeIn(pages), placeIn(next))
  }
  return (
    <SortableList items={pages} onReorder={reorder} withoutKeys>
      <div className="scan-strip">
        {pages.map(({ id, imageBlob }, index) => (
          <SortableItem key={id} id={id}>
            <button
              type="button"
              aria-label={`${t('pdfTools.page', 'Page')} ${index + 1}`}
              aria-current={id === selected ? 'true' : undefined}
              onClick={() => onSelect(id)}
            >
              <FilePicture file={imageBlob} />
            </button>
          </SortableItem>
        ))}
        {onAdd && (
          <button
            type="button"
            className="add"
            aria-label={t('documentScanner.actions.addPage', 'Scan another page')}
            onClick={onAdd}
          >
            <Plus />
          </button>
        )}
      </div>
    </SortableList>
  )
}
