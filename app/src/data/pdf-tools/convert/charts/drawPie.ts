/*
 * Draws one series as filled polygons around a common middle. `turn` is the part of the circle
 * already used, from 0 to 1: it tells where the next slice starts and must grow only after the
 * slice and its label are placed.
 */
import { cellText, currentWriting } from '../sheets/cellText'
import type { Chart } from './chart'
import type { Area, Drawing } from './Drawing'
import { isDark } from './seriesColors'

/** The first series as slices, from the top on, as the hands of a clock go. */
export function drawPie(drawing: Drawing, { series: [series] }: Chart, area: Area): void {
  if (!series) return
  // Missing and negative values count as 0 but keep their places, as `ownColors` goes by index.
  const values = series.values.map((value) => Math.max(0, value ?? 0))
  const total = values.reduce((sum, value) => sum + value, 0)
  if (!total) return
  const radius = Math.min(area.width, area.height) / 2
  const middle = area.x + area.width / 2
  const center = area.y + area.height / 2
  const at = (turn: number, distance: number) => ({
    x: middle + Math.sin(turn * 2 * Math.PI) * distance,
    y: center - Math.cos(turn * 2 * Math.PI) * distance,
  })
  let turn = 0
  for (const [index, value] of values.entries()) {
    const share = value / total
    if (!share) continue
    // The arc is made of straight pieces of about 4 degrees: a quarter takes 23. Two at least give
    // thin slices a point within their arc.
    const steps = Math.max(2, Math.ceil(share * 90))
    const edge = Array.from({ length: steps + 1 }, (_, step) => at(turn + (share * step) / steps, radius))
    drawing.add({
      type: 'polyline',
      points: [{ x: middle, y: center }, ...edge],
      closePath: true,
      color: series.ownColors.get(index) ?? series.color,
      lineColor: '#FFFFFF',
      lineWidth: 0.75,
    })
    const place = at(turn + share / 2, radius * 0.7)
    const fill = series.ownColors.get(index) ?? series.color
    const [v, z] = series.labels === 'share' ? [share, '0%'] : [value, series.format]
    if (series.labels) {
      drawing.write(cellText({ t: 'n', v, z }, currentWriting()), place.x, place.y - drawing.size * 0.6, {
        align: 'center',
        ...(isDark(fill) && { color: '#FFFFFF' }),
      })
    }
    turn += share
  }
}
