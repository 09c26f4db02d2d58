/*
 * Keeps the measures of symbols by category and size, and answers for names it doesn't know with a
 * usual size instead of failing. `baseOf` does the lookup; the exported functions differ in how
 * they read a single number, which is a length for tubes and grips but a radius for round lamps.
 * Callers therefore have to choose the function that suits the category.
 */
import { type FixtureCategory, type FixtureSize, isGrip } from '../fixtureRules'

type Base = number | readonly [width: number, height: number]
type Sizes = Partial<Record<FixtureSize, Base>>

const tube: Sizes = { small: 30, medium: 60, large: 110 }
const box: Sizes = { small: [30, 18], medium: [46, 24], large: [70, 32] }
/** 18×24″, 24×36″, 4×4′, 6×6′, 8×8′ and 12×12′ at 50 units to the metre. */
const grip: Sizes = { small: 30, medium: 46, large: 61, xlarge: 92, xxlarge: 122, huge: 183 }
const lamp: Sizes = { small: 8, medium: 11, large: 15 }

const sizes: Record<FixtureCategory, Sizes> = {
  tube,
  pixel_tube: tube,
  grid_tube: tube,
  mat: { small: [36, 24], medium: [56, 34], large: [80, 48] },
  strip_cyc: { small: [50, 12], medium: [76, 14], large: [104, 16] },
  panel: { small: [26, 9], medium: [44, 10], large: [66, 12] },
  par: lamp,
  ring_light: { small: 12, medium: 17, large: 23 },
  ellipsoidal: { small: [13, 30], medium: [15, 38], large: [18, 46] },
  fresnel: { small: [15, 17], medium: [21, 23], large: [29, 31] },
  directional: { small: 10, medium: 13, large: 18 },
  cob: { small: 7, medium: 10, large: 14 },
  spot: { small: [11, 22], medium: [14, 28], large: [18, 36] },
  bulb: { medium: 8 },
  default: lamp,
  softbox_round: { small: 18, medium: 27, large: 38 },
  softbox_rect: box,
  grid_rect: box,
  modifier_fresnel: { small: 11, medium: 15, large: 21 },
  frame: grip,
  silk: grip,
  net_single: grip,
  net_double: grip,
  scrim: grip,
  flag: grip,
  floppy: grip,
}

/** The length, the radius, or width and height that a symbol is drawn from. */
function baseOf(category: string, size: string): Base {
  // Category and size are plain strings here, so both may miss. An unknown category uses the lamp
  // row; an unlisted size uses the row's medium, or large for a floppy. A large bulb thus gets 8,
  // the only entry of its row.
  const known = sizes[category as FixtureCategory] ?? sizes.default
  const usual = category === 'floppy' ? known.large : known.medium
  return known[size as FixtureSize] ?? usual ?? 11
}

export const lengthOf = (category: string, size: string): number => {
  const base = baseOf(category, size)
  return typeof base === 'number' ? base : base[0]
}

export const boxOf = (category: string, size: string): readonly [width: number, height: number] => {
  const base = baseOf(category, size)
  // The number is taken as a radius: a medium lamp of 11 becomes 22 by 22.
  return typeof base === 'number' ? [base * 2, base * 2] : base
}

/** Width and height that a symbol takes, without its beam: for hits, legends and thumbnails. */
export function footprintOf(category: string, size = 'medium'): readonly [width: number, height: number] {
  if (isGrip(category)) return [lengthOf(category, size), 14]
  // The ending also covers pixel_tube and grid_tube, whose numbers are lengths and must not be
  // doubled by `boxOf`.
  if (category.endsWith('tube')) return [10, lengthOf(category, size)]
  return boxOf(category, size)
}
