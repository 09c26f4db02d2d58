/*
 * Works out the SVG path data for the lines between steps, and the points on a step's sides where
 * they begin and end. A line to a step further right bends twice at half the distance. Any other
 * line leaves to the right, runs back between or below the two steps, and comes in from the left.
 */
import type { Point } from '@/data/preproduction/moodboard'

export const nodeSize = { width: 176, height: 66 }

const radius = 14
const reach = 22

/** A path of straight lines with round corners. */
function roundPath(points: readonly Point[]): string {
  const [first] = points
  if (!first) return ''
  let path = `M${first.x} ${first.y}`
  for (const [index, corner] of points.entries()) {
    const before = points[index - 1]
    const after = points[index + 1]
    if (!before) continue
    if (!after) path += `L${corner.x} ${corner.y}`
    else {
      const towards = (end: Point) => {
        const length = Math.hypot(end.x - corner.x, end.y - corner.y)
        // At most half of each side, so that the curves at both its ends can't overlap: a side of
        // 20 is cut at 10, not 14. Without the check for 0, two equal points would put NaN into
        // the path.
        const share = length ? Math.min(radius, length / 2) / length : 0
        return `${corner.x + (end.x - corner.x) * share} ${corner.y + (end.y - corner.y) * share}`
      }
      path += `L${towards(before)}Q${corner.x} ${corner.y} ${towards(after)}`
    }
  }
  return path
}

/** The line from the right side of one step to the left side of the next, around both where that one lies behind. */
export function edgePath(from: Point, to: Point): string {
  const start = from
  const end = to
  if (end.x - start.x >= 2 * reach - 4) {
    const middle = (start.x + end.x) / 2
    return roundPath([start, { x: middle, y: start.y }, { x: middle, y: end.y }, end])
  }
  const isApart = Math.abs(end.y - start.y) > nodeSize.height + 2 * radius
  const between = isApart ? (start.y + end.y) / 2 : Math.max(start.y, end.y) + nodeSize.height
  return roundPath([
    start,
    { x: start.x + reach, y: start.y },
    { x: start.x + reach, y: between },
    { x: end.x - reach, y: between },
    { x: end.x - reach, y: end.y },
    end,
  ])
}

export const outOf = ({ x, y }: Point): Point => ({ x: x + nodeSize.width, y: y + nodeSize.height / 2 })
export const into = ({ x, y }: Point): Point => ({ x, y: y + nodeSize.height / 2 })
