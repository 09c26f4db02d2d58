import { inDrawingOrder } from '@/data/preproduction/floorplan'
import type { Point } from '@/data/preproduction/moodboard'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { drawingOf } from './frame'

/** How far a point lies outside of something: 0 within it. */
function distanceTo(node: FloorPlanNode, { x, y }: Point, ppm: number): number {
  const { width, height } = drawingOf(node, false, ppm)
  const angle = (-node.rotation * Math.PI) / 180
  const dx = x - node.x
  const dy = y - node.y
  const localX = dx * Math.cos(angle) - dy * Math.sin(angle)
  const localY = dx * Math.sin(angle) + dy * Math.cos(angle)
  return Math.hypot(Math.max(0, Math.abs(localX) - width / 2), Math.max(0, Math.abs(localY) - height / 2))
}

/** What a press meets: what lies on top, else the nearest within reach. `reach` is in canvas units. */
export function findNodeAt(
  nodes: readonly FloorPlanNode[],
  at: Point,
  reach: number,
  ppm: number,
): FloorPlanNode | null {
  let nearest: FloorPlanNode | null = null
  let best = reach
  for (const node of inDrawingOrder(nodes).reverse()) {
    const distance = distanceTo(node, at, ppm)
    if (!distance) return node
    if (distance < best) {
      best = distance
      nearest = node
    }
  }
  return nearest
}
