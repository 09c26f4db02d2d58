import type { FloorPlanKeyframe, FloorPlanNode } from '@/data/records/floorPlanNodes'
import { generateId } from '@/shared/utils/generateId'

const usualLeg = 2000

const keyframesOf = (node: FloorPlanNode): readonly FloorPlanKeyframe[] => node.properties.keyframes ?? []

const withKeyframes = (node: FloorPlanNode, keyframes: FloorPlanKeyframe[]): FloorPlanNode => ({
  ...node,
  properties: { ...node.properties, keyframes },
})

/** A new mark stands where the move ends so far. `createSubshot` answers the shot of that camera position. */
export function addCameraKeyframe(
  node: FloorPlanNode,
  createSubshot?: () => { id: string } | undefined,
  legMs = usualLeg,
): { updatedNode: FloorPlanNode; newKeyframeId: string; subshotId: string | null } {
  const keyframes = keyframesOf(node)
  const last = keyframes.at(-1)
  const subshotId = (node.type === 'camera' && node.linked_shot_id && createSubshot?.()?.id) || null
  const keyframe: FloorPlanKeyframe = {
    id: generateId(),
    linked_subshot_id: subshotId,
    x: last?.x ?? node.x,
    y: last?.y ?? node.y,
    rotation: last?.rotation ?? node.rotation ?? 0,
    timeMs: (last?.timeMs ?? 0) + legMs,
    controlPointX: null,
    controlPointY: null,
  }
  return { updatedNode: withKeyframes(node, [...keyframes, keyframe]), newKeyframeId: keyframe.id, subshotId }
}

/** Takes a mark out of a move, with its leg: later legs keep their durations. */
export function deleteCameraKeyframe(
  node: FloorPlanNode,
  keyframeId: string,
  deleteSubshot?: (id: string) => void,
): FloorPlanNode {
  const keyframes = keyframesOf(node)
  const place = keyframes.findIndex(({ id }) => id === keyframeId)
  const gone = keyframes[place]
  if (!gone) return node
  if (gone.linked_subshot_id) deleteSubshot?.(gone.linked_subshot_id)
  const gap = gone.timeMs - (keyframes[place - 1]?.timeMs ?? 0)
  return withKeyframes(
    node,
    keyframes.flatMap((keyframe, index) => {
      if (index === place) return []
      if (index > place && gap > 0 && Number.isFinite(keyframe.timeMs))
        return { ...keyframe, timeMs: keyframe.timeMs - gap }
      return keyframe
    }),
  )
}

/** Changes how long the way to a mark takes; the legs after it keep their durations. */
export function changeLeg(node: FloorPlanNode, keyframeId: string, legMs: number): FloorPlanNode {
  const keyframes = keyframesOf(node)
  const place = keyframes.findIndex(({ id }) => id === keyframeId)
  const mark = keyframes[place]
  if (!mark) return node
  const shift = Math.max(0, legMs) - (mark.timeMs - (keyframes[place - 1]?.timeMs ?? 0))
  return withKeyframes(
    node,
    keyframes.map((keyframe, index) =>
      index < place ? keyframe : { ...keyframe, timeMs: keyframe.timeMs + shift },
    ),
  )
}

interface Point {
  x: number
  y: number
}

export interface Leg {
  from: Point
  /** The points that bend the line after its start, and before its end. */
  leave: Point
  arrive: Point
  to: Point
}

/** How much a way is rounded at its marks, as a dolly track is laid. */
const tension = 0.2

/** The way through some marks: straight between two, a curve through more. */
export function curveOf(points: readonly Point[]): Leg[] {
  return points.slice(1).flatMap((to, index) => {
    const from = points[index]
    if (!from) return []
    if (points.length < 3) {
      const dx = (to.x - from.x) / 3
      const dy = (to.y - from.y) / 3
      return { from, leave: { x: from.x + dx, y: from.y + dy }, arrive: { x: to.x - dx, y: to.y - dy }, to }
    }
    const before = points[index - 1] ?? from
    const after = points[index + 2] ?? to
    return {
      from,
      leave: { x: from.x + (to.x - before.x) * tension, y: from.y + (to.y - before.y) * tension },
      arrive: { x: to.x - (after.x - from.x) * tension, y: to.y - (after.y - from.y) * tension },
      to,
    }
  })
}

function pointOn({ from, leave, arrive, to }: Leg, part: number): Point {
  const rest = 1 - part
  const along = (axis: 'x' | 'y') =>
    rest ** 3 * from[axis] +
    3 * rest ** 2 * part * leave[axis] +
    3 * rest * part ** 2 * arrive[axis] +
    part ** 3 * to[axis]
  return { x: along('x'), y: along('y') }
}

export const moveDuration = (nodes: readonly FloorPlanNode[]): number =>
  Math.max(0, ...nodes.flatMap((node) => keyframesOf(node).map(({ timeMs }) => timeMs)))

/** The shorter way round, so that a camera never spins the long way. */
const turnBetween = (from: number, to: number, part: number) =>
  from + (((((to - from) % 360) + 540) % 360) - 180) * part

/** Where somebody stands at a moment of the move, on the way that is drawn. */
export function poseAt(node: FloorPlanNode, timeMs: number): { x: number; y: number; rotation: number } {
  const marks = [{ x: node.x, y: node.y, rotation: node.rotation, timeMs: 0 }, ...keyframesOf(node)]
  const next = marks.findIndex((mark) => mark.timeMs > timeMs)
  const to = marks[next]
  const from = marks[next - 1]
  if (!to || !from) {
    const { x, y, rotation } = marks.at(next === 0 ? 0 : -1) ?? node
    return { x, y, rotation }
  }
  const part = (timeMs - from.timeMs) / Math.max(1, to.timeMs - from.timeMs)
  const leg = curveOf(marks)[next - 1]
  return {
    ...(leg ? pointOn(leg, part) : { x: from.x, y: from.y }),
    rotation: turnBetween(from.rotation, to.rotation, part),
  }
}
