/*
 * Puts a whole chart together as one pdfmake node. `setChart` derives the text size from the
 * chart's size, then cuts the area down step by step: the title takes its height from the top, the
 * legend from the bottom, and the pie or plot gets the rest. `drawTitle` and `drawLegend`
 * therefore return the height they used, with a gap, and must run before the plot is drawn.
 */
import type { Content as Node } from 'pdfmake/interfaces'
import { breakLines } from '../flow/breakLines'
import { measureText } from '../flow/measureText'
import type { Chart } from './chart'
import { type Area, Drawing } from './Drawing'
import { drawPie } from './drawPie'
import { drawPlot } from './drawPlot'

/** Words across the middle of the chart; answers their height. */
function drawTitle(drawing: Drawing, title: string, area: Area): number {
  if (!title) return 0
  const size = drawing.size * 1.3
  const lines = breakLines(title, area.width, size)
  lines.forEach((line, index) => {
    drawing.write(line, area.x + area.width / 2, area.y + index * size * 1.2, {
      align: 'center',
      size,
      bold: true,
    })
  })
  return lines.length * size * 1.2 + drawing.size * 0.6
}

interface Entry {
  name: string
  color: string
}

/** What each colour stands for, below the plot; answers its height. */
function drawLegend(drawing: Drawing, entries: readonly Entry[], area: Area): number {
  const { size } = drawing
  const widthOf = ({ name }: Entry) => measureText(name, size) + size * 2.2
  const rows: Entry[][] = [[]]
  let used = 0
  for (const entry of entries) {
    // `used > 0` keeps an entry that is wider than the area from leaving an empty row before it.
    if (used > 0 && used + widthOf(entry) > area.width) {
      rows.push([])
      used = 0
    }
    rows.at(-1)?.push(entry)
    used += widthOf(entry)
  }
  const rowHeight = size * 1.4
  const height = rows.length * rowHeight
  const top = area.y + area.height - height
  rows.forEach((row, index) => {
    let x = area.x + (area.width - row.reduce((sum, entry) => sum + widthOf(entry), 0)) / 2
    const y = top + index * rowHeight
    for (const entry of row) {
      drawing.add({ type: 'rect', x, y: y + size * 0.25, w: size * 0.7, h: size * 0.7, color: entry.color })
      drawing.write(entry.name, x + size, y)
      x += widthOf(entry)
    }
  })
  return height + size * 0.6
}

/** A chart drawn plainly: what it says counts, not its decoration. It takes the whole size. */
export function setChart(chart: Chart, width: number, height: number): Node {
  // A chart of 400 by 200 points gets the smaller of 16.7 and 11.1, so 11.1; the limits are 5 and
  // 14.
  const drawing = new Drawing(Math.max(5, Math.min(14, height / 18, width / 24)))
  const gap = drawing.size * 0.8
  const area = { x: gap, y: gap, width: width - 2 * gap, height: height - 2 * gap }
  const taken = drawTitle(drawing, chart.title, area)
  area.y += taken
  area.height -= taken
  const [first] = chart.series
  const isPie = first?.shape === 'pie'
  // A pie's slices all belong to one series, so its legend names the categories. Elsewhere it
  // names the series, without those that have no name.
  const entries = isPie
    ? first.values.map((_, index) => ({
        name: chart.categories[index] ?? String(index + 1),
        color: first.ownColors.get(index) ?? first.color,
      }))
    : chart.series.filter(({ name }) => name)
  if (entries.length && chart.hasLegend) area.height -= drawLegend(drawing, entries, area)
  // In less room than this the title and the legend stand alone.
  if (area.width > 20 && area.height > 20) {
    if (isPie) drawPie(drawing, chart, area)
    else drawPlot(drawing, chart, area)
  }
  return drawing.finish(width, height)
}
