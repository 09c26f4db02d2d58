/**
 * Reads the short path notation and reduces it to the four PDF operators m, l, c and h. drawPath
 * walks the tokens with a pen, the start of the current figure and the last curve handle as its
 * state; quadratic curves and arcs become cubic ones on the way, arcs through drawArc. Steps are
 * collected in the path's own coordinates, and the matrix is applied to their points only at the
 * end. The same moved points give both the path text and the list a caller can measure.
 */
export type Point = readonly [x: number, y: number]

/** A number as PDF writes it: never with an exponent. */
export const toNumber = (value: number): string =>
  Number.isFinite(value) ? String(Number(value.toFixed(4))).replace(/.*e.*/, '0') : '0'

/** "1 0 0 1 0 0": what a place is multiplied with. */
export type Matrix = readonly [number, number, number, number, number, number]

/**
 * With the matrix 0.75 0 0 -0.75 0 150 the point 40,20 lands on 30,135: scaled, and flipped
 * upwards.
 */
export const movePoint = ([a, b, c, d, e, f]: Matrix, [x, y]: Point): Point => [
  a * x + c * y + e,
  b * x + d * y + f,
]

interface Step {
  /**
   * The operator fixes the number of points: one for m and l, three for c, none for h.
   */
  operator: string
  points: Point[]
}

/** An elliptic arc as curves, each at most a quarter. */
function drawArc(
  [x, y]: Point,
  [givenX, givenY]: Point,
  degrees: number,
  isLarge: boolean,
  isClockwise: boolean,
  [endX, endY]: Point,
): Step[] {
  // A zero radius or equal ends would divide by zero further down, so a straight line stands in.
  if (!givenX || !givenY || (x === endX && y === endY)) return [{ operator: 'l', points: [[endX, endY]] }]
  const turn = (degrees * Math.PI) / 180
  const cos = Math.cos(turn)
  const sin = Math.sin(turn)
  const halfX = (x - endX) / 2
  const halfY = (y - endY) / 2
  // Half the way between the ends, turned back into the ellipse's own axes, where the centre is
  // easier to find.
  const px = cos * halfX + sin * halfY
  const py = cos * halfY - sin * halfX
  // Too small an ellipse grows until it reaches both ends.
  const reach = Math.sqrt(Math.max(1, (px / givenX) ** 2 + (py / givenY) ** 2))
  // Radii of 5 between ends 20 apart give a reach of 2, and so radii of 10.
  const rx = Math.abs(givenX) * reach
  const ry = Math.abs(givenY) * reach
  const across = (rx * py) ** 2 + (ry * px) ** 2
  // Two ellipses pass through both ends; the flags choose the centre by its sign. In a grown
  // ellipse rounding can push the difference just below zero, and max keeps the root from becoming
  // NaN.
  const offset = Math.sqrt(Math.max(0, (rx * ry) ** 2 - across) / across) * (isLarge === isClockwise ? -1 : 1)
  const cx = (offset * rx * py) / ry
  const cy = (-offset * ry * px) / rx
  const middle: Point = [cos * cx - sin * cy + (x + endX) / 2, sin * cx + cos * cy + (y + endY) / 2]
  const start = Math.atan2((py - cy) / ry, (px - cx) / rx)
  let sweep = Math.atan2((-py - cy) / ry, (-px - cx) / rx) - start
  // The difference of two angles may run the wrong way round; a full turn corrects it, so that
  // clockwise sweeps are positive and the others negative.
  if (isClockwise && sweep < 0) sweep += 2 * Math.PI
  if (!isClockwise && sweep > 0) sweep -= 2 * Math.PI
  // The tiny deduction stops rounding from making three curves out of an exact half turn.
  const count = Math.ceil(Math.abs(sweep) / (Math.PI / 2) - 1e-9)
  const step = sweep / count
  // Length of the handles on a unit circle; for a quarter turn about 0.5523.
  const pull = (4 / 3) * Math.tan(step / 4)
  const at = (u: number, v: number): Point => [
    middle[0] + cos * rx * u - sin * ry * v,
    middle[1] + sin * rx * u + cos * ry * v,
  ]
  return Array.from({ length: count }, (_, index) => {
    const from = start + index * step
    const to = start + (index + 1) * step
    const first = at(Math.cos(from) - pull * Math.sin(from), Math.sin(from) + pull * Math.cos(from))
    const second = at(Math.cos(to) + pull * Math.sin(to), Math.sin(to) - pull * Math.cos(to))
    return { operator: 'c', points: [first, second, at(Math.cos(to), Math.sin(to))] }
  })
}

/**
 * Numbers that one repetition of a command takes. A letter without an entry ends the reading, and
 * what was drawn before it remains.
 */
const argumentCounts: Readonly<Record<string, number>> = {
  M: 2,
  L: 2,
  H: 1,
  V: 1,
  C: 6,
  Q: 4,
  S: 4,
  A: 7,
  Z: 0,
  F: 1,
}

export interface Figure {
  path: string
  /** Points between which all lies that the figure touches. */
  points: Point[]
  isEvenOdd: boolean
}

/** The short writing of figures, "M 0,0 L 720,0 Z", as PDF draws them. */
export function drawPath(data: string, matrix: Matrix = [1, 0, 0, 1, 0, 0]): Figure {
  const tokens = data.match(/[a-z]|[-+]?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?/gi) ?? []
  const out: Step[] = []
  let isEvenOdd = true
  let place = 0
  let command = ''
  let now: Point = [0, 0]
  let start: Point = now
  /** The last curve's second handle. */
  let handle: Point | null = null
  while (place < tokens.length) {
    const isCommand = /[a-z]/i.test(tokens[place] ?? '')
    if (isCommand) command = tokens[place++] ?? ''
    const kind = command.toUpperCase()
    const count = argumentCounts[kind]
    // Numbers that belong to nothing would turn in a circle.
    if (count === undefined || (!isCommand && !count) || place + count > tokens.length) break
    const values = tokens.slice(place, place + count).map(Number)
    place += count
    const isRelative = command !== kind
    const point = (index: number): Point => [
      (values[index] ?? 0) + (isRelative ? now[0] : 0),
      (values[index + 1] ?? 0) + (isRelative ? now[1] : 0),
    ]
    // Forgotten unless this step is a curve, so an S after a line starts its curve at the pen
    // itself.
    let nextHandle: Point | null = null
    const curve = (first: Point, second: Point, end: Point) => {
      out.push({ operator: 'c', points: [first, second, end] })
      nextHandle = second
      now = end
    }
    const line = (end: Point) => {
      out.push({ operator: 'l', points: [end] })
      now = end
    }
    switch (kind) {
      case 'F':
        isEvenOdd = values[0] !== 1
        break
      case 'M':
        now = point(0)
        start = now
        out.push({ operator: 'm', points: [now] })
        command = isRelative ? 'l' : 'L' // Further points are lines.
        break
      case 'L':
        line(point(0))
        break
      case 'H':
        line([point(0)[0], now[1]])
        break
      case 'V':
        // The only number is a y, which point(0) would treat as an x.
        line([now[0], (values[0] ?? 0) + (isRelative ? now[1] : 0)])
        break
      case 'C':
        curve(point(0), point(2), point(4))
        break
      case 'S':
        // The old handle is mirrored at the pen: pen 10,10 and handle 8,6 give 12,14.
        curve(handle ? [2 * now[0] - handle[0], 2 * now[1] - handle[1]] : now, point(0), point(2))
        break
      case 'Q': {
        const bend = point(0)
        const end = point(2)
        // Both cubic handles lie two thirds of the way to the bend. From 0,0 over 3,3 to 6,0 they
        // are 2,2 and 4,2.
        const toward = (from: Point): Point => [
          from[0] + (2 / 3) * (bend[0] - from[0]),
          from[1] + (2 / 3) * (bend[1] - from[1]),
        ]
        curve(toward(now), toward(end), end)
        break
      }
      case 'A': {
        const [rx = 0, ry = 0, turn = 0, isLarge, isClockwise] = values
        const end = point(5)
        out.push(...drawArc(now, [rx, ry], turn, isLarge === 1, isClockwise === 1, end))
        // The pen takes the given end, not the computed one, so rounding does not add up over many
        // arcs.
        now = end
        break
      }
      case 'Z':
        out.push({ operator: 'h', points: [] })
        // A relative command after Z counts from the start of the closed figure.
        now = start
        break
    }
    handle = nextHandle
  }
  // Moving comes last because H, V, mirrored handles and arcs are worked out in unmoved
  // coordinates.
  const moved = out.map((step) => ({ ...step, points: step.points.map((point) => movePoint(matrix, point)) }))
  return {
    path: moved
      .map(({ operator, points }) => [...points.flat().map(toNumber), operator].join(' '))
      .join('\n'),
    points: moved.flatMap((step) => step.points),
    isEvenOdd,
  }
}
