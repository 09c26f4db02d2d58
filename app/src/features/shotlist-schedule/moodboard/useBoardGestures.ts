/*
 * Turns pointer events on the board into one gesture at a time: panning, framing, moving, resizing
 * or turning. handleDown decides which one it is and keeps the boxes as they were, handleMove
 * works out new boxes from those, and handleUp hands them to onChange. Until then they live in
 * moving, which is meant to be drawn in place of the saved boxes. useCanvasGestures follows the
 * pointers and changes the view; a second finger ends the gesture and may begin a twist.
 */
import { type PointerEvent, type RefObject, useRef, useState } from 'react'
import {
  type BoardView,
  type Box,
  boundsBetween,
  boundsOf,
  boxOf,
  doMeet,
  type Point,
  resizeTo,
  rotationTo,
  toBoard,
} from '@/data/preproduction/moodboard'
import type { MoodboardItem } from '@/data/records/moodboardItems'
import { useCanvasGestures } from '@/shared/hooks/ui/useCanvasGestures'

export type BoardTool = 'select' | 'hand'

/**
 * Which part of an item was pressed. For a corner, x and y name the side, -1 being left or top;
 * for turning they are not read.
 */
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
  canMove: boolean
  selected: ReadonlySet<string>
  setSelected: (ids: ReadonlySet<string>) => void
  onChange: (boxes: ReadonlyMap<string, Box>) => void
}

/**
 * Each start holds boxes as they were at the press, so every move is reckoned from there and
 * rounding does not add up. The from of a move is in board coordinates, that of a frame in those
 * of the element.
 */
type Gesture =
  | { kind: 'pan' }
  | { kind: 'twist'; id: string; start: Box }
  | { kind: 'move'; from: Point; start: ReadonlyMap<string, Box>; hasMoved: boolean }
  | { kind: 'handle'; handle: Handle; id: string; start: Box }
  | { kind: 'frame'; from: Point; before: ReadonlySet<string> }

/** How far a pointer moves, in pixels, before it drags: less is a click. */
const clickRadius = 4

/**
 * Moving, sizing and turning things on a board, with mouse, finger or pen. Nothing is saved until the hand lets go: then
 * it is one step.
 */
export function useBoardGestures(options: GestureOptions) {
  const { board, items, view, setView, tool, canMove, selected, setSelected, onChange } = options
  // A ref, because the next event may come before a render and must already see the gesture. What
  // has to be drawn is state.
  const gesture = useRef<Gesture | null>(null)
  const [moving, setMoving] = useState<ReadonlyMap<string, Box>>(new Map())
  const [frame, setFrame] = useState<{ from: Point; to: Point } | null>(null)
  const hands = useCanvasGestures({
    element: board,
    changeView: setView,
    onTwist: (degrees) => {
      const now = gesture.current
      if (now?.kind !== 'twist') return
      // Adding 360 before the remainder keeps a turn to the left from going below zero: 10 degrees
      // turned by -30 gives 340.
      const rotation = (now.start.rotation + degrees + 360) % 360
      setMoving(new Map([[now.id, { ...now.start, rotation }]]))
    },
  })

  const cancel = () => {
    gesture.current = null
    setMoving(new Map())
    setFrame(null)
  }

  function handleDown(event: PointerEvent, id?: string, handle?: Handle) {
    if (event.button === 2) return
    event.stopPropagation()
    // Has to be read before cancel empties the ref, as the twist below needs to know what the
    // first finger held.
    const before = gesture.current
    if (!hands.press(event)) {
      cancel()
      // Two fingers turn a picture if one of them came down on it, and it was chosen before.
      const held = before?.kind === 'move' && before.start.size === 1 ? [...before.start][0] : undefined
      // What the first finger held goes before what the second one touched.
      const item = items.find((other) => other.id === (held?.[0] ?? id))
      if (item && selected.size === 1 && selected.has(item.id))
        gesture.current = { kind: 'twist', id: item.id, start: boxOf(item) }
      return
    }
    const at = hands.placeOf(event)
    const isTouch = event.pointerType === 'touch'
    // The order matters: a wish to move the view wins over handles and items, so the hand tool
    // pans wherever it is pressed. A finger on empty ground pans too, where a mouse draws a frame.
    if (hands.wantsView(event) || tool === 'hand' || (isTouch && !id)) gesture.current = { kind: 'pan' }
    else if (!id) gesture.current = { kind: 'frame', from: at, before: event.shiftKey ? selected : new Set() }
    else if (handle) {
      const item = items.find((other) => other.id === id)
      if (item) gesture.current = { kind: 'handle', handle, id, start: boxOf(item) }
    } else {
      const isChosen = selected.has(id)
      // A finger moves the view over what it hasn't chosen yet: boards are scrolled more often than rearranged.
      if (!canMove || (isTouch && !isChosen)) {
        gesture.current = { kind: 'pan' }
        setSelected(new Set([id]))
        return
      }
      // Shift adds an item or takes it out again. Without Shift, pressing a chosen item keeps the
      // whole selection, so that several can be dragged together.
      const next = event.shiftKey
        ? new Set(isChosen ? [...selected].filter((other) => other !== id) : [...selected, id])
        : isChosen
          ? selected
          : new Set([id])
      setSelected(next)
      // Reads next, since selected keeps its old value until the next render.
      const start = new Map(items.filter((item) => next.has(item.id)).map((item) => [item.id, boxOf(item)]))
      gesture.current = { kind: 'move', from: toBoard(at, view), start, hasMoved: false }
    }
  }

  function handleMove(event: PointerEvent) {
    const by = hands.follow(event)
    const now = gesture.current
    if (!by || !now) return
    const at = hands.placeOf(event)
    const place = toBoard(at, view)
    if (now.kind === 'pan') hands.panBy(by.x, by.y)
    else if (now.kind === 'move') {
      const step = { x: place.x - now.from.x, y: place.y - now.from.y }
      // The step is in board units, so the scale turns it into pixels: 10 units at scale 0.5 are 5
      // pixels, which is a drag. Once true it stays true, so an item can be dragged back to where
      // it began.
      now.hasMoved ||= Math.hypot(step.x, step.y) * view.scale > clickRadius
      if (now.hasMoved) {
        setMoving(
          new Map([...now.start].map(([id, box]) => [id, { ...box, x: box.x + step.x, y: box.y + step.y }])),
        )
      }
    } else if (now.kind === 'handle') {
      const { handle, id, start } = now
      const box =
        handle.kind === 'turn'
          ? { ...start, rotation: rotationTo(start, place, event.shiftKey) }
          : resizeTo(start, handle, place)
      setMoving(new Map([[id, box]]))
    } else if (now.kind === 'frame') {
      // The frame is drawn in element coordinates but compared with the items in board
      // coordinates. The selection is built from before each time, so items that the frame leaves
      // again drop out.
      setFrame({ from: now.from, to: at })
      const area = boundsBetween(toBoard(now.from, view), place)
      const inside = items.filter((item) => {
        const bounds = boundsOf([boxOf(item)])
        return bounds && doMeet(bounds, area)
      })
      setSelected(new Set([...now.before, ...inside.map(({ id }) => id)]))
    }
  }

  function handleUp(event: PointerEvent) {
    const now = gesture.current
    // A frame is set by the first move, so none here means the pointer was only pressed.
    const isClick = now?.kind === 'frame' && !frame
    if (!hands.release(event)) return
    // Something was really moved, and the pointer was lifted. Any other ending, such as
    // pointercancel, throws the new boxes away.
    if (moving.size && event.type === 'pointerup') onChange(moving)
    // A click on empty ground clears the selection, or keeps it with Shift.
    if (isClick && now?.kind === 'frame') setSelected(now.before)
    cancel()
  }

  return { moving, frame, handleDown, handleMove, handleUp, cancel }
}
