import type { ColorTemperature } from '@/data/lighting'
import { paintOf, type SymbolShape } from '@/data/lighting/symbols'
import {
  drawNode,
  gridStep,
  inDrawingOrder,
  type LineOfAction,
  type NodeDrawing,
  type SnapGuide,
} from '@/data/preproduction/floorplan'
import type { BoardView, Point } from '@/data/preproduction/moodboard'
import { letterOf } from '@/data/projects'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { PlanPalette } from './planPalette'

export interface Pose extends Point {
  rotation: number
}

/** Everything that one picture of a plan needs. */
export interface PlanFrame {
  nodes: readonly FloorPlanNode[]
  view: BoardView
  width: number
  height: number
  /** Canvas units per metre. */
  ppm: number
  palette: PlanPalette
  /** Where things are at this moment: while they are dragged, or in a move. */
  poses: ReadonlyMap<string, Pose>
  selected: ReadonlySet<string>
  hovered?: string | null
  cones: ReadonlyMap<string, { points: number[]; color?: string; glow?: ColorTemperature }>
  labels: ReadonlyMap<string, string>
  labelOffsets: ReadonlyMap<string, Point>
  /** The number of the shot beside its camera. */
  numbers: ReadonlyMap<string, string>
  /** Tape colours of cameras. */
  colors: ReadonlyMap<string, string>
  patches: ReadonlyMap<string, { text: string; isDoubled: boolean }>
  images: ReadonlyMap<string, CanvasImageSource>
  hasGrid: boolean
  isPlot: boolean
  guides: readonly SnapGuide[]
  action: LineOfAction<FloorPlanNode> | null
  /** Walls being drawn, or a distance being measured. */
  draft: { points: readonly Point[]; label?: string } | null
}

/** Pixels between something and the handle that turns it. */
export const turnHandle = 26

const paths = new Map<string, Path2D>()
const pathOf = (d: string) => {
  const known = paths.get(d)
  if (known) return known
  // Lengths of walls are endless: the store begins anew before it grows large.
  if (paths.size > 5000) paths.clear()
  const path = new Path2D(d)
  paths.set(d, path)
  return path
}

const drawings = new WeakMap<FloorPlanNode, { isPlot: boolean; ppm: number; drawing: NodeDrawing }>()

/** Nodes are replaced when they change, so a drawing is good for as long as its node. */
export function drawingOf(node: FloorPlanNode, isPlot: boolean, ppm: number): NodeDrawing {
  const known = drawings.get(node)
  if (known?.isPlot === isPlot && known.ppm === ppm) return known.drawing
  const drawing = drawNode(node, isPlot, ppm)
  drawings.set(node, { isPlot, ppm, drawing })
  return drawing
}

function paintShapes(
  context: CanvasRenderingContext2D,
  shapes: readonly SymbolShape[],
  options: Parameters<typeof paintOf>[1],
  palette: PlanPalette,
  own?: string,
) {
  for (const { role, d, opacity = 1, strokeWidth, dash, cap } of shapes) {
    const paint = paintOf(role, options)
    const path = pathOf(d)
    context.globalAlpha = opacity
    if (paint.fill) {
      context.fillStyle =
        own && role === 'camera' ? own : palette.color(paint.fill, paint.isBeam ? palette.beamAlpha : 1)
      context.fill(path)
    }
    if (paint.stroke) {
      context.strokeStyle =
        own && role !== 'camera' && !paint.stroke.startsWith('brand') ? own : palette.color(paint.stroke)
      context.lineWidth = strokeWidth ?? paint.strokeWidth ?? 1
      context.lineCap = cap ?? 'butt'
      context.setLineDash(dash ? [...dash] : [])
      context.stroke(path)
    }
  }
  context.globalAlpha = 1
}

const fontOf = ({ palette }: PlanFrame, size: number, weight = 600) => `${weight} ${size}px ${palette.font}`

/** Words with an edge of the floor's colour, readable on whatever lies below. */
function writeLabel(
  context: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  frame: PlanFrame,
  size = 12 / frame.view.scale,
) {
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

/** Ends of walls as close as this meet. */
const cornerReach = 14

/** What closed walls surround is inside. */
function drawFloor(
  context: CanvasRenderingContext2D,
  frame: PlanFrame,
  poseOf: (node: FloorPlanNode) => Pose,
) {
  const walls = frame.nodes.flatMap((node) => {
    if (node.type !== 'wall' || !node.properties.width) return []
    const { x, y, rotation } = poseOf(node)
    const half = Number(node.properties.width) / 2
    const angle = (rotation * Math.PI) / 180
    const [dx, dy] = [Math.cos(angle) * half, Math.sin(angle) * half]
    return [
      {
        ends: [
          { x: x - dx, y: y - dy },
          { x: x + dx, y: y + dy },
        ] as [Point, Point],
      },
    ]
  })
  const isNear = (one: Point, other: Point) => Math.hypot(one.x - other.x, one.y - other.y) < cornerReach
  const free = new Set(walls)
  context.fillStyle = frame.palette.color('plan-floor')
  for (const first of walls) {
    if (!free.delete(first)) continue
    const [start, end] = first.ends
    const corners = [start]
    let at = end
    for (;;) {
      const next = [...free].find(({ ends }) => ends.some((corner) => isNear(corner, at)))
      if (!next) break
      free.delete(next)
      corners.push(at)
      at = isNear(next.ends[0], at) ? next.ends[1] : next.ends[0]
    }
    if (corners.length < 3 || !isNear(at, start)) continue
    context.beginPath()
    for (const [index, { x, y }] of corners.entries()) index ? context.lineTo(x, y) : context.moveTo(x, y)
    context.fill()
  }
}

function drawGrid(context: CanvasRenderingContext2D, { view, width, height, ppm, palette }: PlanFrame) {
  const step = gridStep(view.scale, ppm) * ppm
  const [left, top] = [-view.panX / view.scale, -view.panY / view.scale]
  const [right, bottom] = [left + width / view.scale, top + height / view.scale]
  context.setLineDash([])
  context.lineWidth = 1 / view.scale
  for (const isMajor of [false, true]) {
    context.strokeStyle = palette.color('plan-grid', isMajor ? 0.1 : 0.05)
    context.beginPath()
    const every = (from: number, to: number, draw: (at: number) => void) => {
      for (let index = Math.floor(from / step); index * step <= to; index++)
        if ((index % 5 === 0) === isMajor) draw(index * step)
    }
    every(left, right, (x) => {
      context.moveTo(x, top)
      context.lineTo(x, bottom)
    })
    every(top, bottom, (y) => {
      context.moveTo(left, y)
      context.lineTo(right, y)
    })
    context.stroke()
  }
}

function drawCones(
  context: CanvasRenderingContext2D,
  frame: PlanFrame,
  poseOf: (node: FloorPlanNode) => Pose,
) {
  const { palette, isPlot } = frame
  for (const node of frame.nodes) {
    const cone = frame.cones.get(node.id)
    if (!cone) continue
    const { x, y, rotation } = poseOf(node)
    const [, , ax = 0, ay = 0, bx = 0, by = 0] = cone.points
    context.save()
    context.translate(x, y)
    context.rotate((rotation * Math.PI) / 180)
    context.beginPath()
    context.moveTo(0, 0)
    context.lineTo(ax, ay)
    context.lineTo(bx, by)
    context.closePath()
    const isLight = cone.glow !== undefined
    const own = cone.glow ? palette.color(`light-${cone.glow}`) : (cone.color ?? palette.color('brand-text'))
    if (!isPlot) {
      context.globalAlpha = isLight ? palette.beamAlpha : 0.15
      context.fillStyle = own
      context.fill()
    }
    context.globalAlpha = isLight ? (isPlot ? 0.85 : 0) : 1
    context.strokeStyle = isPlot ? palette.color('text-muted') : own
    context.lineWidth = isLight ? 0.75 : 1
    context.setLineDash(isPlot ? (isLight ? [1.5, 3] : [12, 5]) : [])
    if (context.globalAlpha) context.stroke()
    context.restore()
  }
}

/** A camera's or somebody's way through the scene, with its lettered marks. */
function drawMove(context: CanvasRenderingContext2D, node: FloorPlanNode, frame: PlanFrame) {
  const marks = node.properties.keyframes ?? []
  if (!marks.length) return
  const points = [node, ...marks].map(
    ({ x, y }, index) => frame.poses.get(`${node.id}/${index - 1}`) ?? { x, y },
  )
  const color = frame.colors.get(node.id) ?? frame.palette.color('text-primary')
  context.globalAlpha = frame.selected.has(node.id) ? 1 : 0.5
  context.strokeStyle = color
  context.lineWidth = 2
  context.setLineDash([4, 4])
  context.beginPath()
  const [first, ...rest] = points
  if (first) context.moveTo(first.x, first.y)
  for (const [index, point] of rest.entries()) {
    const [before = point, start = point] = [points[index - 1] ?? points[index], points[index]]
    const after = points[index + 2] ?? point
    // A curve through the marks, as tight as a dolly track is laid.
    const tension = rest.length > 1 ? 0.4 / 2 : 0
    context.bezierCurveTo(
      start.x + (point.x - before.x) * tension,
      start.y + (point.y - before.y) * tension,
      point.x - (after.x - start.x) * tension,
      point.y - (after.y - start.y) * tension,
      point.x,
      point.y,
    )
  }
  context.stroke()
  context.globalAlpha = 1
  for (const [index, { x, y }] of points.entries()) {
    if (!index) continue
    drawDisc(context, x, y, letterOf(index), color, frame, true)
  }
}

/** A shot's number on its tape, or the ring of a mark: as large at every zoom. */
function drawDisc(
  context: CanvasRenderingContext2D,
  x: number,
  y: number,
  text: string,
  color: string,
  frame: PlanFrame,
  isRing = false,
) {
  const { palette, view } = frame
  const unit = 1 / view.scale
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

function drawOver(context: CanvasRenderingContext2D, frame: PlanFrame) {
  const { palette, view, width, height, guides, action, draft } = frame
  const thin = 1 / view.scale
  const [left, top] = [-view.panX / view.scale, -view.panY / view.scale]
  context.lineWidth = thin
  context.strokeStyle = palette.color('brand-text', 0.85)
  context.setLineDash([4 * thin, 3 * thin])
  for (const { type, at } of guides) {
    context.beginPath()
    if (type === 'vertical') {
      context.moveTo(at, top)
      context.lineTo(at, top + height / view.scale)
    } else {
      context.moveTo(left, at)
      context.lineTo(left + width / view.scale, at)
    }
    context.stroke()
  }
  if (action) {
    context.strokeStyle = palette.color('status-error', 0.8)
    context.lineWidth = 1.5
    context.setLineDash([10, 6])
    context.beginPath()
    context.moveTo(action.from.x, action.from.y)
    context.lineTo(action.to.x, action.to.y)
    context.stroke()
    for (const { x, y } of action.offenders) {
      context.setLineDash([5, 4])
      context.lineWidth = 2
      context.beginPath()
      context.arc(x, y, 26, 0, Math.PI * 2)
      context.stroke()
      drawDisc(context, x, y - 40, '180°', palette.color('status-error'), frame)
    }
  }
  const last = draft?.points.at(-1)
  if (draft && last) {
    context.strokeStyle = palette.color('brand-text')
    context.lineWidth = 2 * thin
    context.setLineDash([8 * thin, 4 * thin])
    context.beginPath()
    for (const [index, { x, y }] of draft.points.entries())
      index ? context.lineTo(x, y) : context.moveTo(x, y)
    context.stroke()
    context.setLineDash([])
    for (const { x, y } of draft.points) {
      context.beginPath()
      context.arc(x, y, 4 * thin, 0, Math.PI * 2)
      context.fillStyle = palette.color('brand-text')
      context.fill()
    }
    if (draft.label) writeLabel(context, draft.label, last.x, last.y - 18 * thin, frame, 13 * thin)
  }
}

/** One picture of a plan: for the screen as for files. */
export function drawPlan(context: CanvasRenderingContext2D, frame: PlanFrame, pixelRatio = 1): void {
  const { view, width, height, palette, poses, selected, isPlot, ppm } = frame
  const poseOf = (node: FloorPlanNode): Pose => poses.get(node.id) ?? node
  context.setTransform(pixelRatio, 0, 0, pixelRatio, 0, 0)
  context.fillStyle = palette.color(isPlot ? 'plan-floor' : 'surface-sunken')
  context.fillRect(0, 0, width, height)
  context.translate(view.panX, view.panY)
  context.scale(view.scale, view.scale)
  const edge = 200 / view.scale
  const [left, top] = [-view.panX / view.scale - edge, -view.panY / view.scale - edge]
  const [right, bottom] = [left + width / view.scale + 2 * edge, top + height / view.scale + 2 * edge]
  if (!isPlot) drawFloor(context, frame, poseOf)
  if (frame.hasGrid) drawGrid(context, frame)
  const nodes = inDrawingOrder(frame.nodes)
  let hasCones = false
  for (const node of nodes) {
    const { type, properties } = node
    const pose = poseOf(node)
    const drawing = drawingOf(node, isPlot, ppm)
    const reach = (drawing.width + drawing.height) / 2
    if (!hasCones && !['floorplan_image', 'background', 'stairs', 'furniture', 'prop'].includes(type)) {
      // What cameras see lies on the floor, below walls and people.
      drawCones(context, frame, poseOf)
      hasCones = true
    }
    if (type === 'camera' || type === 'actor') drawMove(context, node, frame)
    if (pose.x + reach < left || pose.x - reach > right || pose.y + reach < top || pose.y - reach > bottom)
      continue
    const isSelected = selected.has(node.id)
    context.save()
    context.translate(pose.x, pose.y)
    context.rotate((pose.rotation * Math.PI) / 180)
    const picture = properties.src ? frame.images.get(properties.src) : undefined
    if (type === 'background' || type === 'floorplan_image') {
      context.globalAlpha = properties.opacity ?? 1
      if (picture)
        context.drawImage(picture, -drawing.width / 2, -drawing.height / 2, drawing.width, drawing.height)
      context.globalAlpha = 1
    } else if (type === 'text') {
      context.fillStyle = properties.color ?? palette.color('text-primary')
      context.font = fontOf(frame, Number(properties.fontSize) || 16, 700)
      context.textAlign = 'center'
      context.textBaseline = 'middle'
      context.fillText(node.label || 'Text', 0, 0, 320)
    } else
      paintShapes(
        context,
        drawing.shapes,
        { ...drawing.paint, isSelected },
        palette,
        frame.colors.get(node.id) ?? properties.color,
      )
    if (isSelected) {
      const gap = 5
      context.strokeStyle = palette.color('brand-text')
      context.lineWidth = 1.5 / view.scale
      context.setLineDash([])
      context.strokeRect(
        -drawing.width / 2 - gap,
        -drawing.height / 2 - gap,
        drawing.width + 2 * gap,
        drawing.height + 2 * gap,
      )
      if (selected.size === 1) {
        const top = -drawing.height / 2
        context.beginPath()
        context.moveTo(0, top - gap)
        context.lineTo(0, top - turnHandle / view.scale)
        context.stroke()
        context.beginPath()
        context.arc(0, top - turnHandle / view.scale, 6 / view.scale, 0, Math.PI * 2)
        context.fillStyle = palette.color('plan-floor')
        context.fill()
        context.stroke()
      }
    }
    context.restore()
    const number = frame.numbers.get(node.id)
    if (number)
      drawDisc(
        context,
        pose.x,
        pose.y + 20 + 14 / view.scale,
        number,
        frame.colors.get(node.id) ?? palette.color('brand-text'),
        frame,
      )
    const patch = frame.patches.get(node.id)
    if (patch) drawPatch(context, pose, patch, frame)
    const label = frame.labels.get(node.id)
    if (label && (type === 'actor' || frame.hovered === node.id)) {
      const offset = frame.labelOffsets.get(node.id)
      writeLabel(
        context,
        label,
        pose.x + (offset?.x ?? 0),
        pose.y - drawing.height / 2 - (10 - (offset?.y ?? 0)) / view.scale,
        frame,
      )
    }
  }
  if (!hasCones) drawCones(context, frame, poseOf)
  drawOver(context, frame)
}

function drawPatch(
  context: CanvasRenderingContext2D,
  { x, y }: Pose,
  { text, isDoubled }: { text: string; isDoubled: boolean },
  frame: PlanFrame,
) {
  const { palette, view } = frame
  const unit = 1 / view.scale
  context.font = fontOf(frame, 10 * unit, 700)
  const width = Math.max(20 * unit, context.measureText(text).width + 8 * unit)
  const top = y + 24 + 8 * unit
  context.beginPath()
  context.roundRect(x - width / 2, top, width, 15 * unit, 3 * unit)
  context.fillStyle = palette.color(isDoubled ? 'status-error' : 'plan-floor')
  context.strokeStyle = palette.color(isDoubled ? 'status-error' : 'plan-line')
  context.lineWidth = unit
  context.setLineDash([])
  context.fill()
  context.stroke()
  context.fillStyle = palette.color(isDoubled ? 'paper' : 'text-primary')
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  context.fillText(text, x, top + 8 * unit)
}
