import { PointerActivationConstraints } from '@dnd-kit/dom'
import { move } from '@dnd-kit/helpers'
import { type DragDropEventHandlers, DragDropProvider, KeyboardSensor, PointerSensor } from '@dnd-kit/react'
import { type ComponentProps, useState } from 'react'

interface SortableListOptions<Item extends { id: string }> {
  items?: readonly Item[]
  onReorder: (items: Item[]) => void
  /** For entries whose keys do something else, such as tabs; offer another way then. */
  withoutKeys?: boolean
}

type Sensors = ComponentProps<typeof DragDropProvider>['sensors']

// Clicks on an item still work: a drag starts only after 8 pixels, by touch after a short hold.
const pointer = PointerSensor.configure({
  activationConstraints: (event) =>
    event.pointerType === 'touch'
      ? [new PointerActivationConstraints.Delay({ value: 250, tolerance: 5 })]
      : [new PointerActivationConstraints.Distance({ value: 8 })],
})
const pointerOnly: Sensors = [pointer]
const pointerAndKeys: Sensors = [pointer, KeyboardSensor]

/** Order by dragging, for the parts in `SortableItem`; import it only where something is dragged. */
export function useSortableList<Item extends { id: string }>({
  items = [],
  onReorder,
  withoutKeys = false,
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
    sensors: withoutKeys ? pointerOnly : pointerAndKeys,
    activeId,
    handleDragStart,
    handleDragEnd,
    handleDragCancel,
    DragDropProvider,
  }
}
