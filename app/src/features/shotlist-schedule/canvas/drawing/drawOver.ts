/*
 * Draws the layer of interaction above the finished plan: frames around chosen or held things, the
 * name under the pointer, guides, the line of action, a line or room being drawn, and the
 * selection rectangle. It works in plan coordinates, so lookAt must have set the transform before.
 * Lengths divided by view.scale keep their size on screen, the others grow with the zoom. Styles
 * are set directly on the context without saving it, so each step sets what it needs.
 */
import { drawDisc, writeLabel } from './drawMarks'
import { drawChoice } from './drawThing'
import { drawingOf, type PlanFrame, poseOf, reachBelow } from './frame'

type Context = CanvasRenderingContext2D

function drawGuides(context: Context, { palette, view, width, height, guides = [] }: PlanFrame) {
  // One screen pixel in plan units: 0.5 at a scale of 2.
  const thin = 1 / view.scale
  // Turns the screen's left edge into a plan coordinate, so that a guide spans just the visible
  // part: a panX of 100 at scale 2 gives -50.
  const left = -view.panX / view.scale
  const top = -view.panY / view.scale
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
}

/** The line between two people, and the cameras that stand beyond it. */
function drawAction(context: Context, frame: PlanFrame) {
  const { action, palette } = frame
  if (!action) return
  context.strokeStyle = palette.color('status-error', 0.8)
  // Widths, dashes and ring radius here are plan lengths, so they grow with the zoom, unlike those
  // of the guides.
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

function drawDraft(context: Context, frame: PlanFrame) {
  const { draft, palette, view } = frame
  const first = draft?.points[0]
  const last = draft?.points.at(-1)
  // A draft without points draws nothing. With a single point first and last are the same, which
  // leaves just its dot.
  if (!draft || !first || !last) return
  const thin = 1 / view.scale
  context.strokeStyle = palette.color('brand-text')
  context.fillStyle = palette.color('brand-text')
  context.lineWidth = 2 * thin
  context.setLineDash([8 * thin, 4 * thin])
  context.beginPath()
  // A room is spanned by its first and last points as opposite corners. Dragging up or left gives
  // negative sizes, which rect accepts.
  if (draft.isRoom) context.rect(first.x, first.y, last.x - first.x, last.y - first.y)
  else {
    for (const [index, { x, y }] of draft.points.entries())
      index ? context.lineTo(x, y) : context.moveTo(x, y)
  }
  context.stroke()
  context.setLineDash([])
  for (const { x, y } of draft.points) {
    context.beginPath()
    context.arc(x, y, 4 * thin, 0, Math.PI * 2)
    context.fill()
  }
  // Beside a thumb, the end of a line is hidden: its length stands above the middle.
  if (draft.label) {
    // The label belongs to the leg now being drawn: for (0,0), (100,0), (100,80) it stands at x
    // 100, y 40 less 16 pixels. For a room it sits above the middle of the diagonal.
    const before = draft.isRoom ? first : (draft.points.at(-2) ?? first)
    writeLabel(
      context,
      draft.label,
      (before.x + last.x) / 2,
      (before.y + last.y) / 2 - 16 * thin,
      frame,
      14 * thin,
    )
  }
}

/** What belongs to the hand at work, on top of everything. */
export function drawOver(context: Context, frame: PlanFrame): void {
  const { palette, selected, held, hovered, view } = frame
  // Without a choice or a held thing the loop over all nodes is skipped. A held node takes its
  // holder's colour and loses the turn handle, even if it is selected here too.
  for (const node of selected.size || held?.size ? frame.nodes : []) {
    const holder = held?.get(node.id)
    if (holder) drawChoice(context, node, frame, palette.color(holder), false)
    else if (selected.has(node.id))
      drawChoice(context, node, frame, palette.color('brand-text'), selected.size === 1)
  }
  // Selected things show no hover name, and actors are left out because drawWords already writes
  // theirs.
  const near = hovered && !selected.has(hovered) && frame.nodes.find(({ id }) => id === hovered)
  const label = near && near.type !== 'actor' ? frame.labels.get(near.id) : undefined
  if (near && label) {
    const pose = poseOf(frame, near)
    // The reach below the centre serves as the reach above it too, with 10 screen pixels of air.
    const above = reachBelow(pose, drawingOf(near, frame.isPlot, frame.ppm)) + 10 / view.scale
    writeLabel(context, label, pose.x, pose.y - above, frame)
  }
  drawGuides(context, frame)
  drawAction(context, frame)
  drawDraft(context, frame)
  if (!frame.frame) return
  const { left, top, right, bottom } = frame.frame
  context.setLineDash([])
  context.lineWidth = 1 / view.scale
  context.strokeStyle = palette.color('brand-text')
  context.fillStyle = palette.color('brand-text', 0.08)
  context.fillRect(left, top, right - left, bottom - top)
  context.strokeRect(left, top, right - left, bottom - top)
}
