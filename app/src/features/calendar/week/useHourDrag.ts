import { type PointerEvent as ReactPointerEvent, type RefObject, useEffect, useRef, useState } from 'react'
import type { CalendarEntry } from '@/data/calendar'
import { followDrag } from '@/shared/utils/followDrag'
import { canMove } from '../event/saveEvent'
import { useHold } from '../useHold'

/** A point in the week: a day, and minutes since its midnight. */
export interface HourPoint {
  day: number
  time: number
}

export interface HourDrag {
  /** Missing while somebody drags over hours for a new event. */
  entry?: CalendarEntry
  from: HourPoint
  to: HourPoint
}

interface HourDragOptions {
  grid: RefObject<HTMLElement | null>
  entries: readonly CalendarEntry[]
  onCreate: (from: HourPoint, to: HourPoint) => void
  onMove: (entry: CalendarEntry, days: number, minutes: number) => void
  onOpen: (entry: CalendarEntry) => void
}

const step = 15
const threshold = 4

function pointAt(grid: HTMLElement, first: number, x: number, y: number): HourPoint {
  const { left, top, width, height } = grid.getBoundingClientRect()
  const place = Math.min(6, Math.max(0, Math.floor(((x - left) / width) * 7)))
  const time = Math.round((((y - top) / height) * 1440) / step) * step
  return { day: first + place, time: Math.min(1440, Math.max(0, time)) }
}

/**
 * Drags events to other hours and days, and over free hours for a new one. Escape gives up. Fingers only move events that
 * they have held.
 */
export function useHourDrag({ grid, entries, onCreate, onMove, onOpen }: HourDragOptions, first: number) {
  const [drag, setDrag] = useState<HourDrag | null>(null)
  const stop = useRef<() => void>(undefined)
  useEffect(() => () => stop.current?.(), [])
  const hold = useHold(grid)

  const press = (event: ReactPointerEvent) => {
    const { current } = grid
    if (!current || event.button !== 0) return
    const id = (event.target as HTMLElement).closest<HTMLElement>('[data-entry]')?.dataset.entry
    const entry = entries.find((candidate) => candidate.id === id)
    const isTouch = event.pointerType === 'touch'
    if (entry ? !canMove(entry) : isTouch) return
    const from = pointAt(current, first, event.clientX, event.clientY)
    let to = from
    let isMoving = false
    const move = ({ clientX, clientY }: PointerEvent) => {
      isMoving ||= Math.hypot(clientX - event.clientX, clientY - event.clientY) > threshold
      if (!isMoving) return
      const next = pointAt(current, first, clientX, clientY)
      to = entry ? next : { day: from.day, time: next.time }
      setDrag({ entry, from, to })
    }
    const drop = () => {
      stop.current?.()
      if (entry && isMoving) onMove(entry, to.day - from.day, to.time - from.time)
      if (!entry) {
        const start = Math.min(from.time, to.time)
        const end = Math.max(from.time, to.time)
        onCreate({ day: from.day, time: start }, { day: from.day, time: end > start ? end : start + 60 })
      }
    }
    let release: (() => void) | undefined
    stop.current = () => {
      release?.()
      setDrag(null)
      // The click that ends a drag opens nothing.
      if (isMoving) window.addEventListener('click', swallow, { capture: true, once: true })
      setTimeout(() => window.removeEventListener('click', swallow, true))
    }
    hold(event, () => {
      if (isTouch) setDrag({ entry, from, to })
      release = followDrag({ onMove: move, onDrop: drop, onCancel: () => stop.current?.() })
    })
  }
  const open = (target: EventTarget) => {
    const id = (target as HTMLElement).closest<HTMLElement>('[data-entry]')?.dataset.entry
    const entry = entries.find((candidate) => candidate.id === id)
    if (entry) onOpen(entry)
  }
  return { drag, press, open }
}

const swallow = (event: Event) => event.stopPropagation()
