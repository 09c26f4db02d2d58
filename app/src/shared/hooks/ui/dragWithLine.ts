import type { PointerEvent as ReactPointerEvent } from 'react'
import { followDrag } from '@/shared/utils/followDrag'

/** The line that shows where the dragged entry would land; as wide as the list unless it says otherwise. */
export interface DropLine {
  y: number
  left?: number
  width?: number
}

interface DragOptions<Drop extends DropLine> {
  /** The element within which things move. */
  list: HTMLElement
  /** Name of what is dragged, which follows the pointer. */
  label: string
  /** Finds where the entry would land; null where it can't go. */
  findDrop: (x: number, y: number) => Drop | null
  onDrop: (drop: Drop) => void
}

const startDistance = 4
/** The page scrolls along when the pointer is this near to the edge of the window. */
const edge = 70
const fastest = 16

/**
 * Drags an entry of a list, from the press on its handle. Whatever follows the pointer is drawn without React: a long
 * list must not render for each move. Escape puts the entry back.
 */
export function dragWithLine<Drop extends DropLine>(
  event: ReactPointerEvent<HTMLElement>,
  { list, label: name, findDrop, onDrop }: DragOptions<Drop>,
): void {
  const start = { x: event.clientX, y: event.clientY }
  const pointer = { ...start }
  const line = document.createElement('div')
  line.className = 'ui-drop-line'
  const label = document.createElement('div')
  label.className = 'ui-dragged ui-tooltip'
  label.textContent = name
  let drop: Drop | null = null
  let frame = 0
  event.preventDefault()

  const draw = () => {
    const top = Number.parseFloat(getComputedStyle(list).getPropertyValue('--sticky-end')) || 160
    const near = Math.max(top + edge - pointer.y, 0) || -Math.max(pointer.y - (window.innerHeight - edge), 0)
    if (near) window.scrollBy(0, -Math.sign(near) * Math.min(fastest, Math.abs(near) / 3))
    const box = list.getBoundingClientRect()
    const x = Math.min(Math.max(pointer.x, box.left + 60), box.right - 60)
    drop = findDrop(x, pointer.y)
    line.hidden = !drop
    if (drop) {
      const { y, left = box.left, width = box.width } = drop
      line.style.cssText = `top: ${y - 1}px; left: ${left}px; width: ${width}px`
    }
    label.style.transform = `translate(${pointer.x + 14}px, ${pointer.y + 10}px)`
    frame = requestAnimationFrame(draw)
  }
  const handleMove = (move: PointerEvent) => {
    pointer.x = move.clientX
    pointer.y = move.clientY
    if (frame || Math.hypot(pointer.x - start.x, pointer.y - start.y) < startDistance) return
    document.body.append(line, label)
    list.dataset.dragging = 'true'
    draw()
  }
  const finish = (isDropped: boolean) => {
    release()
    cancelAnimationFrame(frame)
    line.remove()
    label.remove()
    delete list.dataset.dragging
    if (isDropped && frame && drop) onDrop(drop)
  }
  const release = followDrag({
    onMove: handleMove,
    onDrop: () => finish(true),
    onCancel: () => finish(false),
  })
}
