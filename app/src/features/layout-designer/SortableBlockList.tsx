/*
 * Shows the blocks as an ordered list that can be rearranged by dragging or with arrow buttons.
 * Both ways end in the same onMove call with an old and a new place, so the owner needs just one
 * way to move a block. The list keeps no order or selection itself: it draws what it is given and
 * reports clicks by id.
 */
import { ArrowDown, ArrowUp, X } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { Grip } from '@/shared/components/Grip'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import { classNames } from '@/shared/utils/classNames'

interface BlockRow {
  id: string
  label: string
  /** On which papers it shows, where not on all. */
  papers: string
  /**
   * The row's place from 0 before any drag. It gives the spoken position, turns off the arrows at
   * both ends and tells reorder where a row came from.
   */
  index: number
}

interface SortableBlockListProps {
  blocks: readonly BlockRow[]
  selectedId: string | null
  onSelect: (id: string) => void
  /**
   * Takes the old place and the place where the row ends up, both counted from 0.
   */
  onMove: (from: number, to: number) => void
  onRemove: (id: string) => void
}

/** The parts of a paper in their order, by dragging, by keys or by their buttons. */
export function SortableBlockList({
  blocks,
  selectedId,
  onSelect,
  onMove,
  onRemove,
}: SortableBlockListProps) {
  const { t } = useTranslation()
  // Turns the new order back into a single move. With A, B, C, D and A dragged to the end, B, C
  // and D each shift by 1 but A by 3, so the result is from 0 to 3. When two neighbours swap, both
  // gaps are 1 and the first row wins, which describes the same swap. The list must hold at least
  // one row, as reduce has no starting value.
  const reorder = (next: BlockRow[]) => {
    // One row has moved: it is the one that left the widest gap.
    const moved = next
      .map(({ index }, place) => ({ from: index, to: place }))
      .reduce((widest, one) =>
        Math.abs(one.from - one.to) > Math.abs(widest.from - widest.to) ? one : widest,
      )
    onMove(moved.from, moved.to)
  }
  return (
    <SortableList items={blocks} onReorder={reorder}>
      <ol className="layout-blocks">
        {blocks.map(({ id, label, papers, index }) => (
          <SortableItem
            key={id}
            as="li"
            id={id}
            className={classNames('block-row', id === selectedId && 'is-selected')}
          >
            {({ listeners }) => (
              <>
                <Grip {...listeners} />
                <button
                  type="button"
                  className="grow clip name"
                  aria-pressed={id === selectedId}
                  onClick={() => onSelect(id)}
                >
                  {label}
                  {papers && <small className="muted"> {papers}</small>}
                  <span className="sr-only">
                    {t('layoutDesigner.position', '{position} of {count}', {
                      position: index + 1,
                      count: blocks.length,
                    })}
                  </span>
                </button>
                <IconButton
                  size="sm"
                  icon={ArrowUp}
                  label={t('layoutDesigner.moveUp', 'Move {name} up', { name: label })}
                  disabled={index === 0}
                  onClick={() => onMove(index, index - 1)}
                />
                <IconButton
                  size="sm"
                  icon={ArrowDown}
                  label={t('layoutDesigner.moveDown', 'Move {name} down', { name: label })}
                  disabled={index === blocks.length - 1}
                  onClick={() => onMove(index, index + 1)}
                />
                <IconButton
                  size="sm"
                  icon={X}
                  label={t('layoutDesigner.remove', 'Remove {name}', { name: label })}
                  onClick={() => onRemove(id)}
                />
              </>
            )}
          </SortableItem>
        ))}
      </ol>
    </SortableList>
  )
}
