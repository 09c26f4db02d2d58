import type { FloorPlanNode } from '@/data/records/floorPlanNodes'

type Placed = Pick<FloorPlanNode, 'id' | 'type' | 'x' | 'y' | 'deleted'>

export interface LineOfAction<Node> {
  /** Reaches beyond both people. */
  from: { x: number; y: number }
  to: { x: number; y: number }
  reference: Node | null
  /** Cameras on the other side of the line. */
  offenders: Node[]
}

/** The line between two people: cut from one side of them to the other, and they seem to change places. */
export function detect180DegreeLine<Node extends Placed>(nodes: readonly Node[]): LineOfAction<Node> | null {
  const living = nodes.filter(({ deleted }) => !deleted)
  const [first, second, third] = living.filter(({ type }) => type === 'actor')
  if (!first || !second || third) return null
  const axis = { x: second.x - first.x, y: second.y - first.y }
  if (Math.hypot(axis.x, axis.y) < 1) return null
  const sideOf = ({ x, y }: Node) => Math.sign(axis.x * (y - first.y) - axis.y * (x - first.x))
  const cameras = living.filter(({ type }) => type === 'camera')
  const reference = cameras.find((camera) => sideOf(camera)) ?? null
  const side = reference ? sideOf(reference) : 0
  return {
    from: { x: first.x - axis.x / 2, y: first.y - axis.y / 2 },
    to: { x: second.x + axis.x / 2, y: second.y + axis.y / 2 },
    reference,
    offenders: reference ? cameras.filter((camera) => sideOf(camera) && sideOf(camera) !== side) : [],
  }
}
