/*
 * Paints the translucent cones of cameras and lamps, and the dashed lines from cameras to the
 * people in focus. Cones are looked up in the frame by node id, so a node without one costs a
 * single lookup; both functions take positions from poseOf, which keeps them in step with the
 * symbols. drawCone restores the context it was given, while drawFocusLines sets its own strokes
 * and resets just the dash.
 */
import { beamShape } from '@/data/preproduction/floorplan'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { type PlanFrame, poseOf, radians } from './frame'

const clamp = (value: number, low: number, high: number) => Math.min(high, Math.max(low, value))

/** What a camera sees, or where a lamp throws its light. */
export function drawCone(context: CanvasRenderingContext2D, node: FloorPlanNode, frame: PlanFrame): void {
  const cone = frame.cones.get(node.id)
  if (!cone) return
  const { palette, isPlot } = frame
  const pose = poseOf(frame, node)
  const { x, y, rotation } = pose
  // A defined glow marks a lamp, even an empty one, which then takes its colour from cone.color or
  // the fallback.
  const isLight = cone.glow !== undefined
  const corners = isLight ? beamShape(cone.points, pose, frame.walls) : cone.points
  context.save()
  context.translate(x, y)
  context.rotate(radians(rotation))
  context.beginPath()
  // The points are a flat list of x, y pairs around the node's own origin. On an empty path the
  // first lineTo acts as a moveTo.
  for (let index = 0; index < corners.length; index += 2)
    context.lineTo(corners[index] ?? 0, corners[index + 1] ?? 0)
  context.closePath()
  const own = cone.glow ? palette.color(`light-${cone.glow}`) : (cone.color ?? palette.color('brand-text'))
  if (!isPlot) {
    context.globalAlpha = isLight ? palette.beamAlpha : 0.15
    context.fillStyle = own
    context.fill()
  }
  // On screen a lamp is fill alone and a camera has fill and outline; on a plot both are dashed
  // outlines without fill.
  if (isPlot || !isLight) {
    context.globalAlpha = isLight ? 0.85 : 1
    context.strokeStyle = isPlot ? palette.color('text-muted') : own
    context.lineWidth = isLight ? 0.75 : 1
    context.setLineDash(isPlot ? (isLight ? [1.5, 3] : [12, 5]) : [])
    context.stroke()
  }
  context.restore()
}

/** Draws a line from each lens to the person that it is focused on. */
export function drawFocusLines(context: CanvasRenderingContext2D, frame: PlanFrame): void {
  const { palette } = frame
  // Dividing by a scale near zero would explode, so 0.01 and below count as 1. At 0.1 the width 1
  // / 0.1 = 10 is held at 8, and the dash 60, 40 at 32, 24.
  const scale = frame.view.scale <= 0.01 ? 1 : frame.view.scale
  for (const { camera, actor } of frame.focus) {
    const from = poseOf(frame, camera)
    const to = poseOf(frame, actor)
    context.strokeStyle = palette.color('brand-text', 0.55)
    context.lineWidth = clamp(1 / scale, 0.5, 8)
    context.setLineDash([clamp(6 / scale, 1, 32), clamp(4 / scale, 1, 24)])
    context.beginPath()
    context.moveTo(from.x, from.y)
    context.lineTo(to.x, to.y)
    context.stroke()
    context.beginPath()
    context.arc(to.x, to.y, clamp(3 / scale, 1, 12), 0, Math.PI * 2)
    context.fillStyle = palette.color('brand-text', 0.7)
    context.fill()
  }
  context.setLineDash([])
}
