/*
 * Paints a single node: its symbol, picture or note, the words beside it, and the frame that shows
 * it is chosen. drawingOf supplies shapes and size and poseOf the place, so all three painters
 * agree on where the node is. Symbol and frame turn with the node inside save and restore, while
 * words are drawn in unrotated plan coordinates and stay upright. paintShapes also serves the
 * legend and the patch list, which bring their own placing and scale.
 */
import { type PaintOptions, paintOf, type SymbolRole, type SymbolShape } from '@/data/lighting/symbols'
import { textLines } from '@/data/preproduction/floorplan'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { drawDisc, drawTag, fontOf, writeLabel } from './drawMarks'
import { drawingOf, overhang, type PlanFrame, pixelOf, poseOf, radians, reachBelow } from './frame'
import type { PlanPalette } from './palette'

/** Pixels between something and the handle that turns it. */
export const turnHandle = 26
/**
 * A plan length that grows with the zoom, whereas turnHandle is divided by the scale and keeps its
 * size on screen.
 */
const selectionGap = 5

/**
 * Shared by all drawings and keyed by the path text, so equal shapes are parsed once.
 */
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

/** Surfaces that take the colour that somebody gave a thing; of all others it is the outline. */
const ownFill: ReadonlySet<SymbolRole> = new Set(['camera', 'person', 'wall', 'ink'])

/**
 * Shapes are painted in list order, later ones on top. Alpha returns to 1 at the end, but colours,
 * line width, cap and dash stay as the last shape left them, so callers wrap this in save and
 * restore.
 */
export function paintShapes(
  context: CanvasRenderingContext2D,
  shapes: readonly SymbolShape[],
  options: PaintOptions,
  palette: PlanPalette,
  own?: string,
): void {
  for (const { role, d, opacity = 1, strokeWidth, dash, cap } of shapes) {
    const paint = paintOf(role, options)
    const path = pathOf(d)
    const isFilled = ownFill.has(role)
    context.globalAlpha = opacity
    // Fill and stroke are each optional. With a red own colour, a wall is filled red and keeps its
    // palette outline, while a role outside ownFill keeps its palette fill and gets a red outline.
    if (paint.fill) {
      context.fillStyle =
        own && isFilled ? own : palette.color(paint.fill, paint.isBeam ? palette.beamAlpha : 1)
      context.fill(path)
    }
    if (paint.stroke) {
      // Strokes in brand-text keep that colour even when the thing has its own.
      context.strokeStyle =
        own && !isFilled && paint.stroke !== 'brand-text' ? own : palette.color(paint.stroke)
      context.lineWidth = strokeWidth ?? paint.strokeWidth ?? 1
      context.lineCap = cap ?? 'butt'
      context.setLineDash(dash ? [...dash] : [])
      context.stroke(path)
    }
  }
  context.globalAlpha = 1
}

/**
 * Relies on drawThing having moved and turned the context, so the text is centred on 0, 0. A
 * missing, zero or unreadable font size becomes 16, and an empty label is shown as 'Text'.
 */
function writeNote(context: CanvasRenderingContext2D, node: FloorPlanNode, frame: PlanFrame) {
  const size = Number(node.properties.fontSize) || 16
  const lines = textLines(node.label || 'Text', size)
  context.fillStyle = node.properties.color ?? frame.palette.color('text-primary')
  context.font = fontOf(frame, size, 700)
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  // Lines are spread evenly around the middle: three lines at size 16 stand at -20, 0 and 20.
  for (const [index, line] of lines.entries())
    context.fillText(line, 0, (index - (lines.length - 1) / 2) * size * 1.25)
}

/** Something that stands on the plan, without what is written beside it. */
export function drawThing(context: CanvasRenderingContext2D, node: FloorPlanNode, frame: PlanFrame): void {
  const { palette, isPlot, ppm } = frame
  const { type, properties } = node
  const pose = poseOf(frame, node)
  const drawing = drawingOf(node, isPlot, ppm)
  context.save()
  context.translate(pose.x, pose.y)
  context.rotate(radians(pose.rotation))
  if (type === 'background' || type === 'floorplan_image') {
    // A picture that is not in frame.images draws nothing, and its node keeps its place.
    const picture = properties.src ? frame.images.get(properties.src) : undefined
    context.globalAlpha = properties.opacity ?? 1
    if (picture)
      context.drawImage(picture, -drawing.width / 2, -drawing.height / 2, drawing.width, drawing.height)
  } else if (type === 'text') writeNote(context, node, frame)
  else {
    // Shapes are in the symbol's own units and need this scale; pictures above already use the
    // full plan size.
    context.scale(drawing.scale, drawing.scale)
    paintShapes(
      context,
      drawing.shapes,
      { ...drawing.paint, isSelected: frame.selected.has(node.id) },
      palette,
      frame.colors.get(node.id) ?? properties.color,
    )
  }
  context.restore()
}

/** Numbers, channels and names beside a thing: upright, and as large at every zoom. */
export function drawWords(context: CanvasRenderingContext2D, node: FloorPlanNode, frame: PlanFrame): void {
  const unit = pixelOf(frame)
  const pose = poseOf(frame, node)
  const drawing = drawingOf(node, frame.isPlot, frame.ppm)
  const number = frame.numbers.get(node.id)
  // The gap mixes units: 20 grows with the symbol and 14 stays in screen pixels, so the disc
  // clears the symbol at any zoom.
  if (number) {
    drawDisc(
      context,
      pose.x,
      pose.y + 20 * drawing.scale + 14 * unit,
      number,
      frame.colors.get(node.id) ?? frame.palette.color('brand-text'),
      frame,
    )
  }
  const offset = frame.labelOffsets.get(node.id)
  const tag = frame.tags.get(node.id)
  if (tag) {
    // Lamps get extra room below for the overhang, which scales with the symbol.
    const yoke = node.type === 'light' ? overhang * drawing.scale : 0
    const reach = reachBelow(pose, drawing) + yoke
    // Offsets are in screen pixels, hence the factor unit. Just the vertical part moves a tag, and
    // a place from tagPlaces replaces this one entirely.
    const below = { x: pose.x, y: pose.y + reach + (6 + (offset?.y ?? 0)) * unit }
    const { x, y } = frame.tagPlaces?.get(node.id) ?? below
    drawTag(context, x, y, tag, frame)
  }
  const label = frame.labels.get(node.id)
  // Names of other things are left to drawOver, which shows them under the pointer.
  if (label && node.type === 'actor') {
    writeLabel(
      context,
      label,
      pose.x + (offset?.x ?? 0),
      pose.y - reachBelow(pose, drawing) - (10 - (offset?.y ?? 0)) * unit,
      frame,
    )
  }
}

/** The frame around what is chosen, or what a colleague has in hand. */
export function drawChoice(
  context: CanvasRenderingContext2D,
  node: FloorPlanNode,
  frame: PlanFrame,
  color: string,
  hasHandle: boolean,
): void {
  const { view, palette } = frame
  const { width, height } = drawingOf(node, frame.isPlot, frame.ppm)
  const pose = poseOf(frame, node)
  // The frame is centred on the node: a thing of 40 by 20 gives right 25 and top -15, so a
  // rectangle of 50 by 30.
  const right = width / 2 + selectionGap
  const top = -height / 2 - selectionGap
  context.save()
  context.translate(pose.x, pose.y)
  context.rotate(radians(pose.rotation))
  context.strokeStyle = color
  context.lineWidth = 1.5 / view.scale
  context.setLineDash([])
  context.strokeRect(-right, top, 2 * right, -2 * top)
  if (hasHandle) {
    // Measured from the thing's edge, not from the frame: at height 20 and scale 2 the handle sits
    // at -10 - 13 = -23. It turns with the thing, because the context is rotated.
    const handle = -height / 2 - turnHandle / view.scale
    context.beginPath()
    context.moveTo(0, top)
    context.lineTo(0, handle)
    context.stroke()
    context.beginPath()
    context.arc(0, handle, 6 / view.scale, 0, Math.PI * 2)
    context.fillStyle = palette.color('plan-floor')
    context.fill()
    context.stroke()
  }
  context.restore()
}
