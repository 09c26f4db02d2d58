import { GripVertical, IndentDecrease, IndentIncrease, X } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { IconButton, NumberInput } from '@/shared/components'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import { type BookmarkRow, settleLevels } from './bookmarkRows'
import './BookmarkList.css'

interface BookmarkListProps {
  rows: readonly BookmarkRow[]
  pageCount: number
  /** Changes of the same `group` are taken back together. */
  onChange: (rows: readonly BookmarkRow[], group?: string) => void
  /** Somebody is at a bookmark for this page. */
  onPage: (page: number) => void
}

/** Bookmarks to rename, to order and to put below each other. */
export function BookmarkList({ rows, pageCount, onChange, onPage }: BookmarkListProps) {
  const { t } = useTranslation()
  const edit = (id: string, changes: Partial<BookmarkRow>, group?: string) =>
    onChange(settleLevels(rows.map((row) => (row.id === id ? { ...row, ...changes } : row))), group)
  return (
    <SortableList items={rows} onReorder={(sorted) => onChange(settleLevels(sorted))}>
      <div className="bookmark-list">
        {rows.map(({ id, title, pageNumber, level }, index) => (
          <SortableItem key={id} id={id}>
            {({ listeners }) => (
              // biome-ignore lint/a11y/noStaticElementInteractions: it only follows the focus of its fields
              <div
                className="row"
                style={{ marginInlineStart: Math.min(level, 6) * 16 }}
                onFocus={() => onPage(pageNumber)}
              >
                <span className="ui-field grow">
                  <input
                    aria-label={t('pdfTools.bookmark.title', 'Title')}
                    value={title}
                    onChange={({ target }) => edit(id, { title: target.value }, `${id} title`)}
                  />
                </span>
                <span className="ui-field page">
                  <NumberInput
                    aria-label={t('pdfTools.page', 'Page')}
                    min={1}
                    max={pageCount}
                    value={pageNumber}
                    onChange={({ target }) => {
                      const page = target.valueAsNumber
                      if (!(page >= 1 && page <= pageCount)) return
                      edit(id, { pageNumber: page, view: undefined }, `${id} page`)
                      onPage(page)
                    }}
                  />
                </span>
                <div className="line">
                  <button
                    type="button"
                    className="ui-button icon quiet sm"
                    aria-label={`${t('common.dragToReorder', 'Drag to reorder')}: ${title}`}
                    {...listeners}
                  >
                    <GripVertical />
                  </button>
                  <IconButton
                    icon={IndentDecrease}
                    size="sm"
                    label={t('pdfTools.bookmark.up', 'One level up')}
                    aria-disabled={level === 0}
                    onClick={() => level > 0 && edit(id, { level: level - 1 })}
                  />
                  <IconButton
                    icon={IndentIncrease}
                    size="sm"
                    label={t('pdfTools.bookmark.down', 'Below the one above')}
                    aria-disabled={index === 0}
                    onClick={() => edit(id, { level: level + 1 })}
                  />
                  <IconButton
                    icon={X}
                    size="sm"
                    label={t('pdfTools.editor.remove', 'Remove {label}', { label: title })}
                    onClick={() => onChange(settleLevels(rows.filter((row) => row.id !== id)))}
                  />
                </div>
              </div>
            )}
          </SortableItem>
        ))}
      </div>
    </SortableList>
  )
}
