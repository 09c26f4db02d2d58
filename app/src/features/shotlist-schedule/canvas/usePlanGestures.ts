import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react'
import { computeSnap, formatDistance, gridStep, snapToAngle } from '@/data/preproduction/floorplan'
import { type Point, rotationTo, toBoard, zoomAt } from '@/data/preproduction/moodboard'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { drawingOf, type Pose, turnHandle } from './drawPlan'
import { findNodeAt } from './findNodeAt'
import type { PlanStage } from './usePlanStage'

/** "draw" follows corners, "span" takes two points; both hand over what was drawn. */
export type PlanMode = 'select' | 'hand' | 'place' | 'draw' | 'span'

interface GestureOptions {
  stage: PlanStage
  /** Without those on hidden or locked layers. */
  nodes: readonly FloorPlanNode[]
  ppm: number
  mode: PlanMode
  selected: ReadonlySet<string>
  snapsToGrid: boolean
  isReadOnly: boolean
  /** What was spanned stays on screen until the next press or tool. */
  keepsSpan: boolean
  onSelect: (ids: ReadonlySet<string>) => void
  onMove: (poses: ReadonlyMap<string, Pose>) => void
  onPlace: (at: Point) => void
  onDrawn: (points: Point[]) => void
  /** Somebody asks what can be done with a thing; the place is one on the canvas. */
  onMenu: (at: Point, node: FloorPlanNode) => void
}

type Gesture =
  | { kind: 'pan'; last: Point; moved: number; node: FloorPlanNode | null }
  | { kind: 'pinch' }
  | { kind: 'move'; from: Point; start: ReadonlyMap<string, Pose>; lead: string; hasMoved: boolean }
  | { kind: 'turn'; node: FloorPlanNode }
  | { kind: 'span'; from: Point }

const clickRadius = 4
const touchReach = 22
const mouseReach = 4
const longPress = 500
const markRadius = 14

/** Hands on a plan: mouse, pen and fingers. Records change when they let go, in one step. */
export function usePlanGestures(options: GestureOptions) {
  const latest = useRef(options)
  latest.current = options
  const gesture = useRef<Gesture | null>(null)
  const pointers = useRef(new Map<number, Point>())
  const corners = useRef<Point[]>([])
  const isSpaceDown = useRef(false)
  const pressTimer = useRef(0)
  const hasPressedLong = useRef(false)

  const handlers = useRef<ReturnType<typeof createHandlers>>(null)
  function createHandlers() {
    const { stage } = latest.current
    const { motion, redraw } = stage
    const placeOf = (event: { clientX: number; clientY: number }): Point => {
      const edge = stage.canvas.current?.getBoundingClientRect()
      return { x: event.clientX - (edge?.left ?? 0), y: event.clientY - (edge?.top ?? 0) }
    }
    const toPlan = (at: Point) => toBoard(at, motion.view)
    const toGrid = (point: Point): Point => {
      const { snapsToGrid, ppm } = latest.current
      if (!snapsToGrid) return point
      const step = gridStep(motion.view.scale, ppm) * ppm
      return { x: Math.round(point.x / step) * step, y: Math.round(point.y / step) * step }
    }
    const clear = () => {
      gesture.current = null
      window.clearTimeout(pressTimer.current)
      motion.guides = []
      motion.poses.clear()
      redraw()
    }
    const lengthOf = (from: Point, to: Point) =>
      formatDistance(
        Math.hypot(to.x - from.x, to.y - from.y),
        latest.current.ppm,
        document.documentElement.lang,
      )

    /** A corner follows the last one in a usual direction, and meets the first one again. */
    const cornerAt = (at: Point, isFree: boolean): Point => {
      const last = corners.current.at(-1)
      const first = corners.current[0]
      const point = toGrid(toPlan(at))
      if (!last || isFree) return point
      const isClosing =
        corners.current.length > 2 &&
        first &&
        Math.hypot(first.x - point.x, first.y - point.y) * motion.view.scale < touchReach
      return isClosing ? first : snapToAngle(last, point.x, point.y)
    }
    const showDraft = (next?: Point) => {
      const points = next ? [...corners.current, next] : [...corners.current]
      const [from, to] = [points.at(-2), points.at(-1)]
      motion.draft = points.length ? { points, label: from && to ? lengthOf(from, to) : undefined } : null
      redraw()
    }
    const finishDrawing = () => {
      const drawn = corners.current
      corners.current = []
      motion.draft = null
      redraw()
      if (drawn.length > 1) latest.current.onDrawn(drawn)
    }

    const markAt = (point: Point): { node: FloorPlanNode; index: number } | null => {
      for (const node of latest.current.nodes) {
        if (!latest.current.selected.has(node.id)) continue
        const index = (node.properties.keyframes ?? []).findIndex(
          (mark) => Math.hypot(mark.x - point.x, mark.y - point.y) < markRadius,
        )
        if (index >= 0) return { node, index }
      }
      return null
    }
    const turnHandleOf = (node: FloorPlanNode): Point => {
      const reach = drawingOf(node, false, latest.current.ppm).height / 2 + turnHandle / motion.view.scale
      const angle = (node.rotation * Math.PI) / 180
      return { x: node.x + Math.sin(angle) * reach, y: node.y - Math.cos(angle) * reach }
    }

    const openMenu = (at: Point, node: FloorPlanNode) => {
      latest.current.onSelect(new Set([node.id]))
      latest.current.onMenu(at, node)
    }
    /** The right mouse button; a long press and the menu key have ways of their own. */
    function handleContextMenu(event: MouseEvent) {
      event.preventDefault()
      const { mode, nodes, ppm } = latest.current
      if (event.button !== 2 || mode !== 'select') return
      const at = placeOf(event)
      const node = findNodeAt(nodes, toPlan(at), mouseReach / motion.view.scale, ppm)
      if (node) openMenu(at, node)
    }

    function handleDown(event: PointerEvent) {
      const { mode, nodes, selected, ppm, isReadOnly, onSelect } = latest.current
      const at = placeOf(event)
      const isTouch = event.pointerType === 'touch'
      pointers.current.set(event.pointerId, at)
      stage.canvas.current?.setPointerCapture(event.pointerId)
      if (pointers.current.size > 1) {
        clear()
        gesture.current = { kind: 'pinch' }
        return
      }
      if (event.button === 2) return
      const point = toPlan(at)
      const pan = (node: FloorPlanNode | null = null) => {
        gesture.current = { kind: 'pan', last: at, moved: 0, node }
      }
      if (event.button === 1 || isSpaceDown.current || mode === 'hand') return pan()
      if (mode === 'place' || mode === 'draw') return pan()
      if (mode === 'span') {
        motion.draft = null
        gesture.current = { kind: 'span', from: toGrid(point) }
        return
      }
      const single = selected.size === 1 ? nodes.find(({ id }) => selected.has(id)) : undefined
      const reach = (isTouch ? touchReach : mouseReach) / motion.view.scale
      if (single && !isReadOnly) {
        const handle = turnHandleOf(single)
        if (Math.hypot(handle.x - point.x, handle.y - point.y) < Math.max(reach, 10 / motion.view.scale)) {
          gesture.current = { kind: 'turn', node: single }
          return
        }
      }
      const mark = isReadOnly ? null : markAt(point)
      if (mark) {
        const { x = 0, y = 0, rotation = 0 } = mark.node.properties.keyframes?.[mark.index] ?? {}
        const key = `${mark.node.id}/${mark.index}`
        gesture.current = {
          kind: 'move',
          from: point,
          start: new Map([[key, { x, y, rotation }]]),
          lead: key,
          hasMoved: false,
        }
        return
      }
      const node = findNodeAt(nodes, point, reach, ppm)
      if (isTouch)
        pressTimer.current = window.setTimeout(() => {
          clear()
          if (!node) return
          hasPressedLong.current = true
          openMenu(at, node)
        }, longPress)
      // One finger moves the view, or what is chosen already.
      if (!node || (isTouch && !selected.has(node.id))) return pan(node)
      const next = event.shiftKey
        ? new Set(
            selected.has(node.id) ? [...selected].filter((id) => id !== node.id) : [...selected, node.id],
          )
        : selected.has(node.id)
          ? selected
          : new Set([node.id])
      onSelect(next)
      if (isReadOnly) return
      gesture.current = {
        kind: 'move',
        from: point,
        start: new Map(
          nodes
            .filter(({ id, properties }) => next.has(id) && !properties.isLocked)
            .map(({ id, x, y, rotation }) => [id, { x, y, rotation }]),
        ),
        lead: node.id,
        hasMoved: false,
      }
    }

    function handleMove(event: PointerEvent) {
      const { mode, nodes, ppm } = latest.current
      const at = placeOf(event)
      const before = pointers.current.get(event.pointerId)
      const now = gesture.current
      if (!before || !now) {
        if (mode === 'draw' && corners.current.length) return showDraft(cornerAt(at, event.shiftKey))
        const hovered =
          mode === 'select' && event.pointerType === 'mouse'
            ? (findNodeAt(nodes, toPlan(at), mouseReach / motion.view.scale, ppm)?.id ?? null)
            : null
        if (hovered !== motion.hovered) {
          motion.hovered = hovered
          redraw()
        }
        return
      }
      pointers.current.set(event.pointerId, at)
      const point = toPlan(at)
      if (now.kind === 'pinch') {
        const other = [...pointers.current].find(([id]) => id !== event.pointerId)?.[1]
        if (!other) return
        const spread = (place: Point) => Math.max(1, Math.hypot(place.x - other.x, place.y - other.y))
        const middle = (place: Point) => ({ x: (place.x + other.x) / 2, y: (place.y + other.y) / 2 })
        const zoomed = zoomAt(motion.view, spread(at) / spread(before), middle(before))
        motion.view = {
          ...zoomed,
          panX: zoomed.panX + middle(at).x - middle(before).x,
          panY: zoomed.panY + middle(at).y - middle(before).y,
        }
      } else if (now.kind === 'pan') {
        const [dx, dy] = [at.x - now.last.x, at.y - now.last.y]
        now.last = at
        now.moved += Math.hypot(dx, dy)
        if (now.moved > clickRadius) window.clearTimeout(pressTimer.current)
        // A first small tremble is no wish to move.
        if (now.moved > clickRadius)
          motion.view = { ...motion.view, panX: motion.view.panX + dx, panY: motion.view.panY + dy }
      } else if (now.kind === 'span') {
        const to = toGrid(point)
        motion.draft = { points: [now.from, to], label: lengthOf(now.from, to) }
      } else if (now.kind === 'turn') {
        const box = { x: now.node.x, y: now.node.y, width: 0, height: 0, rotation: now.node.rotation }
        const { x, y } = now.node
        motion.poses.set(now.node.id, { x, y, rotation: rotationTo(box, point, event.shiftKey) })
      } else {
        const [dx, dy] = [point.x - now.from.x, point.y - now.from.y]
        if (!now.hasMoved && Math.hypot(dx, dy) * motion.view.scale < clickRadius) return
        now.hasMoved = true
        window.clearTimeout(pressTimer.current)
        const lead = now.start.get(now.lead)
        if (!lead) return
        const wanted = toGrid({ x: lead.x + dx, y: lead.y + dy })
        const others = nodes.filter(({ id }) => !now.start.has(id))
        const snap = computeSnap(
          { id: now.lead, ...wanted },
          others,
          motion.view.scale,
          event.ctrlKey || event.metaKey,
        )
        motion.guides = snap.guides
        for (const [id, pose] of now.start)
          motion.poses.set(id, { ...pose, x: pose.x + snap.x - lead.x, y: pose.y + snap.y - lead.y })
      }
      redraw()
    }

    function handleUp(event: PointerEvent) {
      const { mode, onSelect, onMove, onPlace, onDrawn } = latest.current
      const now = gesture.current
      const at = placeOf(event)
      pointers.current.delete(event.pointerId)
      const isDone = event.type === 'pointerup'
      if (now?.kind === 'pinch') {
        if (!pointers.current.size) clear()
        return
      }
      if (now?.kind === 'pan' && now.moved <= clickRadius && isDone) {
        if (mode === 'place') onPlace(toGrid(toPlan(at)))
        else if (mode === 'draw') {
          const corner = cornerAt(at, event.shiftKey)
          const isClosed = corners.current.length > 2 && corner === corners.current[0]
          corners.current.push({ x: corner.x, y: corner.y })
          if (isClosed) finishDrawing()
          else showDraft()
        } else if (mode === 'select' && event.button !== 1) onSelect(new Set(now.node ? [now.node.id] : []))
      } else if (now?.kind === 'span' && motion.draft && isDone) {
        const points = [...motion.draft.points]
        if (!latest.current.keepsSpan) motion.draft = null
        onDrawn(points)
      } else if ((now?.kind === 'move' || now?.kind === 'turn') && motion.poses.size && isDone)
        onMove(new Map(motion.poses))
      clear()
    }

    return {
      handleDown,
      handleContextMenu,
      handleMove,
      handleUp,
      finishDrawing,
      cancel() {
        corners.current = []
        motion.draft = null
        clear()
      },
      turnHandleOf,
    }
  }
  handlers.current ??= createHandlers()

  useEffect(() => {
    const { stage } = latest.current
    const element = stage.canvas.current
    const handleWheel = (event: WheelEvent) => {
      event.preventDefault()
      const edge = element?.getBoundingClientRect()
      const { motion } = stage
      motion.view =
        event.ctrlKey || event.metaKey
          ? zoomAt(motion.view, Math.exp(-event.deltaY / 200), {
              x: event.clientX - (edge?.left ?? 0),
              y: event.clientY - (edge?.top ?? 0),
            })
          : { ...motion.view, panX: motion.view.panX - event.deltaX, panY: motion.view.panY - event.deltaY }
      stage.redraw()
    }
    const handleKey = (event: KeyboardEvent) => {
      if (event.key === ' ') isSpaceDown.current = event.type === 'keydown'
    }
    // The click that follows a finger's leaving would close the menu that its long press has opened.
    const handleTouchEnd = (event: TouchEvent) => {
      if (hasPressedLong.current) event.preventDefault()
      hasPressedLong.current = false
    }
    element?.addEventListener('touchend', handleTouchEnd, { passive: false })
    element?.addEventListener('wheel', handleWheel, { passive: false })
    window.addEventListener('keydown', handleKey)
    window.addEventListener('keyup', handleKey)
    return () => {
      element?.removeEventListener('touchend', handleTouchEnd)
      element?.removeEventListener('wheel', handleWheel)
      window.removeEventListener('keydown', handleKey)
      window.removeEventListener('keyup', handleKey)
    }
  }, [])
  return handlers.current
}
