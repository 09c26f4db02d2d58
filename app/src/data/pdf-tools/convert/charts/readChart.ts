/*
 * Reads a chart's XML into a `Chart`, from the values that the file keeps beside the references to
 * its cells. `findChart` goes from a drawing to the chart's own part, and `readChart` walks
 * through its plot area. The groups come first, as they settle the scales and the number of series
 * that the colours depend on; the scales come after the series, whose formats they may take over.
 * Null tells the caller that there is nothing to draw.
 */
import { childOf, elementsNamed, type XmlElement } from '@/shared/utils/parseXml'
import { attributeOf, type OpenPackage } from '../openPackage'
import { cellText, currentWriting } from '../sheets/cellText'
import { type ColorSource, readColor } from '../slides/colors'
import type { Chart, ChartScale, ChartSeries, ChartShape } from './chart'
import { findSeriesColors, type SeriesColors } from './seriesColors'

/**
 * The first match counts, so the last pattern takes whatever charts are left: radarChart is drawn
 * as lines, just as lineChart is. Elements that match nothing, such as valAx, are no groups.
 */
const shapes: readonly [RegExp, ChartShape][] = [
  [/^(pie|doughnut|ofPie)/, 'pie'],
  [/^bar/, 'bar'],
  [/^area/, 'area'],
  [/^(scatter|bubble)/, 'points'],
  [/Chart$/, 'line'],
]

/**
 * An element without `val` counts as switched on, so `<c:varyColors/>` gives "1", while a missing
 * element gives undefined.
 */
const settingOf = (element: XmlElement | undefined, name: string): string | undefined => {
  const child = element && childOf(element, name)
  return child && (child.attributes.val ?? '1')
}
const isOn = (element: XmlElement | undefined, name: string) =>
  /^(1|true)$/.test(settingOf(element, name) ?? '')
const numberOf = (element: XmlElement | undefined, name: string) => {
  const value = settingOf(element, name)
  return value === undefined ? undefined : Number(value)
}

/** A title as it is written, or as it was last read from its cell. */
function readWords(element: XmlElement | undefined): string {
  if (!element) return ''
  const lines = elementsNamed('p', element).map((line) =>
    elementsNamed('t', line)
      .map(({ text }) => text)
      .join(''),
  )
  // Paragraphs are kept as lines; without any, the cached values of the cells are taken.
  return (lines.length ? lines : elementsNamed('v', element).map(({ text }) => text)).join('\n').trim()
}

const titleOf = (element: XmlElement | undefined) => readWords(element && childOf(element, 'title'))

/** What a chart keeps of its cells, by their places. Labels of several levels stand one above the other. */
function readPoints(element: XmlElement | undefined) {
  const texts: string[] = []
  const levels = element ? elementsNamed('lvl', element) : []
  // Without levels the element itself serves as the only one. With them, "May" in the first and
  // "2024" in the second level at the same index become "May\n2024".
  for (const level of levels.length ? levels : element ? [element] : []) {
    for (const point of elementsNamed('pt', level)) {
      const index = Number(point.attributes.idx)
      const text = childOf(point, 'v')?.text ?? ''
      // The index comes from the file and sets the length of the array, so it is limited. A
      // missing index is NaN, fails the comparison and is passed over.
      if (index < 20_000) texts[index] = texts[index] ? `${texts[index]}\n${text}` : text
    }
  }
  const isNumber = element !== undefined && elementsNamed('numCache', element).length > 0
  const format = (element && elementsNamed('formatCode', element)[0]?.text) || 'General'
  // Places that the file leaves out are holes here. `Array.from` visits them, where `map` would
  // not, and makes them empty texts.
  return { texts: Array.from(texts, (text) => text ?? ''), format, isNumber }
}

/**
 * An empty text must be caught first, because `Number('')` is 0 and the gap would be drawn as a
 * value. Errors such as "#N/A" become undefined too.
 */
const toNumbers = (texts: readonly string[]) =>
  texts.map((text) => (text && Number.isFinite(Number(text)) ? Number(text) : undefined))

/** Labels as the cells' own formats write them: dates too. */
function readLabels(element: XmlElement | undefined): string[] {
  const { texts, format, isNumber } = readPoints(element)
  if (!isNumber) return texts
  const writing = currentWriting()
  return texts.map((text) => text && cellText({ t: 'n', v: Number(text), z: format }, writing))
}

/**
 * One kind of chart within the plot area; bars with a line over them make two groups. `scale` is
 * an index into the chart's `scales`.
 */
interface Group {
  element: XmlElement
  shape: ChartShape
  scale: 0 | 1
}

function readSeries(
  element: XmlElement,
  seriesColor: string,
  colorOf: SeriesColors,
  { element: group, shape, scale }: Group,
  source: ColorSource,
): ChartSeries {
  const fillOf = (parent: XmlElement | undefined) => {
    const look = parent && childOf(parent, 'spPr')
    const edge = look && childOf(look, 'ln')
    const solid = (place: XmlElement | undefined) => readColor(place && childOf(place, 'solidFill'), source)
    // The fill goes before the outline, which is where a line keeps its colour.
    return (solid(look) ?? solid(edge))?.color
  }
  const { texts, format } = readPoints(childOf(element, 'val') ?? childOf(element, 'yVal'))
  const values = toNumbers(texts)
  const places = shape === 'points' ? toNumbers(readPoints(childOf(element, 'xVal')).texts) : undefined
  const ownColors = new Map<number, string>()
  const isVaried = shape === 'pie' || (shape === 'bar' && isOn(group, 'varyColors'))
  // The colours by place come first, so that a point's own colour from `dPt` can replace them
  // below.
  if (isVaried) {
    for (const place of values.keys()) ownColors.set(place, colorOf(place, values.length))
  }
  for (const point of elementsNamed('dPt', element)) {
    const color = fillOf(point)
    if (color) ownColors.set(Number(settingOf(point, 'idx')), color)
  }
  // A series' own labels go before those of its group.
  const labels = childOf(element, 'dLbls') ?? childOf(group, 'dLbls')
  const grouping = settingOf(group, 'grouping')
  const look = childOf(element, 'spPr')
  const edge = look && childOf(look, 'ln')
  return {
    name: readWords(childOf(element, 'tx')),
    shape,
    values,
    // Points without numbers stand one after the other.
    places: places?.some((place) => place !== undefined)
      ? places
      : places && values.map((_, place) => place + 1),
    color: fillOf(element) ?? seriesColor,
    ownColors,
    ...(grouping === 'stacked' && { stacking: 'sum' }),
    ...(grouping === 'percentStacked' && { stacking: 'share' }),
    scale,
    hasLine: !(edge && childOf(edge, 'noFill')),
    ...(isOn(labels, 'showVal') && { labels: 'value' }),
    ...(isOn(labels, 'showPercent') && { labels: 'share' }),
    format: (labels && childOf(labels, 'numFmt')?.attributes.formatCode) || format,
  }
}

function readScale(axis: XmlElement | undefined, format: string): ChartScale {
  const own = axis && childOf(axis, 'numFmt')?.attributes
  const scaling = axis && childOf(axis, 'scaling')
  return {
    format: (own?.sourceLinked !== '1' && own?.formatCode) || format,
    least: numberOf(scaling, 'min'),
    most: numberOf(scaling, 'max'),
  }
}

/** A chart; null where it keeps none of its numbers. */
export function readChart(root: XmlElement, source: ColorSource): Chart | null {
  const chart = childOf(root, 'chart')
  const area = chart && childOf(chart, 'plotArea')
  if (!area) return null
  const axisOf = (id: string | undefined) =>
    area.children.find((axis) => id && settingOf(axis, 'axId') === id)
  const axesOf = ({ element }: { element: XmlElement }) =>
    element.children.filter(({ name }) => name === 'axId').map(({ attributes }) => axisOf(attributes.val))
  const valueAxes: (XmlElement | undefined)[] = []
  const groups = area.children.flatMap((element): Group[] => {
    const shape = shapes.find(([pattern]) => pattern.test(element.name))?.[1]
    if (!shape) return []
    // A scatter chart has two value axes, and the last one is that of its values. A pie has none:
    // undefined is then kept as an axis of its own, so that there is still one scale.
    const axis = axesOf({ element }).findLast((candidate) => candidate?.name === 'valAx')
    if (!valueAxes.includes(axis)) valueAxes.push(axis)
    // The first value axis met is scale 0, and any other is scale 1.
    return [{ element, shape, scale: valueAxes.indexOf(axis) > 0 ? 1 : 0 }]
  })
  const colorOf = findSeriesColors(root, source.theme)
  // Counted over all groups and before empty series are dropped, so that shades spread over the
  // whole chart and do not shift when one is left out.
  const count = groups.reduce((sum, { element }) => sum + elementsNamed('ser', element).length, 0)
  const series = groups
    .flatMap((group) =>
      elementsNamed('ser', group.element).map((element) => {
        const color = colorOf(numberOf(element, 'idx') ?? 0, count)
        return readSeries(element, color, colorOf, group, source)
      }),
    )
    .filter(({ values }) => values.some((value) => value !== undefined))
  const [first] = groups
  if (!first || !series.length) return null
  // Each series may bring its own copy of the labels; the longest list is used.
  const categories = elementsNamed('cat', area).map(readLabels)
  const scales = valueAxes
    .slice(0, 2)
    .map((axis, index) => readScale(axis, series.find(({ scale }) => scale === index)?.format ?? 'General'))
  const [categoryAxis] = axesOf(first)
  // A lone series lends the chart its name, unless the file says that this title was deleted.
  const usualTitle = series.length === 1 && !isOn(chart, 'autoTitleDeleted') ? series[0]?.name : ''
  return {
    title: titleOf(chart) || usualTitle || '',
    categories: categories.toSorted((one, other) => other.length - one.length)[0] ?? [],
    series,
    isLying: settingOf(first.element, 'barDir') === 'bar',
    hasLegend: childOf(chart, 'legend') !== undefined,
    axisTitles: [titleOf(categoryAxis), titleOf(valueAxes[0])],
    scales,
    ...(first.shape === 'points' && { across: readScale(categoryAxis, 'General') }),
  }
}

/** The chart that a drawing in `part` points to. */
export function findChart(
  files: OpenPackage,
  part: string,
  reference: XmlElement,
  source: ColorSource,
): Chart | null {
  const relation = files.relations(part).get(attributeOf(reference, 'id') ?? '')
  // Only parts within the package are read; a missing or external relation gives null.
  const root = relation && !relation.isExternal ? files.xml(relation.target) : null
  return root && readChart(root, source)
}
