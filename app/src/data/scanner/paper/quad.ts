export interface Point {
  x: number
  y: number
}
/** The corners of a sheet as it lies: upper left, upper right, lower right, lower left. */
export type Quad = [Point, Point, Point, Point]

const cross = (from: Point, to: Point, point: Point) =>
  (to.x - from.x) * (point.y - from.y) - (to.y - from.y) * (point.x - from.x)
const distance = (a: Point, b: Point) => Math.hypot(b.x - a.x, b.y - a.y)
const edgesOf = <T>(points: readonly T[]) =>
  points.map((point, index) => [point, points[(index + 1) % points.length] as T] as const)

/** The area between corners, in their unit squared. */
export const polygonArea = (points: readonly Point[]): number =>
  Math.abs(edgesOf(points).reduce((sum, [a, b]) => sum + a.x * b.y - b.x * a.y, 0)) / 2

/** The corners in their order; null for those that no sheet of paper can have. */
export function orderCorners(points: readonly Point[]): Quad | null {
  if (points.length !== 4) return null
  const center = {
    x: points.reduce((sum, { x }) => sum + x, 0) / 4,
    y: points.reduce((sum, { y }) => sum + y, 0) / 4,
  }
  const angle = ({ x, y }: Point) => Math.atan2(y - center.y, x - center.x)
  const around = points.toSorted((a, b) => angle(a) - angle(b))
  if (edgesOf(around).some(([a, b], index) => cross(a, b, around[(index + 2) % 4] as Point) <= 0)) return null
  const sums = around.map(({ x, y }) => x + y)
  const first = sums.indexOf(Math.min(...sums))
  return [...around.slice(first), ...around.slice(0, first)] as Quad
}

/** Width and height that the sheet has without perspective, as far as its edges tell. */
export const sizeOf = ([upperLeft, upperRight, lowerRight, lowerLeft]: Quad) => ({
  width: Math.max(distance(upperLeft, upperRight), distance(lowerLeft, lowerRight)),
  height: Math.max(distance(upperLeft, lowerLeft), distance(upperRight, lowerRight)),
})

/** How far the worst corner is from a right angle, as a cosine: 0 for a rectangle. */
const worstCorner = (quad: Quad) =>
  Math.max(
    ...quad.map((corner, index) => {
      const a = quad[(index + 3) % 4] as Point
      const b = quad[(index + 1) % 4] as Point
      const product = (a.x - corner.x) * (b.x - corner.x) + (a.y - corner.y) * (b.y - corner.y)
      return Math.abs(product) / (distance(corner, a) * distance(corner, b) || 1)
    }),
  )

const shareOf = (quad: Quad, frameArea: number) => (frameArea > 0 ? polygonArea(quad) / frameArea : 0)

/** A sheet seen at a slant stays close to a rectangle; the frame of the picture itself is none. */
export function isPlausibleQuad(quad: Quad, frameArea: number, leastShare: number): boolean {
  const [a, b, c, d] = quad
  const pairs = [distance(a, b) / distance(d, c), distance(a, d) / distance(b, c)]
  return (
    shareOf(quad, frameArea) >= leastShare &&
    shareOf(quad, frameArea) <= 0.98 &&
    worstCorner(quad) < 0.5 &&
    pairs.every((ratio) => ratio > 0.5 && ratio < 2)
  )
}

/** Large and rectangular wins. */
export const scoreQuad = (quad: Quad, frameArea: number): number =>
  shareOf(quad, frameArea) * (1 - worstCorner(quad))

/** The part of a polygon that lies inside another, which must be convex and run clockwise, as corners of a sheet do. */
export function clipPolygon(subject: readonly Point[], clip: readonly Point[]): Point[] {
  let inside = [...subject]
  for (const [from, to] of edgesOf(clip)) {
    const points = inside
    inside = []
    for (const [index, point] of points.entries()) {
      const before = points.at(index - 1) as Point
      const here = cross(from, to, point)
      const there = cross(from, to, before)
      if (here >= 0 !== there >= 0) {
        const part = there / (there - here)
        inside.push({ x: before.x + (point.x - before.x) * part, y: before.y + (point.y - before.y) * part })
      }
      if (here >= 0) inside.push(point)
    }
  }
  return inside
}

/** What two outlines have in common, of all that they cover: 1 for the same. */
export function overlapOf(first: Quad, second: Quad): number {
  const common = polygonArea(clipPolygon(first, second))
  return common / (polygonArea(first) + polygonArea(second) - common || 1)
}
