/*
 * Lays out and draws a chart that has axes. `drawPlot` has the series turned into spans, makes the
 * axes from them, measures the marks to learn how wide the margins must be, and gives the rest to
 * the plot. Then it draws titles, grid lines and marks, and hands `drawSeries` the functions that
 * turn values into points. Places on an axis run from 0 to 1 whatever its direction, so bars that
 * lie on their sides need little more than a swap of the two axes.
 */
import { breakLines } from '../flow/breakLines'
import { measureText } from '../flow/measureText'
import { cellText, currentWriting } from '../sheets/cellText'
import type { Chart, ChartScale, ChartSeries } from './chart'
import { type Area, type Drawing, lineColor } from './Drawing'
import { drawSeries, type Span, stackValues } from './drawSeries'
import { findSteps } from './findSteps'

/** A word beside an axis: 0 is its beginning, 1 its end. */
interface Mark {
  at: number
  text: string
}

interface Axis {
  marks: Mark[]
  /** Where a value stands. */
  placeOf: (value: number) => number
}

/**
 * The steps set the ends of the axis, not the values themselves: 0 to 6000 in at most 10 steps
 * gives marks at each 1000, and 3000 stands at 0.5. Values beyond the ends, possible where the
 * file sets its own limits, are held at the edge.
 */
function makeAxis(values: readonly number[], scale: ChartScale | undefined, steps: number): Axis {
  const found = findSteps(values, steps, scale)
  const low = found[0] ?? 0
  const high = found.at(-1) ?? 1
  const placeOf = (value: number) => Math.min(1, Math.max(0, (value - low) / (high - low)))
  const writing = currentWriting()
  const write = (value: number) => cellText({ t: 'n', v: value, z: scale?.format ?? 'General' }, writing)
  return { placeOf, marks: found.map((value) => ({ at: placeOf(value), text: write(value) })) }
}

/** The axis of one scale. Bars and grounds begin at nothing. */
function makeValueAxis(
  spans: ReadonlyMap<ChartSeries, readonly Span[]>,
  scale: ChartScale,
  index: number,
  steps: number,
) {
  const shown = [...spans].filter(([series]) => series.scale === index)
  // Shares are parts of 1, so a single series of shares turns the whole scale into per cent.
  if (shown.some(([{ stacking }]) => stacking === 'share'))
    return makeAxis([0, 1], { ...scale, format: '0%' }, steps)
  // The ends of the spans count, not the values, or stacked bars would rise above the scale.
  // Without spans only 0 is left, and the axis runs from 0 to 1.
  const ends = shown.flatMap(([, list]) => list.flatMap((span) => (span ? [span.from, span.to] : [])))
  const isPlaced = shown.every(([{ shape }]) => shape === 'points')
  const lines = ends.length ? ends : [0]
  return makeAxis(isPlaced ? lines : [0, ...lines], scale, steps)
}

/** Writes the marks below the plot. Where they would touch each other, only every second or third is written. */
function drawMarksBelow(drawing: Drawing, marks: readonly Mark[], area: Area): void {
  const { size } = drawing
  const room = area.width / Math.max(1, marks.length)
  const longest = Math.max(
    1,
    ...marks.flatMap(({ text }) => text.split(/\s+/)).map((word) => measureText(word, size) + 2),
  )
  // With 20 marks on 400 points each has 20; a longest word of 50 then gives 3, so each third mark
  // is written with room for 60. The 2 points added above are taken off again as a gap when the
  // lines are broken.
  const every = Math.ceil(longest / room)
  marks.forEach(({ at, text }, index) => {
    if (index % every) return
    breakLines(text, room * every - 2, size).forEach((line, row) => {
      drawing.write(line, area.x + at * area.width, area.y + area.height + 2 + row * size * 1.15, {
        align: 'center',
      })
    })
  })
}

function drawMarksBeside(drawing: Drawing, marks: readonly Mark[], area: Area, side: 'left' | 'right'): void {
  const { size } = drawing
  const every = Math.ceil((size * 1.1 * marks.length) / Math.max(1, area.height))
  marks.forEach(({ at, text }, index) => {
    if (index % every) return
    const y = area.y + (1 - at) * area.height - size * 0.6
    if (side === 'left') drawing.write(text.replaceAll('\n', ' '), area.x - 4, y, { align: 'right' })
    else drawing.write(text.replaceAll('\n', ' '), area.x + area.width + 4, y)
  })
}

const widthOf = (marks: readonly Mark[], size: number) =>
  Math.max(0, ...marks.map(({ text }) => measureText(text.replaceAll('\n', ' '), size))) + 6

/** Bars, lines, grounds and points within their axes. */
export function drawPlot(drawing: Drawing, chart: Chart, whole: Area): void {
  const { size } = drawing
  const spans = stackValues(chart.series)
  // The longest series counts too, as a chart may have fewer labels than values, or none.
  // Categories without a label get their number, from 1.
  const count = Math.max(chart.categories.length, ...chart.series.map(({ values }) => values.length))
  // A mark takes 1.8 times the size of the text, and when lying five times that, as numbers are
  // wider than high. A height of 90 at size 10 gives 5 steps.
  const steps = Math.max(
    2,
    Math.min(10, Math.floor((chart.isLying ? whole.width / 5 : whole.height) / (size * 1.8))),
  )
  const scales = chart.scales.map((scale, index) => makeValueAxis(spans, scale, index, steps))
  const [main, second] = scales
  if (!main) return
  const places = chart.series.flatMap((series) => series.places ?? []).filter((place) => place !== undefined)
  const across = places.length ? makeAxis(places, chart.across, 8) : undefined
  const categories: Axis = across ?? {
    // Each category has an equal part of the axis and stands in its middle: the first of four at
    // 0.125.
    placeOf: (index) => (index + 0.5) / count,
    marks: Array.from({ length: count }, (_, index) => ({
      at: (index + 0.5) / count,
      text: chart.categories[index] ?? String(index + 1),
    })),
  }
  const [below, beside] = chart.isLying ? [main, categories] : [categories, main]
  const [titleBelow, titleBeside] = chart.isLying ? chart.axisTitles.toReversed() : chart.axisTitles

  const left = Math.min(whole.width * 0.4, widthOf(beside.marks, size))
  const right = second && !chart.isLying ? widthOf(second.marks, size) : size
  const room = (whole.width - left - right) / Math.max(1, below.marks.length)
  // The plot's final width is not known yet, so the rows are counted with an estimate of the room
  // for each mark. It is at least four times the size, or crowded labels would break into very
  // many rows.
  const rows = Math.max(
    1,
    ...below.marks.map(({ text }) => breakLines(text, Math.max(room - 2, size * 4), size).length),
  )
  const above = titleBeside ? size * 1.4 : size * 0.5
  const foot = Math.min(whole.height * 0.4, rows * size * 1.2 + 4 + (titleBelow ? size * 1.3 : 0))
  const area: Area = {
    x: whole.x + left,
    y: whole.y + above,
    width: whole.width - left - right,
    height: whole.height - above - foot,
  }
  // Checked before anything is drawn, so a plot that is too small leaves no stray titles or marks.
  if (area.width < 10 || area.height < 10) return
  if (titleBeside) drawing.write(titleBeside.replaceAll('\n', ' '), whole.x, whole.y)
  if (titleBelow) {
    drawing.write(
      titleBelow.replaceAll('\n', ' '),
      area.x + area.width / 2,
      whole.y + whole.height - size * 1.2,
      {
        align: 'center',
      },
    )
  }
  // The grid comes before the series, so that it lies behind them.
  for (const { at } of main.marks) {
    const x = area.x + at * area.width
    const y = area.y + (1 - at) * area.height
    if (chart.isLying) drawing.line(x, area.y, x, area.y + area.height, lineColor, 0.25)
    else drawing.line(area.x, y, area.x + area.width, y, lineColor, 0.25)
  }
  drawMarksBelow(drawing, below.marks, area)
  drawMarksBeside(drawing, beside.marks, area, 'left')
  if (second && !chart.isLying) drawMarksBeside(drawing, second.marks, area, 'right')
  drawSeries(drawing, chart, spans, {
    count,
    /** The point for a place along the categories and a value. */
    at: (place, value, scale) => {
      // `y` grows downwards, hence the `1 -`. When lying, this puts the first category at the
      // bottom.
      const up = (scales[scale] ?? main).placeOf(value)
      return chart.isLying
        ? { x: area.x + up * area.width, y: area.y + (1 - place) * area.height }
        : { x: area.x + place * area.width, y: area.y + (1 - up) * area.height }
    },
    placeOf: categories.placeOf,
  })
}
