import { useState } from 'react'
import { formatDistance, snapToAngle } from '@/data/preproduction/floorplan'
import type { Point } from '@/data/preproduction/moodboard'
import type { PlanStage } from './drawing/usePlanStage'

/** How near to its start a line of walls closes, in pixels. */
const closingReach = 22

export type WallDrawing = ReturnType<typeof createDrawing>

interface DrawingOptions {
  ppm: number
  onDrawn: (points: Point[]) => void
}

function createDrawing(stage: PlanStage, latest: () => DrawingOptions, onChange: (count: number) => void) {
  const { motion, redraw } = stage
  let corners: Point[] = []
  const show = (next?: Point) => {
    const points = next ? [...corners, next] : [...corners]
    const from = points.at(-2)
    const to = points.at(-1)
    const length = from && to ? Math.hypot(to.x - from.x, to.y - from.y) : 0
    const label = length ? formatDistance(length, latest().ppm, document.documentElement.lang) : undefined
    motion.draft = points.length ? { points, label } : null
    redraw()
  }
  const set = (next: Point[]) => {
    corners = next
    show()
    onChange(next.length)
  }
  const finish = () => {
    const drawn = corners
    if (drawn.length) set([])
    if (drawn.length > 1) latest().onDrawn(drawn)
  }
  /** A corner follows the last one in a usual direction, and meets the first one again. */
  const cornerAt = (point: Point, isFree: boolean): Point => {
    const first = corners[0]
    const last = corners.at(-1)
    if (!first || !last || isFree) return point
    const isClosing =
      corners.length > 2 &&
      Math.hypot(first.x - point.x, first.y - point.y) * motion.view.scale < closingReach
    if (isClosing) return first
    const { x, y } = snapToAngle(last, point.x, point.y)
    return { x, y }
  }
  return {
    hover: (point: Point, isFree: boolean) => corners.length > 0 && show(cornerAt(point, isFree)),
    add(point: Point, isFree: boolean) {
      const corner = cornerAt(point, isFree)
      const isClosed = corners.length > 2 && corner === corners[0]
      set([...corners, corner])
      if (isClosed) finish()
    },
    takeBack: () => set(corners.slice(0, -1)),
    finish,
    /** The last wall becomes as long as somebody has measured it. */
    setLength(metres: number) {
      const from = corners.at(-2)
      const to = corners.at(-1)
      const length = from && to ? Math.hypot(to.x - from.x, to.y - from.y) : 0
      if (!from || !to || !length || !(metres > 0)) return
      const factor = (metres * latest().ppm) / length
      set([
        ...corners.slice(0, -1),
        { x: from.x + (to.x - from.x) * factor, y: from.y + (to.y - from.y) * factor },
      ])
    },
    /** The length of the last wall in metres. */
    length() {
      const from = corners.at(-2)
      const to = corners.at(-1)
      return from && to ? Math.hypot(to.x - from.x, to.y - from.y) / latest().ppm : undefined
    },
  }
}

/** Walls, corner by corner. They become records once the line is finished; `count` is that of the corners so far. */
export function useWallDrawing(stage: PlanStage, options: DrawingOptions): WallDrawing & { count: number } {
  const [count, setCount] = useState(0)
  const [holder] = useState(() => ({ options }))
  holder.options = options
  const [drawing] = useState(() => createDrawing(stage, () => holder.options, setCount))
  return { ...drawing, count }
}
