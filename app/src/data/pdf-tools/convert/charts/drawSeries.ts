/*
 * Turns a chart's numbers into shapes in two steps. `stackValues` finds where each value begins
 * and ends, which the axes need before anything can be placed; `drawSeries` then takes the same
 * map and turns the spans into points with the functions of `Plot`. The map's keys are the series
 * objects themselves, so a copied series would find no spans and be left out without an error.
 */
import { cellText, currentWriting } from '../sheets/cellText'
import type { Chart, ChartSeries } from './chart'
import type { Drawing } from './Drawing'
import { isDark } from './seriesColors'

/** Where the bar or the area of a value begins and ends. */
export type Span = { from: number; to: number } | undefined

interface Plot {
  /** How many categories share the axis. */
  count: number
  /**
   * Gives a place from 0 to 1 along the axis. For scatter charts it takes the point's own number
   * instead of a category's index.
   */
  placeOf: (category: number) => number
  at: (place: number, value: number, scale: 0 | 1) => { x: number; y: number }
}

/** Stacked values stand on each other, those below nothing hang below each other. */
export function stackValues(series: readonly ChartSeries[]): Map<ChartSeries, Span[]> {
  const totals = new Map<string, number>()
  for (const { shape, values, stacking } of series) {
    if (stacking === 'share') {
      // Sums are taken without signs: 30 and -10 make 40 and become 0.75 and -0.25.
      values.forEach((value = 0, index) => {
        const key = `${shape}${index}`
        totals.set(key, (totals.get(key) ?? 0) + Math.abs(value))
      })
    }
  }
  const ends = new Map<string, number>()
  return new Map(
    series.map((one) => {
      const { shape, values, stacking } = one
      const spans = values.map((value, index): Span => {
        if (value === undefined) return undefined
        if (!stacking) return { from: 0, to: value }
        // Where all values of a category are 0, so is their sum; dividing by 1 instead avoids NaN.
        const shown = stacking === 'share' ? value / (totals.get(`${shape}${index}`) || 1) : value
        // The sign is part of the key, so each category has two stacks: 3, -2 and 4 give 0 to 3, 0
        // to -2 and 3 to 7. The series must be taken in their order, as each one moves the ends
        // for the next.
        const key = `${shape}${index}${shown < 0}`
        const from = ends.get(key) ?? 0
        ends.set(key, from + shown)
        return { from, to: from + shown }
      })
      return [one, spans]
    }),
  )
}

export function drawSeries(
  drawing: Drawing,
  chart: Chart,
  spans: ReadonlyMap<ChartSeries, readonly Span[]>,
  { count, placeOf, at }: Plot,
): void {
  const bars = chart.series.filter(({ shape }) => shape === 'bar')
  const lanes = bars.filter(({ stacking }) => !stacking)
  // Unstacked series have a lane each, and all stacked ones share one more, the last. The lanes
  // together fill 0.7 of a category: with 4 categories and 2 lanes a bar is 0.0875 of the axis
  // thick.
  const laneCount = Math.max(1, lanes.length + (lanes.length < bars.length ? 1 : 0))
  const thickness = 0.7 / count / laneCount
  // Grounds lie behind bars, and these behind lines.
  const order = ['area', 'bar', 'line', 'points']
  const sorted = chart.series.toSorted((one, other) => order.indexOf(one.shape) - order.indexOf(other.shape))
  for (const series of sorted) {
    const { shape, values, places, color, scale } = series
    const own = spans.get(series) ?? []
    const lane = series.stacking ? laneCount - 1 : lanes.indexOf(series)
    const middleOf = (index: number) =>
      shape === 'bar'
        ? placeOf(index) + (lane + 0.5 - laneCount / 2) * thickness
        : placeOf(places?.[index] ?? index)
    // Missing values are passed over, so a line joins the points on both sides of the gap.
    const tops = own.flatMap((span, index) => (span ? [at(middleOf(index), span.to, scale)] : []))
    if (shape === 'bar') {
      own.forEach((span, index) => {
        if (!span) return
        // Two opposite corners. Which one is further left or higher depends on the sign and on
        // whether the bars lie, hence the minima and absolute sizes below.
        const one = at(middleOf(index) - thickness / 2, span.from, scale)
        const other = at(middleOf(index) + thickness / 2, span.to, scale)
        drawing.add({
          type: 'rect',
          x: Math.min(one.x, other.x),
          y: Math.min(one.y, other.y),
          w: Math.abs(one.x - other.x),
          h: Math.abs(one.y - other.y),
          color: series.ownColors.get(index) ?? color,
        })
      })
    } else if (shape === 'area') {
      const feet = own.flatMap((span, index) => (span ? [at(middleOf(index), span.from, scale)] : []))
      // Along the tops and back along the feet; in the same direction twice, the outline would
      // cross itself.
      const points = [...tops, ...feet.toReversed()]
      if (tops.length > 1) drawing.add({ type: 'polyline', points, closePath: true, color, fillOpacity: 0.8 })
    } else {
      if (series.hasLine && tops.length > 1)
        drawing.add({ type: 'polyline', points: tops, lineColor: color, lineWidth: 1.5 })
      // From 60 points on the dots would hide the line. Without a line they are all there is, so
      // they stay.
      if (!series.hasLine || tops.length < 60) {
        for (const { x, y } of tops) drawing.add({ type: 'ellipse', x, y, r1: 2.2, r2: 2.2, color })
      }
    }
    if (!series.labels) continue
    const writing = currentWriting()
    own.forEach((span, index) => {
      if (!span) return
      // The value itself is written, not its span, which for shares is a part of 1.
      const text = cellText({ t: 'n', v: values[index], z: series.format }, writing)
      const isWithin = shape === 'bar' && series.stacking
      const end = isWithin ? (span.from + span.to) / 2 : span.to
      const { x, y } = at(middleOf(index), end, scale)
      const fill = series.ownColors.get(index) ?? color
      if (isWithin) {
        drawing.write(text, x, y - drawing.size * 0.6, {
          align: 'center',
          ...(isDark(fill) && { color: '#FFFFFF' }),
        })
      } else if (chart.isLying) drawing.write(text, x + 2, y - drawing.size * 0.6)
      else drawing.write(text, x, y - drawing.size * 1.25, { align: 'center' })
    })
  }
}
