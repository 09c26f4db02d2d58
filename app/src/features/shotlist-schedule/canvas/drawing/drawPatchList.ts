/*
 * Draws the patch table as a header and one ruled row per lamp, with a symbol in front of the text
 * cells. patchListHeight and drawPatchList use the same row height and edges, so the reserved
 * space fits the drawn rows; a table without rows takes no space and draws nothing. As in the
 * legend, the word scale stays on the context, and all further lengths are in word units.
 */
import type { PatchTable } from '../lights/patchTable'
import { paintShapes } from './drawThing'
import { drawingOf, type PlanFrame } from './frame'

const rowHeight = 30
const edge = 12
/** Widths of channel, device, gel, kelvin, height and address; the device takes what is left. */
const widths = [70, 0, 170, 80, 80, 90]
const symbolWidth = 44

/** How high the list of lamps is with words of this size. */
export const patchListHeight = ({ rows }: PatchTable, wordSize: number): number =>
  rows.length ? ((rows.length + 1) * rowHeight + 2 * edge) * wordSize : 0

/** The lamps of a plan in rows below it, each with its symbol. */
export function drawPatchList(
  context: CanvasRenderingContext2D,
  table: PatchTable,
  { palette, isPlot, ppm, wordSize = 1, ...frame }: PlanFrame,
): void {
  if (!table.rows.length) return
  context.scale(wordSize, wordSize)
  const width = frame.width / wordSize
  // At a width of 800 the device gets 800 - 24 - 44 - 490 = 242.
  const device = width - 2 * edge - symbolWidth - widths.reduce((sum, one) => sum + one, 0)
  context.fillStyle = palette.color('plan-floor')
  context.fillRect(0, 0, width, patchListHeight(table, 1))
  context.strokeStyle = palette.color('plan-line')
  context.setLineDash([])
  context.textBaseline = 'middle'
  context.textAlign = 'left'
  // Cells follow the order of widths and take the fill colour that is set at the time of the call.
  // The maximum width of room - 10 squeezes long text, so that it does not run into the next
  // column.
  const write = (cells: readonly string[], y: number, fontOf: (column: number) => string) => {
    let x = edge + symbolWidth
    for (const [column, text] of cells.entries()) {
      const room = widths[column] || device
      context.font = fontOf(column)
      context.fillText(text, x, y, room - 10)
      x += room
    }
  }
  const rule = (y: number, thickness: number) => {
    context.lineWidth = thickness
    context.beginPath()
    context.moveTo(edge, y)
    context.lineTo(width - edge, y)
    context.stroke()
  }
  context.fillStyle = palette.color('text-muted')
  write(table.heads, edge + rowHeight / 2, () => `500 11px ${palette.font}`)
  for (const [index, { light, cells }] of table.rows.entries()) {
    const top = edge + (index + 1) * rowHeight
    // Each rule lies on top of its row; the first is thicker, as it parts the heads from the
    // lamps.
    rule(top, index ? 0.5 : 1)
    const { shapes, width: wide, height: high, scale, paint } = drawingOf(light, isPlot, ppm)
    // The drawn size includes the drawing's scale, but the shapes are painted without it, so it is
    // divided out. A symbol of 60 by 96 at scale 2 is 30 by 48, which gives min(1, 1, 0.5) = 0.5.
    const fit = Math.min(1, 30 / (wide / scale), 24 / (high / scale))
    context.save()
    context.translate(edge + 18, top + rowHeight / 2)
    context.scale(fit, fit)
    paintShapes(context, shapes, paint, palette)
    context.restore()
    // Before the first row the restored fill is still the muted colour of the heads.
    context.fillStyle = palette.color('text-primary')
    context.strokeStyle = palette.color('plan-line')
    context.setLineDash([])
    write(cells, top + rowHeight / 2, (column) => `${column ? 400 : 700} 13px ${palette.font}`)
  }
}
