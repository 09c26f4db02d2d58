/*
 * Translates the attributes and elements of XPS brushes and geometries into values for drawing a
 * PDF. Colours of every notation end as screen RGB with a separate opacity. Gradient stops are
 * first brought by readStops into an ordered list from 0 to 1, which gradientFunction relies on
 * when it joins them into one PDF function. Geometry elements are rewritten as the same short path
 * text that a Data attribute holds, so one path reader serves both.
 */
import type { XmlElement } from '@/shared/utils/parseXml'
import type { Matrix } from './pathData'

export interface Color {
  /** Red, green and blue from 0 to 1. */
  rgb: readonly [number, number, number]
  opacity: number
}

const black: Color = { rgb: [0, 0, 0], opacity: 1 }
/** Light as it is measured, as screens show it. */
const toScreen = (light: number) => {
  // Clamped first, as the formula is meant for 0 to 1; a measured 0.5 comes out as about 0.735.
  const value = Math.min(1, Math.max(0, light))
  return value <= 0.0031308 ? 12.92 * value : 1.055 * value ** (1 / 2.4) - 0.055
}

export function readColor(text = ''): Color {
  const digits = /^#([\da-f]{2})?([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(text.trim())
  // A missing alpha pair counts as ff. For #8000FF00 the opacity is 128/255, about 0.5, and the
  // colour pure green.
  if (digits) {
    const [alpha, red = 0, green = 0, blue = 0] = digits
      .slice(1)
      .map((part) => Number.parseInt(part ?? 'ff', 16) / 255)
    return { rgb: [red, green, blue], opacity: alpha ?? 1 }
  }
  const values = text
    .replace(/^ContextColor\s+\S+|^sc#/, '')
    .split(',')
    .map(Number)
  if (text.startsWith('sc#')) {
    // The last three values are the colour and a fourth in front is the opacity, which is not
    // light and so skips toScreen.
    const [red = 0, green = 0, blue = 0] = values.slice(-3).map(toScreen)
    return { rgb: [red, green, blue], opacity: values.length > 3 ? (values[0] ?? 1) : 1 }
  }
  const [opacity = 1, first = 0, second, third, key] = values
  if (!text.startsWith('ContextColor')) return black
  // The colour stands in a profile: grey, red to blue, or the inks of a press.
  if (second === undefined || third === undefined) return { rgb: [first, first, first], opacity }
  if (key === undefined) return { rgb: [first, second, third], opacity }
  // Black darkens what each ink leaves: a first ink of 1 with a key of 0.5 gives red 0, and an ink
  // of 0 gives 0.5.
  const ink = (value: number) => (1 - value) * (1 - key)
  return { rgb: [ink(first), ink(second), ink(third)], opacity }
}

export const readNumbers = (text = ''): number[] =>
  (text.match(/[-+]?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?/gi) ?? []).map(Number)

export function readMatrix(text: string | undefined): Matrix | undefined {
  const values = readNumbers(text)
  // The identity gives undefined just like unreadable text, so callers have a single case for
  // "nothing to transform".
  return values.length === 6 && values.some((value, index) => value !== [1, 0, 0, 1, 0, 0][index])
    ? (values as unknown as Matrix)
    : undefined
}

/** The figures of an element, in the short writing. */
export function writeFigures(geometry: XmlElement): string {
  const own = geometry.attributes.Figures ?? ''
  // The rule goes in front because drawPath lets a later F override an earlier one.
  const rule = geometry.attributes.FillRule === 'NonZero' ? 'F1' : 'F0'
  const figures = geometry.children
    .filter(({ name }) => name === 'PathFigure')
    .map(({ attributes, children }) => {
      const parts = children.map(({ name, attributes: segment }) => {
        if (name === 'ArcSegment') {
          const flags = [segment.IsLargeArc === 'true', segment.SweepDirection === 'Clockwise'].map(Number)
          return `A ${segment.Size} ${segment.RotationAngle ?? 0} ${flags.join(' ')} ${segment.Point}`
        }
        const command = { PolyBezierSegment: 'C', PolyQuadraticBezierSegment: 'Q' }[name] ?? 'L'
        return `${command} ${segment.Points ?? ''}`
      })
      return `M ${attributes.StartPoint} ${parts.join(' ')} ${attributes.IsClosed === 'true' ? 'Z' : ''}`
    })
  return `${rule} ${own} ${figures.join(' ')}`
}

/** The colors of a gradient by their place, as PDF computes them. */
export function gradientFunction(stops: readonly { offset: number; color: Color }[]): object {
  // After slice(1) the index lags by one, so stops[index] is the stop before this one and each
  // part runs between neighbours. Stops at 0, 0.3 and 1 give two parts and the single bound 0.3.
  // Opacity is not carried over.
  const parts = stops.slice(1).map((stop, index) => ({
    FunctionType: 2,
    Domain: [0, 1],
    N: 1,
    C0: [...(stops[index]?.color.rgb ?? black.rgb)],
    C1: [...stop.color.rgb],
  }))
  return {
    FunctionType: 3,
    Domain: [0, 1],
    Functions: parts,
    Bounds: stops.slice(1, -1).map(({ offset }) => offset),
    Encode: parts.flatMap(() => [0, 1]),
  }
}

export function readStops(brush: XmlElement): { offset: number; color: Color }[] {
  const found = brush.children
    .filter(({ name }) => name.endsWith('.GradientStops'))
    .flatMap(({ children }) => children)
    .map(({ attributes }) => ({
      offset: Math.min(1, Math.max(0, Number(attributes.Offset) || 0)),
      color: readColor(attributes.Color),
    }))
    .sort((a, b) => a.offset - b.offset)
  const first = found[0]
  const last = found.at(-1)
  // The result is either empty or has at least two stops. Stops at 0.2 and 0.8 become 0, 0.2, 0.8
  // and 1, with the outer colours repeated to keep the ends flat.
  if (!first || !last) return []
  return [
    { ...first, offset: 0 },
    ...found.filter(({ offset }) => offset > 0 && offset < 1),
    { ...last, offset: 1 },
  ]
}
