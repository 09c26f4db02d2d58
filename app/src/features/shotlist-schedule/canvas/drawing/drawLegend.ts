/*
 * Lays out the lamp legend as a grid of fixed cells, each with a shrunken symbol, a count and a
 * name. legendHeight and drawLegend share columnsOf, so the height that a caller reserves matches
 * the rows that are drawn, as long as both get the same width and word size. The origin must
 * already stand at the legend's top left corner.
 */
import type { LegendRow } from '@/data/lighting'
import { footprintOf, getFixtureComponent, plotSymbol } from '@/data/lighting/symbols'
import { paintShapes } from './drawThing'
import type { PlanFrame } from './frame'

const cell = { width: 170, height: 36 }
const edge = 12

/**
 * A width of 800 gives floor(776 / 170) = 4 columns; a picture narrower than a cell still gets
 * one, which also prevents a division by zero.
 */
const columnsOf = (width: number) => Math.max(1, Math.floor((width - 2 * edge) / cell.width))

/** Of a picture so wide, whose words are so large. */
export const legendHeight = (count: number, width: number, wordSize: number): number =>
  count ? (Math.ceil(count / columnsOf(width / wordSize)) * cell.height + 2 * edge) * wordSize : 0

/** The symbols of a plan's lamps with their names, in rows below it. */
export function drawLegend(
  context: CanvasRenderingContext2D,
  rows: readonly (LegendRow & { name: string })[],
  { palette, isPlot, wordSize = 1, ...frame }: PlanFrame,
): void {
  if (!rows.length) return
  // The scale stays on the context after the return, so a caller that draws on must save and
  // restore around this. From here on lengths are in word units, which is why the width is divided
  // and legendHeight gets 1.
  context.scale(wordSize, wordSize)
  const width = frame.width / wordSize
  const columns = columnsOf(width)
  context.fillStyle = palette.color('plan-floor')
  context.fillRect(0, 0, width, legendHeight(rows.length, width, 1))
  context.strokeStyle = palette.color('plan-line')
  context.lineWidth = 1
  context.setLineDash([])
  context.beginPath()
  context.moveTo(edge, 0.5)
  context.lineTo(width - edge, 0.5)
  context.stroke()
  for (const [index, { category, size, colorTemperature, gel, grid, count, name }] of rows.entries()) {
    // With 4 columns, index 5 lands in column 1 of row 1: x = 12 + 170 = 182, y = 12 + 36 + 18 =
    // 66, the middle of its cell.
    const x = edge + (index % columns) * cell.width
    const y = edge + Math.floor(index / columns) * cell.height + cell.height / 2
    const [wide, high] = footprintOf(category, size)
    // Symbols shrink to fit 28 by 30 but are not enlarged: a footprint of 56 by 30 gets min(1,
    // 0.5, 1) = 0.5.
    const scale = Math.min(1, 28 / wide, 30 / high)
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
