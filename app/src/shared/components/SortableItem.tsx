import { useSortable } from '@dnd-kit/react/sortable'
import { createContext, type ReactNode, use, useContext, useMemo, useState } from 'react'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useSortableList } from '@/shared/hooks/ui/useSortableList'
import { classNames } from '@/shared/utils/classNames'
import './SortableItem.css'

// Heavy: import this file by its own path, from a part of a screen that loads lazily.

const OrderContext = createContext<ReadonlyMap<string, number>>(new Map())

interface SortableListProps<Item extends { id: string }> {
  items: readonly Item[]
  /** Called with the list in its new order, and with what was dragged: of two neighbours nobody could tell. */
  onReorder: (items: Item[], movedId: string) => void
  /** Keys don't sort entries that use them for something else, such as tabs: offer another way then. */
  withoutKeys?: boolean
  /** The entries, each in a `SortableItem`. */
  children: ReactNode
}

/** A list whose entries can be put in order: by dragging, or by keys (Space takes and drops, arrows move). */
export function SortableList<Item extends { id: string }>({
  items,
  onReorder,
  withoutKeys,
  children,
}: SortableListProps<Item>) {
  const sorting = useSortableList({ items, onReorder, withoutKeys })
  // Entries render again when the order changes, not with every edit of one of them.
  const ids = JSON.stringify(items.map(({ id }) => id))
  const order = useMemo(() => new Map((JSON.parse(ids) as string[]).map((id, index) => [id, index])), [ids])
  const { DragDropProvider } = sorting
  return (
    <DragDropProvider
      sensors={sorting.sensors}
      plugins={sorting.plugins}
      onDragStart={sorting.handleDragStart}
      onDragEnd={sorting.handleDragEnd}
    >
      <OrderContext value={order}>{children}</OrderContext>
    </DragDropProvider>
  )
}

interface DragListeners {
  ref: (element: Element | null) => void
  'aria-roledescription': string
}

interface SortableItemProps {
  id: string
  disabled?: boolean
  /** Nobody can drag this entry, but others can be dropped above and below it. */
  isFixed?: boolean
  /** Use "li" in `ul` and `ol`: one around the entry would stay behind, empty, when it is dragged. */
  as?: 'div' | 'li'
  /** Elements that are the handle themselves, or a function that places one with `listeners`. */
  children: ReactNode | ((drag: { listeners: DragListeners; isDragging: boolean }) => ReactNode)
  className?: string
}

export function SortableItem({
  id,
  disabled: isOff = false,
  isFixed = false,
  as: Tag = 'div',
  children,
  className,
}: SortableItemProps) {
  const disabled = use(ReadOnly) || isOff
  const index = useContext(OrderContext).get(id) ?? 0
  // The kit would announce an entry without any handle as one large button.
  const [noHandle] = useState(() => (isFixed ? document.createElement('i') : undefined))
  const { ref, handleRef, isDragging } = useSortable({
    id,
    index,
    handle: noHandle,
    disabled: disabled || { draggable: isFixed },
  })
  const { t } = useTranslation()
  const hasHandle = typeof children === 'function'
  const role = t('common.drag.role', 'sortable')
  return (
    <Tag
      ref={ref}
      {...(!hasHandle && !isFixed && { 'aria-roledescription': role })}
      className={classNames(
        'ui-sortable',
        !hasHandle && !isFixed && !disabled && 'is-handle',
        isDragging && 'is-dragging',
        className,
      )}
    >
      {hasHandle
        ? children({ listeners: { ref: handleRef, 'aria-roledescription': role }, isDragging })
        : children}
    </Tag>
  )
}
