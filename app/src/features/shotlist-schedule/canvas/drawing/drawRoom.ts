/*
 * Paints the ground of the plan: floors inside closed rings of walls, and the grid across the
 * visible part. drawFloor turns wall nodes into pairs of end points, has findRooms chain them into
 * rings, and fills each ring. The result is kept per nodes array, so that array must be replaced
 * when a wall changes, not altered in place. Both painters expect the plan transform to be set on
 * the context.
 */
import { gridStep } from '@/data/preproduction/floorplan'
import type { Point } from '@/data/preproduction/moodboard'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { type PlanFrame, poseOf, radians } from './frame'

/** Ends of walls as close as this meet. */
const cornerReach = 14

type Ends = [Point, Point]

const isNear = (one: Point, other: Point) => Math.hypot(one.x - other.x, one.y - other.y) < cornerReach

/** Walks from wall to wall; what comes back to its start is a room. */
function findRooms(walls: readonly Ends[]): Point[][] {
  const free = new Set(walls)
  const rooms: Point[][] = []
  for (const first of walls) {
    // A wall leaves the set once a walk uses it, so it belongs to one walk at most; delete returns
    // false for a wall already taken.
    if (!free.delete(first)) continue
    const [start, end] = first
    const corners = [start]
    let at = end
    for (;;) {
      // Walls may be drawn in either direction, so either end may touch. Where several walls meet,
      // the first one still free in list order is followed. Each turn removes a wall, so the loop
      // ends.
      const next = [...free].find((ends) => ends.some((corner) => isNear(corner, at)))
      if (!next) break
      free.delete(next)
      corners.push(at)
      at = isNear(next[0], at) ? next[1] : next[0]
    }
    // Four walls in a square give four corners and end at the start. Two walls between the same
    // points give two corners and are dropped, as is a chain that stays open.
    if (corners.length > 2 && isNear(at, start)) rooms.push(corners)
  }
  return rooms
}

const known = new WeakMap<readonly FloorPlanNode[], Point[][]>()

function roomsOf(frame: PlanFrame): Point[][] {
  const { nodes, poses } = frame
  // Poses can override where walls stand while the nodes array remains the same, so with any pose
  // present the store is neither read nor written.
  const stored = poses.size ? undefined : known.get(nodes)
  if (stored) return stored
  const rooms = findRooms(
    nodes.flatMap((node): Ends[] => {
      if (node.type !== 'wall' || !node.properties.width) return []
      const { x, y, rotation } = poseOf(frame, node)
      // A wall's position is its middle: at x 100, width 200 and rotation 0 its ends lie at x 0
      // and 200.
      const half = Number(node.properties.width) / 2
      const dx = Math.cos(radians(rotation)) * half
      const dy = Math.sin(radians(rotation)) * half
      return [
        [
          { x: x - dx, y: y - dy },
          { x: x + dx, y: y + dy },
        ],
      ]
    }),
  )
  if (!poses.size) known.set(nodes, rooms)
  return rooms
}

/** What closed walls surround is inside. */
export function drawFloor(context: CanvasRenderingContext2D, frame: PlanFrame): void {
  context.fillStyle = frame.palette.color('plan-floor')
  for (const corners of roomsOf(frame)) {
    context.beginPath()
    for (const [index, { x, y }] of corners.entries()) index ? context.lineTo(x, y) : context.moveTo(x, y)
    context.fill()
  }
}

export function drawGrid(context: CanvasRenderingContext2D, frame: PlanFrame): void {
  const { view, width, height, ppm, palette } = frame
  const step = gridStep(view.scale, ppm) * ppm
  const left = -view.panX / view.scale
  const top = -view.panY / view.scale
  const right = left + width / view.scale
  const bottom = top + height / view.scale
  context.setLineDash([])
  context.lineWidth = 1 / view.scale
  const every = (from: number, to: number, isMajor: boolean, draw: (at: number) => void) => {
    // Counting from the plan's origin keeps lines in place while panning. From -130 with a step of
    // 50 it starts at index -3, which is -150, just outside the view.
    for (let index = Math.floor(from / step); index * step <= to; index++) {
      if ((index % 5 === 0) === isMajor) draw(index * step)
    }
  }
  // One path takes one stroke style, so faint and strong lines need two passes; every fifth line
  // is strong and is drawn last.
  for (const isMajor of [false, true]) {
    context.strokeStyle = palette.color('plan-grid', isMajor ? 0.1 : 0.05)
    context.beginPath()
    every(left, right, isMajor, (x) => {
      context.moveTo(x, top)
      context.lineTo(x, bottom)
    })
    every(top, bottom, isMajor, (y) => {
      context.moveTo(left, y)
      context.lineTo(right, y)
    })
    context.stroke()
  }
}
