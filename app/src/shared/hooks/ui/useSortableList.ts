import { PointerActivationConstraints } from '@dnd-kit/dom'
import { move } from '@dnd-kit/helpers'
import { type DragDropEventHandlers, DragDropProvider, KeyboardSensor, PointerSensor } from '@dnd-kit/react'
import { type ComponentProps, useState } from 'react'

interface SortableListOptions<Item extends { id: string }> {
  items?: readonly Item[]
  onReorder: (items: Item[]) => void
}

// Clicks on an item still work: a drag starts only after 8 pixels, by touch after a short hold.
const sensors: ComponentProps<typeof DragDropProvider>['sensors'] = [
  PointerSensor.configure({
    activationConstraints: (event) =>
      event.pointerType === 'touch'
        ? [new PointerActivationConstraints.Delay({ value: 250, tolerance: 5 })]
        : [new PointerActivationConstraints.Distance({ value: 8 })],
  }),
  KeyboardSensor,
]

/** Order by dragging, for the parts in `SortableItem`; import it only where something is dragged. */
export function useSortableList<Item extends { id: string }>({
  items = [],
  onReorder,
}: SortableListOptions<Item>) {
  const [activeId, setActiveId] = useState<string | null>(null)

  const handleDragStart: DragDropEventHandlers['onDragStart'] = ({ operation }) =>
    setActiveId(operation.source ? String(operation.source.id) : null)
  const handleDragCancel = () => setActiveId(null)
  const handleDragEnd: DragDropEventHandlers['onDragEnd'] = (event) => {
    setActiveId(null)
    if (event.canceled) return
    const next = move([...items], event)
    if (next.some((item, index) => item !== items[index])) onReorder(next)
  }
  return {
    sensors,
    activeId,
    handleDragStart,
    handleDragEnd,
    handleDragCancel,
    DragDropProvider,
  }
}
