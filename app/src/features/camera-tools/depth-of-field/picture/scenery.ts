type Colour = readonly [red: number, green: number, blue: number]

const night: Colour = [35, 38, 41]
const walls: readonly Colour[] = [
  [52, 48, 43],
  [30, 36, 44],
  [44, 42, 46],
]

/** Walls stand ever wider apart, so that a long lens and a wide one both see some. In metres from the middle. */
const edges: readonly { at: number; colour: Colour }[] = (() => {
  const sides = [-1, 1].flatMap((side) =>
    Array.from({ length: 9 }, (_, index) => {
      const from = (side < 0 ? 1.4 : 1.05) * 1.85 ** index
      const to = from * (side < 0 ? 1.5 : 1.62)
      const colour = walls[(index + (side < 0 ? 0 : 1)) % walls.length] ?? night
      return side < 0
        ? [
            { at: -to, colour },
            { at: -from, colour: night },
          ]
        : [
            { at: from, colour },
            { at: to, colour: night },
          ]
    }),
  )
  return sides.flat().sort((a, b) => a.at - b.at)
})()

/** The mean colour between two places: what a blurred point there shows. */
function meanColour(from: number, to: number): Colour {
  const sum = [0, 0, 0]
  let at = from
  let colour = edges.findLast((edge) => edge.at <= from)?.colour ?? night
  const add = (until: number) => {
    for (const channel of [0, 1, 2])
      sum[channel] = (sum[channel] ?? 0) + (colour[channel] ?? 0) * (until - at)
    at = until
  }
  for (const edge of edges) {
    if (edge.at <= from || edge.at >= to) continue
    add(edge.at)
    colour = edge.colour
  }
  add(to)
  const [red = 0, green = 0, blue = 0] = sum.map((value) => Math.round(value / (to - from)))
  return [red, green, blue]
}

/** The walls as stops of a gradient from 0 to 1 across the picture: an edge out of focus is a ramp as wide as its blur. */
export function wallStops(
  widthMetres: number,
  blurMetres: number,
): { key: number; offset: number; colour: string }[] {
  const blur = Math.max(blurMetres, widthMetres / 2000)
  const half = widthMetres / 2
  const places = edges
    .flatMap(({ at }) => [at - blur / 2, at + blur / 2])
    .filter((at) => Math.abs(at) < half)
    .sort((a, b) => a - b)
  return [-half, ...places, half].map((at, key) => ({
    key,
    offset: Number((at / widthMetres + 0.5).toFixed(4)),
    colour: `rgb(${meanColour(at - blur / 2, at + blur / 2).join(' ')})`,
  }))
}

/** Scatters things evenly, and always in the same way. */
const scattered = (seed: number) => {
  const value = Math.sin(seed * 127.1 + 311.7) * 43758.5453
  return value - Math.floor(value)
}

const lamps = [
  { colour: '#ffaa33', opacity: 0.75 },
  { colour: '#ffe29e', opacity: 0.6 },
  { colour: '#ffaa33', opacity: 0.45 },
  { colour: '#70b8ff', opacity: 0.7 },
  { colour: '#ffaa33', opacity: 0.6 },
  { colour: '#ffe29e', opacity: 0.75 },
]

/**
 * Points of light in ever larger frames around the middle, in metres from the eyes. Each colour is one line without
 * length at all its places, which round ends make discs: as wide as the line, however many there are.
 */
export const lights = lamps.map((lamp, kind) => {
  const places = Array.from({ length: 25 }, (_, index) => {
    const seed = index * lamps.length + kind
    const frame = 2.4 * 2 ** Math.floor(index / 4.2)
    const x = (2 * scattered(seed) - 1) * frame
    const y = Math.min(1.2, 0.1 * frame) - scattered(seed + 500) * 0.75 * frame
    // The smaller frame inside has lights of its own.
    const isInner = frame > 2.4 && Math.abs(x) < frame / 2 && y > -0.3 * frame
    return isInner ? '' : `M${x.toFixed(2)} ${y.toFixed(2)}h0`
  })
  return { ...lamp, path: places.join('') }
})
