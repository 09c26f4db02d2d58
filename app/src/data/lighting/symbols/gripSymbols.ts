/*
 * Draws grip as a thin surface centred on the origin, its front towards negative y. The width
 * comes from category and size, and arm, filling and rigged gel or grid are placed from it.
 */
import type { GripCategory } from '../fixtureRules'
import type { SymbolDrawing, SymbolOptions } from './lampSymbols'
import { disc, rect, type SymbolShape, shape, spread } from './shapes'
import { lengthOf } from './symbolSizes'

/** Thickness of a surface that is seen from above. */
export const PANEL_DEPTH = 5

type Variant = 'solid' | 'silk' | 'net_single' | 'net_double' | 'scrim'

const armOf = (w: number) => [
  shape('arm', `M${w / 2} 0h7`, { strokeWidth: 1.6 }),
  disc('accessory', w / 2 + 8, 0, 2.8),
]

/**
 * A width of 70 asks for 10 lines, or 20 for a double net, and never fewer than 2.
 */
export const meshLines = (w: number, isDouble: boolean, draw: (x: number) => SymbolShape): SymbolShape[] =>
  spread(Math.max(2, Math.round(w / (isDouble ? 3.5 : 7))), -w / 2 + 3, w / 2 - 3, draw)

/** What is rigged into a frame stands in front of it: a line in the gel's colour, ticks for a grid. */
function rigged(w: number, { gel, grid }: SymbolOptions): SymbolShape[] {
  // At -2.5. A gel fills -6 to -3, so ticks start at -6.5 with one and at -3 without.
  const front = -PANEL_DEPTH / 2
  return [
    ...(gel ? [rect('gel', -w / 2, front - 3.5, w, 3, 1)] : []),
    ...(grid
      ? spread(Math.max(3, Math.round(w / 9)), -w / 2 + 2, w / 2 - 2, (x) =>
          shape('gelGrid', `M${x} ${front - (gel ? 4 : 0.5)}v-4`),
        )
      : []),
  ]
}

export function GripSurface(w: number, variant: Variant, options: SymbolOptions): SymbolShape[] {
  const half = PANEL_DEPTH / 2
  const inside: SymbolShape[] =
    variant === 'silk'
      ? [shape('mesh', `M${-w / 2 + 2} 0H${w / 2 - 2}`, { dash: [3, 3] })]
      : variant === 'scrim'
        ? [shape('mesh', `M${-w / 2 + 2} 0H${w / 2 - 2}`)]
        : variant === 'solid'
          ? []
          : meshLines(w, variant === 'net_double', (x) => shape('mesh', `M${x} ${-half}V${half}`))
  return [
    ...armOf(w),
    rect(variant === 'solid' ? 'housing' : 'surface', -w / 2, -half, w, PANEL_DEPTH, 1),
    ...inside,
    ...rigged(w, options),
  ]
}

/**
 * Binds category and variant now; the size is read at each drawing.
 */
const surface =
  (category: GripCategory, variant: Variant): SymbolDrawing =>
  (options) =>
    GripSurface(lengthOf(category, options.size ?? 'medium'), variant, options)

export const Flag = surface('flag', 'solid')
export const Scrim = surface('scrim', 'scrim')
export const Silk = surface('silk', 'silk')
export const NetSingle = surface('net_single', 'net_single')
export const NetDouble = surface('net_double', 'net_double')

/**
 * Two rails with a disc at each end and no surface between them.
 */
export const Frame: SymbolDrawing = (options) => {
  const w = lengthOf('frame', options.size ?? 'medium')
  return [
    ...armOf(w),
    shape('rim', `M${-w / 2} -2.5H${w / 2}M${-w / 2} 2.5H${w / 2}`, { strokeWidth: 1.5 }),
    disc('housing', -w / 2, 0, 3),
    disc('housing', w / 2, 0, 3),
    ...rigged(w, options),
  ]
}

export const Floppy: SymbolDrawing = (options) => {
  // Large is the fallback here, unlike the medium of the others.
  const w = lengthOf('floppy', options.size ?? 'large')
  // The factors 0.64 and 0.77 form a direction of length about 1, so the leaf keeps its length:
  // for a width of 100 it is 45 long, slanting outwards and back.
  const leaf = 0.45 * w
  return [
    shape('leaf', `M${-w / 2} 0l${-0.64 * leaf} ${0.77 * leaf}`, {
      strokeWidth: PANEL_DEPTH,
      cap: 'round',
      opacity: 0.92,
    }),
    ...GripSurface(w, 'solid', options),
    shape('rib', `M${-w / 2} -4V4`),
  ]
}
