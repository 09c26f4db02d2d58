import {
  type MouseEvent as ReactMouseEvent,
  type PointerEvent as ReactPointerEvent,
  type RefObject,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { type CalendarEntry, movedBy } from '@/data/calendar'
import { followDrag } from '@/shared/utils/followDrag'
import { entryOfDraft, newDraft } from '../event/eventDraft'
import { canMove } from '../event/saveEvent'
import { useHold } from '../useHold'

interface DayDragOptions {
  grid: RefObject<HTMLElement | null>
  entries: readonly CalendarEntry[]
  onCreate: (first: number, last: number) => void
  onOpen: (entry: CalendarEntry) => void
  onMove: (entry: CalendarEntry, days: number, edge?: 'end') => void
}

interface Drag {
  /** Missing while somebody drags over days for a new event. */
  entry?: CalendarEntry
  edge?: 'end'
  from: number
  to: number
}

/** Pixels at the end of a bar by which it gets longer. */
const edgeWidth = 9
/** A hand that only clicks moves less. */
const threshold = 4

/** The day below the pointer; days outside the grid count as its nearest. */
function dayAt(grid: HTMLElement, x: number, y: number): number | null {
  const rows = [...grid.querySelectorAll<HTMLElement>('[data-start]')]
  const row = rows.find((candidate) => y < candidate.getBoundingClientRect().bottom) ?? rows.at(-1)
  if (!row) return null
  const { left, width } = row.getBoundingClientRect()
  const place = Math.min(6, Math.max(0, Math.floor(((x - left) / width) * 7)))
  return Number(row.dataset.start) + place
}

const shift = ({ entry, edge, from, to }: Drag): CalendarEntry | null => {
  if (!entry) return entryOfDraft(newDraft(Math.min(from, to), Math.max(from, to)), [])
  if (!edge) return movedBy(entry, to - from)
  return { ...entry, last: Math.max(entry.first, entry.last + to - from), days: undefined }
}

/**
 * Drags events to other days, their ends to make them longer, and over free days for a new one. Escape gives up.
 * Fingers only move events that they have held: their other ways scroll.
 */
export function useDayDrag({ grid, entries, onCreate, onOpen, onMove }: DayDragOptions) {
  const [drag, setDrag] = useState<Drag | null>(null)
  const stop = useRef<() => void>(undefined)
  /** The click that ends a drag opens nothing. */
  const wasDragged = useRef(false)
  useEffect(() => () => stop.current?.(), [])
  const hold = useHold(grid)

  const entryAt = (target: EventTarget) => {
    const id = (target as HTMLElement).closest<HTMLElement>('[data-entry]')?.dataset.entry
    return entries.find((entry) => entry.id === id)
  }

  const press = (event: ReactPointerEvent) => {
    wasDragged.current = false
    const target = event.target as HTMLElement
    const entry = entryAt(target)
    const isTouch = event.pointerType === 'touch'
    if (event.button !== 0 || (isTouch && !entry) || !grid.current) return
    if (entry ? !canMove(entry) : !target.closest('.cal-day') || target.closest('button')) return
    const from = dayAt(grid.current, event.clientX, event.clientY)
    if (from === null) return
    const bar = target.closest<HTMLElement>('[data-ends]')
    const isAtEnd = bar && bar.getBoundingClientRect().right - event.clientX < edgeWidth
    const edge = isAtEnd && !isTouch && entry?.source === 'schedule' ? 'end' : undefined
    let to = from

    const move = ({ clientX, clientY }: PointerEvent) => {
      const hasMoved = Math.hypot(clientX - event.clientX, clientY - event.clientY) > threshold
      if (!wasDragged.current && !hasMoved) return
      wasDragged.current = true
      to = (grid.current && dayAt(grid.current, clientX, clientY)) ?? to
      setDrag((current) => (current?.to === to ? current : { entry, edge, from, to }))
    }
    const drop = () => {
      stop.current?.()
      if (!wasDragged.current) return
      if (entry) onMove(entry, to - from, edge)
      else onCreate(Math.min(from, to), Math.max(from, to))
    }
    let release: (() => void) | undefined
    stop.current = () => {
      release?.()
      setDrag(null)
    }
    hold(event, () => {
      // A held event shows that it can be moved now.
      if (isTouch) setDrag({ entry, edge, from, to })
      release = followDrag({ onMove: move, onDrop: drop, onCancel: () => stop.current?.() })
    })
  }

  const click = ({ target, clientX, clientY }: ReactMouseEvent) => {
    if (wasDragged.current) {
      wasDragged.current = false
      return
    }
    const entry = entryAt(target)
    const element = target as HTMLElement
    if (entry) onOpen(entry)
    else if (grid.current && element.closest('.cal-day') && !element.closest('button')) {
      const day = dayAt(grid.current, clientX, clientY)
      if (day !== null) onCreate(day, day)
    }
  }

  const shown = useMemo(() => {
    const moved = drag && shift(drag)
    if (!moved) return entries
    return [...entries.filter(({ id }) => id !== moved.id), moved]
  }, [drag, entries])
  return { press, click, entries: shown, activeId: drag?.entry?.id }
}
