import { type PointerEvent as ReactPointerEvent, useCallback, useRef, useState } from 'react'

/** Rows that a mouse took from the list. */
export interface RowDrag {
  ids: readonly string[]
  x: number
  y: number
  /** False once the button was let go: what shows the targets may load longer than that. */
  isHeld: () => boolean
}

/**
 * A mouse that leaves the row on which it was pressed takes the entry along, or all that are selected. Within the
 * row it marks text, as everywhere. Touches scroll.
 */
export function useRowDrag(selectedIds: ReadonlySet<string>) {
  const [drag, setDrag] = useState<RowDrag | null>(null)
  const selected = useRef(selectedIds)
  selected.current = selectedIds

  const handlePointerDown = useCallback((event: ReactPointerEvent) => {
    const row = (event.target as Element).closest<HTMLElement>('[data-row-id]')
    const isPlain = !event.shiftKey && !event.ctrlKey && !event.metaKey && event.button === 0
    if (!row?.dataset.rowId || event.pointerType !== 'mouse' || !isPlain) return
    const id = row.dataset.rowId
    const { left, right, top, bottom } = row.getBoundingClientRect()
    const moves = new AbortController()
    let isHeld = true
    const end = () => {
      isHeld = false
      moves.abort()
    }
    for (const type of ['pointerup', 'pointercancel']) window.addEventListener(type, end, { once: true })
    window.addEventListener(
      'pointermove',
      ({ clientX: x, clientY: y, buttons }) => {
        if (!(buttons & 1)) return end()
        if (x >= left && x <= right && y >= top && y <= bottom) return
        moves.abort()
        const ids = selected.current.has(id) ? [...selected.current] : [id]
        setDrag({ ids, x, y, isHeld: () => isHeld })
      },
      { signal: moves.signal },
    )
  }, [])
  return { drag, endDrag: useCallback(() => setDrag(null), []), handlePointerDown }
}
