import { type PointerEvent, type RefObject, useEffect, useRef, useState } from 'react'
import {
  type BoardView,
  type Box,
  boundsOf,
  boxOf,
  type Point,
  resizeTo,
  rotationTo,
  toBoard,
  zoomAt,
} from '@/data/preproduction/moodboard'
import type { MoodboardItem } from '@/data/records/moodboardItems'

export type BoardTool = 'select' | 'hand'

export interface Handle {
  kind: 'corner' | 'turn'
  x: 1 | -1
  y: 1 | -1
}

interface GestureOptions {
  board: RefObject<HTMLElement | null>
  items: readonly MoodboardItem[]
  view: BoardView
  setView: (change: (view: BoardView) => BoardView) => void
  tool: BoardTool
  selected: ReadonlySet<string>
  setSelected: (ids: ReadonlySet<string>) => void
  onChange: (boxes: ReadonlyMap<string, Box>) => void
}

type Gesture =
  | { kind: 'pan'; last: Point }
  | { kind: 'pinch' }
  | { kind: 'move'; from: Point; start: ReadonlyMap<string, Box>; hasMoved: boolean }
  | { kind: 'handle'; handle: Handle; id: string; start: Box }
  | { kind: 'frame'; from: Point; before: ReadonlySet<string> }

/** Less is a click. */
const clickRadius = 4

/**
 * Moving, sizing and turning things on a board, with mouse, finger or pen. Nothing is saved until the hand lets go: then
 * it is one step.
 */
export function useBoardGestures(options: GestureOptions) {
  const { board, items, view, setView, tool, selected, setSelected, onChange } = options
  const gesture = useRef<Gesture | null>(null)
  const pointers = useRef(new Map<number, Point>())
  const isSpaceDown = useRef(false)
  const [moving, setMoving] = useState<ReadonlyMap<string, Box>>(new Map())
  const [frame, setFrame] = useState<{ from: Point; to: Point } | null>(null)

  const placeOf = (event: { clientX: number; clientY: number }): Point => {
    const edge = board.current?.getBoundingClientRect()
    return { x: event.clientX - (edge?.left ?? 0), y: event.clientY - (edge?.top ?? 0) }
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: refs and setters stay the same
  useEffect(() => {
    const element = board.current
    const handleWheel = (event: WheelEvent) => {
      event.preventDefault()
      if (event.ctrlKey || event.metaKey) {
        const at = placeOf(event)
        setView((now) => zoomAt(now, Math.exp(-event.deltaY / 200), at))
      } else setView((now) => ({ ...now, panX: now.panX - event.deltaX, panY: now.panY - event.deltaY }))
    }
    const handleKey = (event: KeyboardEvent) => {
      if (event.key === ' ') isSpaceDown.current = event.type === 'keydown'
    }
    // React listens passively, and the page would scroll along.
    element?.addEventListener('wheel', handleWheel, { passive: false })
    window.addEventListener('keydown', handleKey)
    window.addEventListener('keyup', handleKey)
    return () => {
      element?.removeEventListener('wheel', handleWheel)
      window.removeEventListener('keydown', handleKey)
      window.removeEventListener('keyup', handleKey)
    }
  }, [])

  const cancel = () => {
    gesture.current = null
    setMoving(new Map())
    setFrame(null)
  }

  function handleDown(event: PointerEvent, id?: string, handle?: Handle) {
    if (event.button === 2) return
    event.stopPropagation()
    const at = placeOf(event)
    pointers.current.set(event.pointerId, at)
    board.current?.setPointerCapture(event.pointerId)
    if (pointers.current.size > 1) {
      cancel()
      gesture.current = { kind: 'pinch' }
      return
    }
    const isTouch = event.pointerType === 'touch'
    if (event.button === 1 || isSpaceDown.current || tool === 'hand' || (isTouch && !id))
      gesture.current = { kind: 'pan', last: at }
    else if (!id) gesture.current = { kind: 'frame', from: at, before: event.shiftKey ? selected : new Set() }
    else if (handle) {
      const item = items.find((other) => other.id === id)
      if (item) gesture.current = { kind: 'handle', handle, id, start: boxOf(item) }
    } else {
      const isChosen = selected.has(id)
      // A finger moves the view over what it hasn't chosen yet: boards are scrolled more often than rearranged.
      if (isTouch && !isChosen) {
        gesture.current = { kind: 'pan', last: at }
        setSelected(new Set([id]))
        return
      }
      const next = event.shiftKey
        ? new Set(isChosen ? [...selected].filter((other) => other !== id) : [...selected, id])
        : isChosen
          ? selected
          : new Set([id])
      setSelected(next)
      const start = new Map(items.filter((item) => next.has(item.id)).map((item) => [item.id, boxOf(item)]))
      gesture.current = { kind: 'move', from: toBoard(at, view), start, hasMoved: false }
    }
  }

  function handleMove(event: PointerEvent) {
    const before = pointers.current.get(event.pointerId)
    const now = gesture.current
    if (!before || !now) return
    const at = placeOf(event)
    if (now.kind === 'pinch') {
      const other = [...pointers.current].find(([id]) => id !== event.pointerId)?.[1]
      pointers.current.set(event.pointerId, at)
      if (!other) return
      const spread = (point: Point) => Math.max(1, Math.hypot(point.x - other.x, point.y - other.y))
      const middle = (point: Point) => ({ x: (point.x + other.x) / 2, y: (point.y + other.y) / 2 })
      const [from, to] = [middle(before), middle(at)]
      setView((current) => {
        const zoomed = zoomAt(current, spread(at) / spread(before), from)
        return { ...zoomed, panX: zoomed.panX + to.x - from.x, panY: zoomed.panY + to.y - from.y }
      })
      return
    }
    pointers.current.set(event.pointerId, at)
    const place = toBoard(at, view)
    if (now.kind === 'pan') {
      const step = { x: at.x - now.last.x, y: at.y - now.last.y }
      now.last = at
      setView((current) => ({ ...current, panX: current.panX + step.x, panY: current.panY + step.y }))
    } else if (now.kind === 'move') {
      const step = { x: place.x - now.from.x, y: place.y - now.from.y }
      now.hasMoved ||= Math.hypot(step.x, step.y) * view.scale > clickRadius
      if (now.hasMoved)
        setMoving(
          new Map([...now.start].map(([id, box]) => [id, { ...box, x: box.x + step.x, y: box.y + step.y }])),
        )
    } else if (now.kind === 'handle') {
      const { handle, id, start } = now
      const box =
        handle.kind === 'turn'
          ? { ...start, rotation: rotationTo(start, place, event.shiftKey) }
          : resizeTo(start, handle, place)
      setMoving(new Map([[id, box]]))
    } else {
      setFrame({ from: now.from, to: at })
      const [first, last] = [toBoard(now.from, view), place]
      const inside = items.filter((item) => {
        const bounds = boundsOf([boxOf(item)])
        return (
          bounds &&
          bounds.left < Math.max(first.x, last.x) &&
          bounds.right > Math.min(first.x, last.x) &&
          bounds.top < Math.max(first.y, last.y) &&
          bounds.bottom > Math.min(first.y, last.y)
        )
      })
      setSelected(new Set([...now.before, ...inside.map(({ id }) => id)]))
    }
  }

  function handleUp(event: PointerEvent) {
    const now = gesture.current
    const isClick = now?.kind === 'frame' && !frame
    pointers.current.delete(event.pointerId)
    if (now?.kind === 'pinch' && pointers.current.size) return
    if (moving.size && event.type === 'pointerup') onChange(moving)
    if (isClick && now?.kind === 'frame') setSelected(now.before)
    cancel()
  }

  return { moving, frame, handleDown, handleMove, handleUp, cancel }
}
