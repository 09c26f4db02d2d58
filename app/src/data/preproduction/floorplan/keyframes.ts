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
    keyframes.flatMap((keyframe, index) =>
      index === place
        ? []
        : index > place && gap > 0 && Number.isFinite(keyframe.timeMs)
          ? { ...keyframe, timeMs: keyframe.timeMs - gap }
          : keyframe,
    ),
  )
}

export const moveDuration = (nodes: readonly FloorPlanNode[]): number =>
  Math.max(0, ...nodes.flatMap((node) => keyframesOf(node).map(({ timeMs }) => timeMs)))

/** The shorter way round, so that a camera never spins the long way. */
const turnBetween = (from: number, to: number, part: number) =>
  from + (((((to - from) % 360) + 540) % 360) - 180) * part

/** Where somebody stands at a moment of the move. */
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
  return {
    x: from.x + (to.x - from.x) * part,
    y: from.y + (to.y - from.y) * part,
    rotation: turnBetween(from.rotation, to.rotation, part),
  }
}
