import { inDrawingOrder } from '@/data/preproduction/floorplan'
import type { FloorPlanNode, FloorPlanNodeType } from '@/data/records/floorPlanNodes'
import { drawCone, drawFocusLines } from './drawCoverage'
import { drawMove } from './drawMarks'
import { drawOver } from './drawOver'
import { drawFloor, drawGrid } from './drawRoom'
import { drawThing, drawWords } from './drawThing'
import { drawingOf, type PlanFrame, poseOf } from './frame'

/** What cameras see lies on these, below walls and people. */
const ground: ReadonlySet<FloorPlanNodeType> = new Set([
  'floorplan_image',
  'background',
  'stairs',
  'furniture',
  'prop',
])

const orders = new WeakMap<readonly FloorPlanNode[], FloorPlanNode[]>()
function ordered(nodes: readonly FloorPlanNode[]): FloorPlanNode[] {
  const order = orders.get(nodes) ?? inDrawingOrder(nodes)
  orders.set(nodes, order)
  return order
}

/** Brings plan and paper together: from here on, lengths are those of the plan. */
export function lookAt(context: CanvasRenderingContext2D, { view }: PlanFrame, pixelRatio: number): void {
  context.setTransform(
    view.scale * pixelRatio,
    0,
    0,
    view.scale * pixelRatio,
    view.panX * pixelRatio,
    view.panY * pixelRatio,
  )
}

/** Finds the things that reach into the picture. */
function finder(frame: PlanFrame) {
  const { view, width, height, isPlot, ppm } = frame
  const edge = 60 / view.scale
  const left = -view.panX / view.scale - edge
  const top = -view.panY / view.scale - edge
  const right = left + width / view.scale + 2 * edge
  const bottom = top + height / view.scale + 2 * edge
  return (node: FloorPlanNode) => {
    const { x, y } = poseOf(frame, node)
    const drawing = drawingOf(node, isPlot, ppm)
    const reach = (drawing.width + drawing.height) / 2
    return x + reach >= left && x - reach <= right && y + reach >= top && y - reach <= bottom
  }
}

const hasMove = ({ type }: FloorPlanNode) => type === 'camera' || type === 'actor'

/**
 * Draws piece by piece, so that a large plan can be spread over several frames. Things in `live` are left out: they are
 * drawn on top, by `drawLive`.
 */
export function* drawStill(
  context: CanvasRenderingContext2D,
  frame: PlanFrame,
  live: ReadonlySet<string> = new Set(),
): Generator<void, void> {
  const { palette, isPlot } = frame
  const { canvas } = context
  const isSeen = finder(frame)
  const nodes = ordered(frame.nodes).filter(({ id }) => !live.has(id))
  context.save()
  context.resetTransform()
  context.fillStyle = palette.color(isPlot ? 'plan-floor' : 'surface-sunken')
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.restore()
  if (!isPlot) drawFloor(context, frame)
  if (frame.hasGrid) drawGrid(context, frame)
  yield
  const draw = function* (isGround: boolean) {
    for (const node of nodes) {
      if (ground.has(node.type) !== isGround) continue
      if (hasMove(node)) drawMove(context, node, frame)
      if (!isSeen(node)) continue
      drawThing(context, node, frame)
      yield
    }
  }
  yield* draw(true)
  for (const node of nodes) {
    drawCone(context, node, frame)
    if (frame.cones.has(node.id)) yield
  }
  yield* draw(false)
  for (const node of nodes) {
    if (isSeen(node)) drawWords(context, node, frame)
  }
}

/** Draws what moves, or is chosen. */
export function drawLive(
  context: CanvasRenderingContext2D,
  frame: PlanFrame,
  live: ReadonlySet<string>,
): void {
  const nodes = live.size ? ordered(frame.nodes).filter(({ id }) => live.has(id)) : []
  for (const node of nodes) drawCone(context, node, frame)
  for (const node of nodes) {
    if (hasMove(node)) drawMove(context, node, frame)
    drawThing(context, node, frame)
  }
  for (const node of nodes) drawWords(context, node, frame)
  drawFocusLines(context, frame)
  drawOver(context, frame)
}

/** Draws the whole plan as one picture, for files and papers. */
export function* drawPlan(
  context: CanvasRenderingContext2D,
  frame: PlanFrame,
  pixelRatio = 1,
): Generator<void, void> {
  lookAt(context, frame, pixelRatio)
  yield // The first stroke makes room for all the pixels, which takes longer than many others.
  yield* drawStill(context, frame)
  drawLive(context, frame, new Set())
}
