import { curveOf } from '@/data/preproduction/floorplan'
import type { Point } from '@/data/preproduction/moodboard'
import { letterOf } from '@/data/projects'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { drawingOf, type PlanFrame, pixelOf, poseOf } from './frame'

type Context = CanvasRenderingContext2D

export const fontOf = ({ palette }: PlanFrame, size: number, weight = 600) =>
  `${weight} ${size}px ${palette.font}`

/** Words with an edge of the floor's colour, readable on whatever lies below. */
export function writeLabel(
  context: Context,
  text: string,
  x: number,
  y: number,
  frame: PlanFrame,
  size = 12 * pixelOf(frame),
): void {
  context.font = fontOf(frame, size)
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.lineWidth = size / 4
  context.lineJoin = 'round'
  context.setLineDash([])
  context.strokeStyle = frame.palette.color('plan-floor')
  context.strokeText(text, x, y)
  context.fillStyle = frame.palette.color('text-primary')
  context.fillText(text, x, y)
}

/** Draws a shot's number on its tape, or the ring of a mark: as large at every zoom. */
export function drawDisc(
  context: Context,
  x: number,
  y: number,
  text: string,
  color: string,
  frame: PlanFrame,
  isRing = false,
): void {
  const { palette } = frame
  const unit = pixelOf(frame)
  context.setLineDash([])
  context.beginPath()
  context.arc(x, y, (text.length > 2 ? 12 : 10) * unit, 0, Math.PI * 2)
  context.fillStyle = isRing ? palette.color('plan-floor') : color
  context.strokeStyle = isRing ? color : palette.color('plan-floor')
  context.lineWidth = (isRing ? 2 : 1.5) * unit
  context.fill()
  context.stroke()
  context.font = fontOf(frame, 11 * unit, 700)
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.fillStyle = isRing ? color : palette.color('paper')
  context.fillText(text, x, y + 0.5 * unit)
}

/** The channel of a lamp in its box, and on a plot its colour below: what a gaffer needs without any colour in print. */
export function drawTag(
  context: Context,
  x: number,
  y: number,
  { channel, isDoubled, look }: { channel: string; isDoubled: boolean; look: string },
  frame: PlanFrame,
): void {
  const { palette } = frame
  const unit = pixelOf(frame)
  let top = y
  if (channel) {
    context.font = fontOf(frame, 10 * unit, 700)
    const width = Math.max(20 * unit, context.measureText(channel).width + 8 * unit)
    context.beginPath()
    context.roundRect(x - width / 2, top, width, 15 * unit, 3 * unit)
    context.fillStyle = palette.color(isDoubled ? 'status-error' : 'plan-floor')
    context.strokeStyle = palette.color(isDoubled ? 'status-error' : 'text-primary')
    context.lineWidth = unit
    context.setLineDash([])
    context.fill()
    context.stroke()
    context.fillStyle = palette.color(isDoubled ? 'paper' : 'text-primary')
    context.textAlign = 'center'
    context.textBaseline = 'middle'
    context.fillText(channel, x, top + 8 * unit)
    top += 17 * unit
  }
  if (look) writeLabel(context, look, x, top + 6 * unit, frame, 10 * unit)
}

/** The head of an arrow that ends a little before a place. */
function drawHead(context: Context, from: Point, to: Point, gap: number, color: string) {
  const angle = Math.atan2(to.y - from.y, to.x - from.x)
  context.save()
  context.translate(to.x - Math.cos(angle) * gap, to.y - Math.sin(angle) * gap)
  context.rotate(angle)
  context.beginPath()
  context.moveTo(0, 0)
  context.lineTo(-8, -4)
  context.lineTo(-8, 4)
  context.closePath()
  context.fillStyle = color
  context.fill()
  context.restore()
}

/** A camera's or somebody's way through the scene, with its lettered marks. */
export function drawMove(context: Context, node: FloorPlanNode, frame: PlanFrame): void {
  const marks = node.properties.keyframes ?? []
  if (!marks.length) return
  const start = frame.isPlaying ? node : poseOf(frame, node)
  const points = [start, ...marks.map((mark, index) => frame.poses.get(`${node.id}/${index}`) ?? mark)]
  const color = frame.colors.get(node.id) ?? node.properties.color ?? frame.palette.color('text-primary')
  const unit = pixelOf(frame)
  context.globalAlpha = frame.selected.has(node.id) ? 1 : 0.5
  context.strokeStyle = color
  context.lineWidth = 2
  context.setLineDash([4, 4])
  context.beginPath()
  context.moveTo(start.x, start.y)
  const legs = curveOf(points)
  for (const { leave, arrive, to } of legs)
    context.bezierCurveTo(leave.x, leave.y, arrive.x, arrive.y, to.x, to.y)
  context.stroke()
  const last = legs.at(-1)
  if (last) drawHead(context, last.arrive, last.to, 12 * unit, color)
  context.globalAlpha = 1
  const beside = 16 * drawingOf(node, frame.isPlot, frame.ppm).scale
  // The first one stands beside the symbol, which it would hide.
  for (const [index, { x, y }] of points.entries())
    drawDisc(context, index ? x : x - beside - 12 * unit, y, letterOf(index), color, frame, true)
}
