export type GelFamily = 'diffusion' | 'warming' | 'cooling' | 'nd'

export interface Gel {
  /** The name as it is written on the roll, and stored with a light. */
  name: string
  family: GelFamily
  /** Stops of light that it takes, as the usual sheets do. */
  stops: number
}

const family = (name: GelFamily, gels: Record<string, number>): Gel[] =>
  Object.entries(gels).map(([gel, stops]) => ({ name: gel, family: name, stops }))

export const gels: readonly Gel[] = [
  ...family('diffusion', { '216': 1.5, '250': 0.75, '251': 0.33, Opal: 0.25, 'Grid Cloth': 2 }),
  ...family('warming', {
    'Full CTO': 0.75,
    '1/2 CTO': 0.5,
    '1/4 CTO': 0.33,
    '1/8 CTO': 0.15,
    'Full CTS': 0.75,
  }),
  ...family('cooling', { 'Full CTB': 1.5, '1/2 CTB': 1, '1/4 CTB': 0.5, '1/8 CTB': 0.33 }),
  ...family('nd', { 'ND 0.3': 1, 'ND 0.6': 2, 'ND 0.9': 3, 'ND 1.2': 4 }),
]

/** What an egg crate takes besides any gel. */
export const gridStops = 0.5

const byName = new Map(gels.map((gel) => [gel.name.toLowerCase(), gel]))

/** Names typed by hand are understood by what they say. */
export function gelFamilyOf(name: string): GelFamily | null {
  const text = name.trim().toLowerCase()
  if (!text) return null
  const known = byName.get(text)
  if (known) return known.family
  if (/\b(cto|cts|straw|amber|warm)/.test(text)) return 'warming'
  if (/\b(ctb|blue|cool)/.test(text)) return 'cooling'
  return /\bnd\b/.test(text) ? 'nd' : 'diffusion'
}

export const stopsOf = (gel: string | undefined, grid = false): number =>
  (byName.get(gel?.trim().toLowerCase() ?? '')?.stops ?? 0) + (grid ? gridStops : 0)
