/**
 * What a stroke or surface of a symbol is. The look of each is chosen by `paintOf`, so the same drawing serves the plan,
 * legends and prints.
 */
export type SymbolRole =
  | 'beam'
  | 'glow'
  | 'glowLine'
  | 'housing'
  | 'deep'
  | 'accessory'
  | 'arm'
  | 'rib'
  | 'rim'
  | 'white'
  // Grip
  | 'surface'
  | 'mesh'
  | 'leaf'
  | 'gel'
  | 'gelGrid'
  // Drafted
  | 'outline'
  | 'detail'
  | 'face'
  | 'ink'
  | 'hatch'
  // What stands in a room
  | 'wall'
  | 'thing'
  | 'thingLine'
  | 'person'
  | 'camera'
  | 'north'

/** A piece of a symbol around 0, 0, in canvas units; light leaves towards negative y. */
export interface SymbolShape {
  role: SymbolRole
  /** The shape's path, as in an SVG. */
  d: string
  opacity?: number
  strokeWidth?: number
  dash?: readonly number[]
  cap?: 'round'
}

type Look = Omit<SymbolShape, 'role' | 'd'>

const short = (value: number) => Number(value.toFixed(2))

export const shape = (role: SymbolRole, d: string, look?: Look): SymbolShape => ({
  role,
  d: d.replace(/-?\d+\.\d+(?:e-?\d+)?/g, (value) => String(short(Number(value)))),
  ...look,
})

export function rect(role: SymbolRole, x: number, y: number, w: number, h: number, corner = 0, look?: Look) {
  const r = Math.max(0, Math.min(corner, w / 2, h / 2))
  const arc = (dx: number, dy: number) => (r ? `a${r} ${r} 0 0 1 ${dx} ${dy}` : '')
  return shape(
    role,
    `M${x + r} ${y}h${w - 2 * r}${arc(r, r)}v${h - 2 * r}${arc(-r, r)}h${2 * r - w}${arc(-r, -r)}v${2 * r - h}${arc(r, -r)}z`,
    look,
  )
}

export const disc = (role: SymbolRole, x: number, y: number, r: number, look?: Look) =>
  shape(role, `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0z`, look)

/** `count` things, evenly from one end to the other. */
export const spread = <Result>(
  count: number,
  from: number,
  to: number,
  draw: (at: number) => Result,
): Result[] =>
  Array.from({ length: count }, (_, index) =>
    draw(count > 1 ? from + ((to - from) * index) / (count - 1) : (from + to) / 2),
  )
