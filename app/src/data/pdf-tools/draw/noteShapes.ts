export type Point = readonly [x: number, y: number]

/** What a PDF says about the shape of a note. */
export interface NoteFacts {
  /** Left, bottom, right and top. */
  rect: readonly number[]
  /** Each marked line of text, by the corners of its box. */
  quads: readonly number[]
  /** Corners of a polygon, or both ends of a line. */
  vertices: readonly number[]
  strokes: readonly (readonly number[])[]
  /** How a line begins and ends, such as "OpenArrow". */
  endings: readonly string[]
  width: number
}

/** A path that is painted by itself. */
interface NotePart {
  path: string
  /** Points between which all of the part lies. */
  points: readonly Point[]
  isFilled?: boolean
}

const round = (value: number) => Math.round(value * 1000) / 1000
const at = ([x, y]: Point) => `${round(x)} ${round(y)}`

function pointsOf(numbers: readonly number[]): Point[] {
  const points: Point[] = []
  for (let index = 0; index + 1 < numbers.length; index += 2)
    points.push([numbers[index] as number, numbers[index + 1] as number])
  return points
}

const linesOf = (points: readonly Point[], isClosed = false) =>
  points.map((point, index) => `${at(point)} ${index ? 'l' : 'm'}`).join(' ') + (isClosed ? ' h' : '')

/** A place on the way from one point to another. */
const between = ([ax, ay]: Point, [bx, by]: Point, share: number): Point => [
  ax + (bx - ax) * share,
  ay + (by - ay) * share,
]

interface TextLine {
  upper: readonly [Point, Point]
  lower: readonly [Point, Point]
  height: number
}

/** Programs list the corners in different orders. */
function textLineOf([a, b, c, d]: readonly [Point, Point, Point, Point]): TextLine {
  const x = b[0] - a[0]
  const y = b[1] - a[1]
  const isAround = x * (d[0] - c[0]) + y * (d[1] - c[1]) < 0
  const first = [a, b] as const
  const second = isAround ? ([d, c] as const) : ([c, d] as const)
  const isFirstAbove = (a[1] - second[0][1]) * x - (a[0] - second[0][0]) * y > 0
  const [upper, lower] = isFirstAbove ? [first, second] : [second, first]
  return { upper, lower, height: Math.hypot(upper[0][0] - lower[0][0], upper[0][1] - lower[0][1]) }
}

function textLinesOf({ quads, rect }: NoteFacts): TextLine[] {
  const [left = 0, bottom = 0, right = 0, top = 0] = rect
  const corners = pointsOf(quads.length < 8 ? [left, top, right, top, left, bottom, right, bottom] : quads)
  const lines: TextLine[] = []
  for (let index = 0; index + 3 < corners.length; index += 4)
    lines.push(textLineOf(corners.slice(index, index + 4) as unknown as [Point, Point, Point, Point]))
  return lines
}

/** One path for all lines: where two overlap, the color would otherwise lie there twice. */
function highlight(facts: NoteFacts): NotePart[] {
  const boxes = textLinesOf(facts).map(({ upper, lower }) => [upper[0], upper[1], lower[1], lower[0]])
  return [{ path: boxes.map((box) => linesOf(box, true)).join(' '), points: boxes.flat(), isFilled: true }]
}

/** A line through text, this far up. */
const lineThrough = (share: number) => (facts: NoteFacts) =>
  textLinesOf(facts).map(({ upper, lower }) => {
    const points = [between(lower[0], upper[0], share), between(lower[1], upper[1], share)]
    return { path: linesOf(points), points }
  })

const squiggle = (facts: NoteFacts) =>
  textLinesOf(facts).map(({ upper, lower, height }) => {
    const length = Math.hypot(lower[1][0] - lower[0][0], lower[1][1] - lower[0][1])
    const steps = Math.min(2000, Math.max(2, Math.round(length / Math.max(1, height / 8))))
    const points = Array.from({ length: steps + 1 }, (_, step) =>
      between(
        between(lower[0], lower[1], step / steps),
        between(upper[0], upper[1], step / steps),
        step % 2 ? 0.14 : 0.04,
      ),
    )
    return { path: linesOf(points), points }
  })

/** How a line ends that comes from `from`: with an arrow, a shape or a stroke across. */
function lineEnd(kind: string | undefined, tip: Point, from: Point, width: number): NotePart[] {
  const angle = Math.atan2(tip[1] - from[1], tip[0] - from[0])
  const size = 6 + width * 3
  /** A point this far from the tip, in a direction that is counted from the line's own. */
  const beside = (turn: number, reach = size / 2): Point => [
    tip[0] + reach * Math.cos(angle + turn),
    tip[1] + reach * Math.sin(angle + turn),
  ]
  const shape = (points: readonly Point[], isClosed: boolean): NotePart[] => [
    { path: linesOf(points, isClosed), points, isFilled: isClosed },
  ]
  const corners = (count: number, start = 0, reach = size / 2) =>
    Array.from({ length: count }, (_, index) => beside(start + (index / count) * 2 * Math.PI, reach))
  const back = Math.PI - 0.45
  switch (kind) {
    case 'OpenArrow':
    case 'ClosedArrow':
      return shape([beside(back, size), tip, beside(-back, size)], kind === 'ClosedArrow')
    case 'ROpenArrow':
    case 'RClosedArrow':
      return shape([beside(0.45, size), tip, beside(-0.45, size)], kind === 'RClosedArrow')
    case 'Butt':
      return shape([beside(Math.PI / 2), beside(-Math.PI / 2)], false)
    case 'Slash':
      return shape([beside(Math.PI / 3), beside((-2 * Math.PI) / 3)], false)
    case 'Diamond':
      return shape(corners(4), true)
    case 'Square':
      return shape(corners(4, Math.PI / 4, size * Math.SQRT1_2), true)
    case 'Circle':
      return shape(corners(24), true)
    default:
      return []
  }
}

function openLine({ vertices, endings, width }: NoteFacts): NotePart[] {
  const points = pointsOf(vertices)
  const [first, second] = points
  const [beforeLast, last] = points.slice(-2)
  if (!first || !second || !beforeLast || !last) return []
  return [
    { path: linesOf(points), points },
    ...lineEnd(endings[0], first, second, width),
    ...lineEnd(endings[1], last, beforeLast, width),
  ]
}

/** Left, bottom, right and top of what the outline's middle runs along. */
const frameOf = ({ rect, width }: NoteFacts) => {
  const [left = 0, bottom = 0, right = 0, top = 0] = rect
  const inset = Math.min(width, right - left, top - bottom) / 2
  return [left + inset, bottom + inset, right - inset, top - inset] as const
}

function rectangle(facts: NoteFacts): NotePart[] {
  const [left, bottom, right, top] = frameOf(facts)
  const points = pointsOf([left, bottom, right, bottom, right, top, left, top])
  return [{ path: linesOf(points, true), points, isFilled: true }]
}

function ellipse(facts: NoteFacts): NotePart[] {
  const [left, bottom, right, top] = frameOf(facts)
  const x = (left + right) / 2
  const y = (bottom + top) / 2
  const wide = (right - left) / 2
  const high = (top - bottom) / 2
  /** How far the handles of a curve reach that makes a quarter of a circle. */
  const reach = 0.5523
  const curve = (...places: readonly Point[]) =>
    `${places.map(([across, up]) => at([x + across * wide, y + up * high])).join(' ')} c`
  const path = [
    `${at([right, y])} m`,
    curve([1, reach], [reach, 1], [0, 1]),
    curve([-reach, 1], [-1, reach], [-1, 0]),
    curve([-1, -reach], [-reach, -1], [0, -1]),
    curve([reach, -1], [1, -reach], [1, 0]),
    'h',
  ]
  return [{ path: path.join(' '), points: pointsOf([left, bottom, right, top]), isFilled: true }]
}

/** How notes are drawn, by their kind, as programs do it that find no drawing of them in the file. */
export const noteShapes: Readonly<Record<string, (facts: NoteFacts) => NotePart[]>> = {
  Highlight: highlight,
  Underline: lineThrough(0.1),
  StrikeOut: lineThrough(0.4),
  Squiggly: squiggle,
  Ink: ({ strokes }) =>
    strokes.map((stroke) => {
      const points = pointsOf(stroke)
      // A dot is a line to where it is.
      return { path: linesOf(points.length === 1 ? [...points, ...points] : points), points }
    }),
  Line: openLine,
  PolyLine: openLine,
  Polygon: ({ vertices }) => {
    const points = pointsOf(vertices)
    return [{ path: linesOf(points, true), points, isFilled: true }]
  },
  Square: rectangle,
  Circle: ellipse,
}

/** How thick lines in text are. */
export const textLineWidth = (facts: NoteFacts): number =>
  Math.max(0.5, (textLinesOf(facts)[0]?.height ?? 0) / 16)
