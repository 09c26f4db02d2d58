/** Where something stands: in points from the upper left of the page as people see it. */
export interface Box {
  x: number
  y: number
  width: number
  height: number
}

export interface Placed extends Box {
  id: string
  /** Counted from 1. */
  page: number
}

export interface PictureMark extends Placed {
  kind: 'picture'
  /** A data address of a JPEG or PNG. */
  url: string
}
export interface TextMark extends Placed {
  kind: 'text'
  text: string
  size: number
  color: string
}
export const shapeKinds = ['pen', 'marker', 'line', 'arrow', 'rectangle', 'ellipse', 'cover'] as const
export interface ShapeMark extends Placed {
  kind: (typeof shapeKinds)[number]
  color: string
  thickness: number
  /** The points of strokes and lines, from 0 to 1 within the box, so they move and grow with it. */
  points: readonly (readonly [number, number])[]
}

/** What somebody has put onto a page. */
export type Mark = PictureMark | TextMark | ShapeMark

/** Ubuntu's own, as parts of the font size. */
export const lineHeight = 1.149
export const ascent = 0.932

/** The opacity of a marker, through which the text is still to be read. */
export const markerOpacity = 0.4

const round = (value: number) => Math.round(value * 100) / 100

/** A shape as a path, its box beginning at `x` and `y`: for the screen and the file alike. */
export function pathOf({ kind, x, y, width, height, points, thickness }: ShapeMark): string {
  const at = ([left, top]: readonly [number, number]) =>
    `${round(x + left * width)} ${round(y + top * height)}`
  if (kind === 'rectangle' || kind === 'cover') return `M${x} ${y}h${width}v${height}h${-width}Z`
  if (kind === 'ellipse') {
    const radii = `${width / 2} ${height / 2}`
    return `M${x} ${y + height / 2}a${radii} 0 1 1 ${width} 0a${radii} 0 1 1 ${-width} 0Z`
  }
  const [first = [0, 0], ...others] = points
  // A dot needs a length to be seen.
  const path = others.length
    ? `M${at(first)}${others.map((point) => `L${at(point)}`).join('')}`
    : `M${at(first)}h0.1`
  const end = others.at(-1)
  if (kind !== 'arrow' || !end) return path
  const angle = Math.atan2((end[1] - first[1]) * height, (end[0] - first[0]) * width)
  const length = 6 + thickness * 3
  const tip = [x + end[0] * width, y + end[1] * height] as const
  const side = (turn: number) =>
    `M${round(tip[0])} ${round(tip[1])}l${round(-length * Math.cos(angle + turn))} ${round(-length * Math.sin(angle + turn))}`
  return `${path}${side(0.45)}${side(-0.45)}`
}
