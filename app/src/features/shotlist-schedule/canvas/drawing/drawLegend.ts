import type { LegendRow } from '@/data/lighting'
import { footprintOf, getFixtureComponent, plotSymbol } from '@/data/lighting/symbols'
import { paintShapes } from './drawThing'
import type { PlanFrame } from './frame'

const cell = { width: 200, height: 40 }
const edge = 12

const columnsOf = (width: number) => Math.max(1, Math.floor((width - 2 * edge) / cell.width))

export const legendHeight = (count: number, width: number): number =>
  count ? Math.ceil(count / columnsOf(width)) * cell.height + 2 * edge : 0

/** The symbols of a plan's lamps with their names, in rows below it. */
export function drawLegend(
  context: CanvasRenderingContext2D,
  rows: readonly (LegendRow & { name: string })[],
  { width, palette, isPlot }: PlanFrame,
): void {
  if (!rows.length) return
  const columns = columnsOf(width)
  context.fillStyle = palette.color('plan-floor')
  context.fillRect(0, 0, width, legendHeight(rows.length, width))
  context.strokeStyle = palette.color('plan-line')
  context.lineWidth = 1
  context.setLineDash([])
  context.beginPath()
  context.moveTo(edge, 0.5)
  context.lineTo(width - edge, 0.5)
  context.stroke()
  for (const [index, { category, size, colorTemperature, gel, grid, count, name }] of rows.entries()) {
    const x = edge + (index % columns) * cell.width
    const y = edge + Math.floor(index / columns) * cell.height + cell.height / 2
    const [wide, high] = footprintOf(category, size)
    const scale = Math.min(1, 36 / wide, 32 / high)
    context.save()
    context.translate(x + 20, y)
    context.scale(scale, scale)
    const shapes = isPlot
      ? plotSymbol(category, size)
      : getFixtureComponent(category)({ size, colorTemperature, gel, grid })
    paintShapes(context, shapes, { colorTemperature, gel }, palette)
    context.restore()
    context.fillStyle = palette.color('text-primary')
    context.textBaseline = 'middle'
    context.textAlign = 'left'
    context.font = `700 13px ${palette.font}`
    context.fillText(`${count}×`, x + 46, y)
    context.font = `400 13px ${palette.font}`
    const words = [name, gel, grid && 'grid'].filter(Boolean).join(' · ')
    context.fillText(words, x + 70, y, cell.width - 76)
  }
}
