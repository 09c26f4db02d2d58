/*
 * Turns pointer events on the plan's canvas into selecting, moving, turning, placing, spanning and
 * panning. handleDown picks one gesture by tool, button and what lies under the pointer;
 * handleMove previews it in the stage's motion; handleUp clears the preview and reports the
 * outcome through the callbacks. The shared canvas hook follows the pressed pointers and the view,
 * and a second finger replaces the running gesture with a twist. The handlers are created once and
 * read the options through a ref, so tool, selection and nodes are those of the last render.
 */
import { type MouseEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { computeSnap, formatDistance, gridStep } from '@/data/preproduction/floorplan'
import {
  boundsBetween,
  boundsOf,
  doMeet,
  type Point,
  rotationTo,
  toBoard,
} from '@/data/preproduction/moodboard'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { type CanvasGestures, useCanvasGestures } from '@/shared/hooks/ui/useCanvasGestures'
import { turnHandle } from './drawing/drawThing'
import { findNodeAt } from './drawing/findNodeAt'
import { drawingOf, type Pose, radians } from './drawing/frame'
import type { PlanStage } from './drawing/usePlanStage'
import type { WallDrawing } from './useWallDrawing'

/** "draw" follows corners, "room" and "span" take two points. */
export type PlanMode = 'select' | 'hand' | 'place' | 'draw' | 'room' | 'span'

interface GestureOptions {
  stage: PlanStage
  walls: WallDrawing
  /** Things that can be grabbed: not those on hidden or locked layers, nor those that somebody else holds. */
  nodes: readonly FloorPlanNode[]
  ppm: number
  mode: PlanMode
  selected: ReadonlySet<string>
  snapsToGrid: boolean
  canEdit: boolean
  /** What was spanned stays on screen until the next press or tool. */
  keepsSpan: boolean
  onSelect: (ids: ReadonlySet<string>) => void
  onMove: (poses: ReadonlyMap<string, Pose>) => void
  onPlace: (at: Point) => void
  onSpan: (from: Point, to: Point) => void
  /** Somebody asks what can be done with a thing; the place is one on the canvas. */
  onMenu: (at: Point, node: FloorPlanNode) => void
}

/**
 * At most one gesture runs, and null means none. A move keeps the poses from the press in start,
 * so that each step is reckoned from there and rounding does not add up; lead is the key of the
 * thing under the pointer, whose snapping the others follow.
 */
type Gesture =
  | { kind: 'pan'; moved: number; node: FloorPlanNode | null }
  | { kind: 'twist'; node: FloorPlanNode }
  | { kind: 'move'; from: Point; start: ReadonlyMap<string, Pose>; lead: string; hasMoved: boolean }
  | { kind: 'turn'; node: FloorPlanNode }
  | { kind: 'span'; from: Point }
  | { kind: 'frame'; from: Point; before: ReadonlySet<string> }

const clickRadius = 4
const touchReach = 22
const mouseReach = 4
const longPress = 500
/**
 * In plan units, unlike the reaches above, which are pixels. markAt takes the larger of the two:
 * at scale 0.5 a finger reaches 22 / 0.5 = 44 units, at scale 2 only 11, so there 14 counts.
 */
const markRadius = 14

/** Hands on a plan: mouse, pen and fingers. Records change when they let go, in one step. */
export function usePlanGestures(options: GestureOptions) {
  const latest = useRef(options)
  latest.current = options
  // The canvas hook wants a twist callback before the gestures exist, and they in turn need its
  // hands; this ref closes the circle and is filled below.
  const twist = useRef<(degrees: number) => void>(() => {})
  const { stage } = options
  const hands = useCanvasGestures({
    element: stage.canvas,
    changeView: (change) => {
      stage.motion.view = change(stage.motion.view)
      stage.redraw()
    },
    onTwist: (degrees) => twist.current(degrees),
  })
  // Created once, so that a gesture under way and its timer survive renders. The stage and hands
  // are those of the first render; whatever can change must be read through latest.
  const [gestures] = useState(() => createGestures(latest, hands))
  twist.current = gestures.twist
  useEffect(() => {
    const element = stage.canvas.current
    // The click that follows a finger's leaving would close the menu that its long press has opened.
    const handleTouchEnd = (event: TouchEvent) => gestures.endsLongPress() && event.preventDefault()
    element?.addEventListener('touchend', handleTouchEnd, { passive: false })
    return () => element?.removeEventListener('touchend', handleTouchEnd)
  }, [stage, gestures])
  return gestures
}

function createGestures(latest: { current: GestureOptions }, hands: CanvasGestures) {
  const { stage } = latest.current
  const { motion, redraw } = stage
  let gesture: Gesture | null = null
  let pressTimer = 0
  let hasPressedLong = false

  const toPlan = (at: Point) => toBoard(at, motion.view)
  // With a gridStep of 0.5 and 100 units per metre the step is 50: x = 130 becomes round(2.6) × 50
  // = 150. The step is asked for anew each time, as it depends on the zoom.
  const toGrid = (point: Point): Point => {
    const { snapsToGrid, ppm } = latest.current
    if (!snapsToGrid) return point
    const step = gridStep(motion.view.scale, ppm) * ppm
    return { x: Math.round(point.x / step) * step, y: Math.round(point.y / step) * step }
  }
  // Ends the gesture and its preview but leaves motion.draft alone: handleUp still reads the span
  // from it afterwards, and a kept span stays visible. While the plan is playing, the poses are
  // left in place too.
  const clear = () => {
    gesture = null
    window.clearTimeout(pressTimer)
    motion.guides = []
    motion.frame = null
    if (!motion.isPlaying) motion.poses.clear()
    redraw()
  }
  /** What a hand can take; pictures below the plan are mostly fixed there. */
  const thingAt = (point: Point, reach: number, isFixed = false) => {
    const { nodes, ppm } = latest.current
    const takable = nodes.filter(({ properties }) => !!properties.isLocked === isFixed)
    return findNodeAt(takable, point, reach, ppm)
  }
  const reachOf = ({ pointerType }: Pick<PointerEvent, 'pointerType'>) =>
    (pointerType === 'touch' ? touchReach : mouseReach) / motion.view.scale

  /** Spans are told in words while they are drawn: a distance, or the sides of a room. */
  const showSpan = (from: Point, to: Point) => {
    const { ppm, mode } = latest.current
    const format = (units: number) => formatDistance(Math.abs(units), ppm, document.documentElement.lang)
    const width = to.x - from.x
    const depth = to.y - from.y
    const isRoom = mode === 'room'
    const label = isRoom ? `${format(width)} × ${format(depth)}` : format(Math.hypot(width, depth))
    motion.draft = { points: [from, to], label, isRoom }
  }

  const markAt = (point: Point, reach: number): { node: FloorPlanNode; index: number } | null => {
    for (const node of latest.current.nodes) {
      if (!latest.current.selected.has(node.id)) continue
      const index = (node.properties.keyframes ?? []).findLastIndex(
        (mark) => Math.hypot(mark.x - point.x, mark.y - point.y) < Math.max(markRadius, reach),
      )
      if (index >= 0) return { node, index }
    }
    return null
  }
  const single = () => {
    const { nodes, selected } = latest.current
    return selected.size === 1 ? nodes.find(({ id }) => selected.has(id)) : undefined
  }
  // The handle sits above the thing's middle and turns with it. y grows downwards, so rotation 0
  // puts it at y − distance and rotation 90 at x + distance. turnHandle is divided by the scale to
  // stay equally many pixels away at any zoom.
  const isOnTurnHandle = (node: FloorPlanNode, { x, y }: Point, reach: number) => {
    const distance = drawingOf(node, false, latest.current.ppm).height / 2 + turnHandle / motion.view.scale
    const angle = radians(node.rotation)
    const handle = { x: node.x + Math.sin(angle) * distance, y: node.y - Math.cos(angle) * distance }
    return Math.hypot(handle.x - x, handle.y - y) < Math.max(reach, 10 / motion.view.scale)
  }
  const openMenu = (at: Point, node: FloorPlanNode) => {
    latest.current.onSelect(new Set([node.id]))
    latest.current.onMenu(at, node)
  }

  /** A second finger has come: both turn what is chosen, if one of them came down on it. */
  function beginPinch() {
    const { canEdit, ppm, mode } = latest.current
    clear()
    const node = canEdit && mode === 'select' ? single() : undefined
    const reach = touchReach / motion.view.scale
    if (node && hands.places().some((place) => findNodeAt([node], toPlan(place), reach, ppm)))
      gesture = { kind: 'twist', node }
  }

  function handleDown(event: PointerEvent) {
    if (!hands.press(event)) return beginPinch()
    const { mode, nodes, selected, canEdit, onSelect } = latest.current
    const at = hands.placeOf(event)
    const isTouch = event.pointerType === 'touch'
    if (event.button === 2) return
    if (motion.isPlaying) {
      // Has to be false before clear(), which would otherwise keep the poses; the press then goes
      // on with the plan at rest.
      motion.isPlaying = false
      clear()
    }
    const point = toPlan(at)
    const pan = (node: FloorPlanNode | null = null) => {
      gesture = { kind: 'pan', moved: 0, node }
    }
    // Placing and drawing begin as a pan too: handleUp takes it for a click if it hardly moved, so
    // one tool can both shift the view and set points.
    if (hands.wantsView(event) || mode === 'hand' || mode === 'place' || mode === 'draw') return pan()
    if (mode === 'span' || mode === 'room') {
      motion.draft = null
      gesture = { kind: 'span', from: toGrid(point) }
      return
    }
    const reach = reachOf(event)
    const chosen = canEdit ? single() : undefined
    if (chosen && !chosen.properties.isLocked && isOnTurnHandle(chosen, point, reach)) {
      gesture = { kind: 'turn', node: chosen }
      return
    }
    const mark = canEdit ? markAt(point, reach) : null
    if (mark) {
      const { x = 0, y = 0, rotation = 0 } = mark.node.properties.keyframes?.[mark.index] ?? {}
      // A mark travels under its thing's id and its own index, such as "a1/2" for the third mark,
      // and onMove receives the same key.
      const key = `${mark.node.id}/${mark.index}`
      const start = new Map([[key, { x, y, rotation }]])
      gesture = { kind: 'move', from: point, start, lead: key, hasMoved: false }
      return
    }
    const node = thingAt(point, reach)
    if (isTouch) {
      pressTimer = window.setTimeout(() => {
        clear()
        if (!node) return
        // Tells the touchend listener to swallow the click. clear() has already ended the gesture,
        // so lifting the finger does not change the selection again.
        hasPressedLong = true
        openMenu(at, node)
      }, longPress)
    }
    // One finger moves the view, or things that are selected already.
    if (isTouch && !(node && selected.has(node.id))) return pan(node)
    if (!node) {
      gesture = { kind: 'frame', from: point, before: event.shiftKey ? selected : new Set() }
      return
    }
    // Shift toggles: with a and b selected, a press on b leaves a. Without Shift, a selected thing
    // keeps the whole set, so that a group can be dragged by one of its members.
    const next = event.shiftKey
      ? new Set(selected.has(node.id) ? [...selected].filter((id) => id !== node.id) : [...selected, node.id])
      : selected.has(node.id)
        ? selected
        : new Set([node.id])
    if (next !== selected) onSelect(next)
    if (!canEdit) return pan(node)
    // Taken from next, because the selection in latest changes only with the next render. Locked
    // things stay where they are even when selected.
    const start = new Map(
      nodes
        .filter(({ id, properties }) => next.has(id) && !properties.isLocked)
        .map(({ id, x, y, rotation }) => [id, { x, y, rotation }]),
    )
    gesture = { kind: 'move', from: point, start, lead: node.id, hasMoved: false }
  }

  function hover(event: PointerEvent) {
    const { mode, walls } = latest.current
    const point = toPlan(hands.placeOf(event))
    if (mode === 'draw') walls.hover(toGrid(point), event.shiftKey)
    const found =
      mode === 'select' && event.pointerType === 'mouse' ? (thingAt(point, reachOf(event))?.id ?? null) : null
    if (found === motion.hovered) return
    motion.hovered = found
    redraw()
  }

  function drag(now: Gesture & { kind: 'move' }, point: Point, isFree: boolean) {
    const dx = point.x - now.from.x
    const dy = point.y - now.from.y
    if (!now.hasMoved && Math.hypot(dx, dy) * motion.view.scale < clickRadius) return
    now.hasMoved = true
    window.clearTimeout(pressTimer)
    const lead = now.start.get(now.lead)
    // The lead is missing if a Shift press has just deselected it; then nothing moves.
    if (!lead) return
    const wanted = toGrid({ x: lead.x + dx, y: lead.y + dy })
    const others = latest.current.nodes.filter(({ id }) => !now.start.has(id))
    const snap = computeSnap({ id: now.lead, ...wanted }, others, motion.view.scale, isFree)
    motion.guides = snap.guides
    // Everything shifts by the lead's snapped offset, so a group keeps its shape: a lead at 100
    // that snaps to 132 takes a thing at 40 to 72.
    for (const [id, pose] of now.start)
      motion.poses.set(id, { ...pose, x: pose.x + snap.x - lead.x, y: pose.y + snap.y - lead.y })
  }

  function choose(now: Gesture & { kind: 'frame' }, point: Point) {
    const { nodes, ppm, onSelect } = latest.current
    const area = boundsBetween(now.from, point)
    motion.frame = area
    const inside = nodes.filter((node) => {
      if (node.properties.isLocked) return false
      const { width, height } = drawingOf(node, false, ppm)
      // A node's x and y are its middle, while the box starts at its upper left corner: 40 wide at
      // x = 100 begins at 80.
      const box = { ...node, x: node.x - width / 2, y: node.y - height / 2, width, height }
      const bounds = boundsOf([box])
      return bounds && doMeet(bounds, area)
    })
    // Built from before on each move, not from the current selection, so that things drop out
    // again when the frame shrinks.
    onSelect(new Set([...now.before, ...inside.map(({ id }) => id)]))
  }

  function handleMove(event: PointerEvent) {
    const by = hands.follow(event)
    if (!by) return hands.places().length ? undefined : hover(event)
    const now = gesture
    if (!now) return
    const point = toPlan(hands.placeOf(event))
    if (now.kind === 'pan') {
      // Adds up the path, not the distance from the press: 3 pixels out and 3 back make 6 and
      // count as a pan.
      now.moved += Math.hypot(by.x, by.y)
      // A first small tremble is no wish to move.
      if (now.moved <= clickRadius) return
      window.clearTimeout(pressTimer)
      return hands.panBy(by.x, by.y)
    }
    if (now.kind === 'span') showSpan(now.from, toGrid(point))
    else if (now.kind === 'turn') {
      const { x, y, rotation } = now.node
      const box = { x, y, width: 0, height: 0, rotation }
      motion.poses.set(now.node.id, { x, y, rotation: rotationTo(box, point, event.shiftKey) })
    } else if (now.kind === 'move') drag(now, point, event.ctrlKey || event.metaKey)
    else if (now.kind === 'frame') choose(now, point)
    redraw()
  }

  function handleUp(event: PointerEvent) {
    const { mode, walls, onSelect, onMove, onPlace, onSpan, keepsSpan } = latest.current
    const end = hands.release(event)
    if (!end) return
    const now = gesture
    const isDone = event.type === 'pointerup'
    // Copied before clear() empties the map. A cancelled pointer gets no farther than the check
    // for isDone, so its poses vanish without reaching the records.
    const poses = motion.poses.size && !motion.isPlaying ? new Map(motion.poses) : null
    const point = toPlan(hands.placeOf(event))
    clear()
    if (!now || !isDone) return
    if (now.kind === 'pan' && now.moved <= clickRadius) {
      if (mode === 'place') onPlace(toGrid(point))
      else if (mode === 'draw') walls.add(toGrid(point), event.shiftKey)
      else if (mode === 'select' && event.button !== 1) {
        const node = now.node ?? thingAt(point, 0, true)
        onSelect(new Set(node ? [node.id] : []))
      }
    } else if (now.kind === 'span' && motion.draft) {
      const [from, to] = motion.draft.points
      if (!keepsSpan) motion.draft = null
      if (from && to) onSpan(from, to)
    } else if (now.kind === 'frame') {
      const isClick =
        Math.hypot(point.x - now.from.x, point.y - now.from.y) * motion.view.scale <= clickRadius
      const behind = isClick && !now.before.size ? thingAt(point, 0, true) : null
      // A click takes back what its tiny frame has chosen; if the press kept no earlier selection,
      // it can take a locked thing beneath instead.
      if (isClick) onSelect(behind ? new Set([behind.id]) : now.before)
    } else if (poses) onMove(poses)
  }

  return {
    handleDown,
    handleMove,
    handleUp,
    /** The right mouse button; a long press and the menu key have ways of their own. */
    handleContextMenu(event: MouseEvent) {
      event.preventDefault()
      if (event.button !== 2 || latest.current.mode !== 'select') return
      const at = hands.placeOf(event)
      const point = toPlan(at)
      const node = thingAt(point, mouseReach / motion.view.scale) ?? thingAt(point, 0, true)
      if (node) openMenu(at, node)
    },
    twist(degrees: number) {
      if (gesture?.kind !== 'twist') return
      const { id, x, y, rotation } = gesture.node
      // 360 is added because % keeps a minus sign: 10 − 30 + 360 gives 340, and 350 + 20 + 360
      // gives 10. The degrees count from the rotation at the pinch's start, not from the last
      // pose.
      motion.poses.set(id, { x, y, rotation: (rotation + degrees + 360) % 360 })
      redraw()
    },
    /** Another tool was chosen. */
    cancel() {
      motion.draft = null
      clear()
    },
    /** Whether the finger that leaves now has opened a menu. */
    endsLongPress() {
      const wasLong = hasPressedLong
      hasPressedLong = false
      return wasLong
    },
  }
}
