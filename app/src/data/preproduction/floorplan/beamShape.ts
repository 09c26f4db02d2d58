import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { Point } from '../moodboard'

/** A piece of wall from one end to the other. */
export type Span = readonly [from: Point, to: Point]

/** Doors and windows lie so near the middle of their wall, in canvas units. */
const inWall = 15
/** What is nearer hangs on the wall. */
const nearest = 8

const turned = ({ x, y }: Point, degrees: number): Point => {
  const angle = (degrees * Math.PI) / 180
  return { x: x * Math.cos(angle) - y * Math.sin(angle), y: x * Math.sin(angle) + y * Math.cos(angle) }
}
const sum = (one: Point, other: Point): Point => ({ x: one.x + other.x, y: one.y + other.y })
const between = (one: Point, other: Point, part: number): Point => ({
  x: one.x + (other.x - one.x) * part,
  y: one.y + (other.y - one.y) * part,
})

function spansOf(node: FloorPlanNode): Span[] {
  const { points, width = 100 } = node.properties
  const corners =
    Array.isArray(points) && points.length >= 4
      ? points.flatMap((x, index) => (index % 2 ? [] : { x, y: points[index + 1] ?? 0 }))
      : [
          { x: -Number(width) / 2, y: 0 },
          { x: Number(width) / 2, y: 0 },
        ]
  const placed = corners.map((corner) => sum(node, turned(corner, node.rotation)))
  return placed.slice(1).map((corner, index) => [placed[index] ?? corner, corner])
}

/** Leaves an opening out of a wall that it sits in. */
function cut([from, to]: Span, opening: FloorPlanNode): Span[] {
  const length = Math.hypot(to.x - from.x, to.y - from.y) || 1
  const dx = (to.x - from.x) / length
  const dy = (to.y - from.y) / length
  const x = opening.x - from.x
  const y = opening.y - from.y
  const half = Number(opening.properties.width ?? 60) / 2
  const along = turned({ x: 1, y: 0 }, opening.rotation)
  const isIn = Math.abs(x * dy - y * dx) < inWall && Math.abs(along.x * dy - along.y * dx) < 0.1
  const middle = x * dx + y * dy
  const begin = (middle - half) / length
  const end = (middle + half) / length
  if (!isIn || end <= 0 || begin >= 1) return [[from, to]]
  return [
    ...(begin > 0 ? [[from, between(from, to, begin)] as const] : []),
    ...(end < 1 ? [[between(from, to, end), to] as const] : []),
  ]
}

/** Where light doesn't go: walls without their doors and windows. */
export function solidWalls(nodes: readonly FloorPlanNode[]): Span[] {
  const openings = nodes.filter(({ type }) => type === 'door' || type === 'window')
  return openings.reduce(
    (spans, opening) => spans.flatMap((span) => cut(span, opening)),
    nodes.filter(({ type }) => type === 'wall').flatMap(spansOf),
  )
}

/**
 * The corners of a beam that ends where it meets a wall, as x and y around its lamp, which looks towards negative y.
 * `cone` is the beam in the open.
 */
export function beamShape(
  cone: readonly number[],
  lamp: Point & { rotation: number },
  walls: readonly Span[],
): readonly number[] {
  const reach = -(cone[3] ?? 0)
  const widest = Math.abs(cone[2] ?? 0) / (reach || 1)
  // Seen from the lamp: how far to the side for each unit ahead, and one by the distance ahead. Both are straight lines.
  const shadows = walls.flatMap((wall) => {
    const ends = wall.map(({ x, y }) => turned({ x: x - lamp.x, y: y - lamp.y }, -lamp.rotation))
    const [near, far] = ends.sort((one, other) => other.y - one.y)
    if (!near || !far || -far.y <= nearest) return []
    const start = -near.y < nearest ? between(near, far, (near.y + nearest) / (near.y - far.y)) : near
    const [from, to] = [start, far]
      .map(({ x, y }) => ({ side: x / -y, nearness: 1 / -y }))
      .sort((one, other) => one.side - other.side)
    if (!from || !to || to.side <= -widest || from.side >= widest || to.side - from.side < 1e-6) return []
    return Math.max(from.nearness, to.nearness) * reach <= 1 ? [] : [{ from, to }]
  })
  if (!shadows.length || !reach) return cone
  const nearnessAt = ({ from, to }: (typeof shadows)[number], side: number) =>
    from.nearness + ((to.nearness - from.nearness) * (side - from.side)) / (to.side - from.side)
  const sides = shadows.flatMap(({ from, to }) => {
    const end = (1 / reach - from.nearness) / (to.nearness - from.nearness || 1)
    const meets = end > 0 && end < 1 ? [from.side + end * (to.side - from.side)] : []
    return [from.side - 1e-4, from.side + 1e-4, to.side - 1e-4, to.side + 1e-4, ...meets]
  })
  return [-widest, ...sides.filter((side) => Math.abs(side) < widest).sort((a, b) => a - b), widest].reduce(
    (corners, side) => {
      const met = shadows.filter(({ from, to }) => from.side <= side && side <= to.side)
      const ahead = 1 / Math.max(1 / reach, ...met.map((shadow) => nearnessAt(shadow, side)))
      corners.push(side * ahead, -ahead)
      return corners
    },
    [0, 0],
  )
}
