import {
  Accessibility,
  type DragDropManager,
  defaultPreset,
  PointerActivationConstraints,
} from '@dnd-kit/dom'
import { move } from '@dnd-kit/helpers'
import { type DragDropEventHandlers, DragDropProvider, KeyboardSensor, PointerSensor } from '@dnd-kit/react'
import { isSortable } from '@dnd-kit/react/sortable'
import { type ComponentProps, useLayoutEffect, useRef, useState } from 'react'
import { translate } from '@/i18n'

interface SortableListOptions<Item extends { id: string }> {
  items?: readonly Item[]
  onReorder: (items: Item[], movedId: string) => void
  /** Keys don't sort entries that use them for something else, such as tabs: offer another way then. */
  withoutKeys?: boolean
}

type Sensors = ComponentProps<typeof DragDropProvider>['sensors']

// Clicks on an item still work: a drag starts only after 8 pixels. Where a touch could as well scroll, it
// starts after a short hold; a grip is there for nothing else.
const pointer = PointerSensor.configure({
  activationConstraints: (event, { handle }) =>
    event.pointerType === 'touch' && !(handle && getComputedStyle(handle).touchAction === 'none')
      ? [new PointerActivationConstraints.Delay({ value: 250, tolerance: 5 })]
      : [new PointerActivationConstraints.Distance({ value: 8 })],
})
const pointerOnly: Sensors = [pointer]
const pointerAndKeys: Sensors = [pointer, KeyboardSensor]

const sayPosition = (key: string, fallback: string, index: number) =>
  translate(`common.drag.${key}`, fallback, { position: index + 1 })

// The kit itself speaks English and names entries by their ids.
const spoken: ConstructorParameters<typeof Accessibility>[1] = {
  screenReaderInstructions: {
    get draggable() {
      return translate(
        'common.drag.howTo',
        'Press Space to pick it up, the arrow keys to move it, Space to drop it, Escape to put it back.',
      )
    },
  },
  announcements: {
    dragstart: ({ operation: { source } }) =>
      isSortable(source) ? sayPosition('taken', 'Picked up, position {position}', source.index) : undefined,
    dragover: ({ operation: { source, target } }) =>
      isSortable(target) && source?.id !== target.id
        ? sayPosition('moved', 'Position {position}', target.index)
        : undefined,
    dragend: ({ operation: { source }, canceled }) => {
      if (!isSortable(source)) return undefined
      return canceled
        ? sayPosition('canceled', 'Back at position {position}', source.initialIndex)
        : sayPosition('dropped', 'Dropped at position {position}', source.index)
    },
  },
}
// Where keys don't drag, nobody is told that they do.
const silent = defaultPreset.plugins.filter((plugin) => plugin !== Accessibility)
const speaking = [...silent, Accessibility.configure(spoken)]

interface Drop {
  manager: DragDropManager
  element: Element | undefined
  /** Where the element stood before. */
  home: Element | null | undefined
}

/**
 * The kit has moved the element that was dropped. Where the list puts it elsewhere, or back, React may see nothing to move,
 * and the page would go on showing an order that is kept nowhere. Away from its home, React could not even remove it.
 */
function putInOrder({ manager, element: dropped, home }: Drop, items: readonly { id: string }[]) {
  if (dropped?.isConnected && home?.isConnected && dropped.parentElement !== home) home.append(dropped)
  let previous: Element | undefined
  for (const [index, { id }] of items.entries()) {
    const entry = manager.registry.draggables.get(id) ?? null
    if (!isSortable(entry) || !entry.element) continue
    const { element } = entry
    entry.sortable.index = index
    const isBehind = !previous || previous.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING
    if (!isBehind && previous?.parentElement === element.parentElement) previous.after(element)
    previous = element
  }
}

/** Order by dragging, for the parts in `SortableItem`; import it only where something is dragged. */
export function useSortableList<Item extends { id: string }>({
  items = [],
  onReorder,
  withoutKeys = false,
}: SortableListOptions<Item>) {
  const [activeId, setActiveId] = useState<string | null>(null)
  const home = useRef<Element | null>(null)
  const [dropped, setDropped] = useState<Drop>()
  // biome-ignore lint/correctness/useExhaustiveDependencies: once after each drop, with the order that came of it
  useLayoutEffect(() => {
    if (dropped) putInOrder(dropped, items)
  }, [dropped])

  const handleDragStart: DragDropEventHandlers['onDragStart'] = ({ operation }) => {
    home.current = operation.source?.element?.parentElement ?? null
    setActiveId(operation.source ? String(operation.source.id) : null)
  }
  const handleDragCancel = () => setActiveId(null)
  const handleDragEnd: DragDropEventHandlers['onDragEnd'] = (event, manager) => {
    const { source } = event.operation
    setActiveId(null)
    setDropped({ manager, element: source?.element, home: home.current })
    if (event.canceled) return
    const next = move([...items], event)
    if (next.some((item, index) => item !== items[index])) onReorder(next, String(source?.id))
  }
  return {
    sensors: withoutKeys ? pointerOnly : pointerAndKeys,
    plugins: withoutKeys ? silent : speaking,
    activeId,
    handleDragStart,
    handleDragEnd,
    handleDragCancel,
    DragDropProvider,
  }
}
