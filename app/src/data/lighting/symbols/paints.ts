/*
 * Turns the role of a symbol's part into fill, stroke and width, so that drawings carry no colours
 * themselves. The options reach every part through two shared values: the glow, for what gives
 * light, and the edge, for bodies that get an outline. Selection overrides both with the brand
 * colour, while roles that read neither value nor `isSelected` look the same either way. Only
 * colour tokens come out, never finished colours.
 */
import { type GelFamily, gelFamilyOf } from '../gels'
import type { ColorTemperature } from '../lightClassification'
import type { SymbolRole } from './shapes'

/** A colour token of the canvas, without its "--v2-". */
export type SymbolColor =
  | 'light-tungsten'
  | 'light-daylight'
  | 'light-tunable'
  | 'light-rgb'
  | 'light-housing'
  | 'light-deep'
  | 'light-rim'
  | 'light-accessory'
  | 'plan-floor'
  | 'plan-line'
  | 'plan-wall'
  | 'plan-person'
  | 'paper'
  | 'text-primary'
  | 'text-secondary'
  | 'brand-text'
  | 'status-error'

export interface SymbolPaint {
  fill?: SymbolColor
  /** Beams are as strong as the look allows: `--v2-light-beam-alpha`. */
  isBeam?: true
  stroke?: SymbolColor
  strokeWidth?: number
}

export interface PaintOptions {
  colorTemperature?: ColorTemperature
  isSelected?: boolean
  gel?: string
}

/**
 * Being a full Record, this stops compiling when a gel family is added without a colour.
 */
const gelColors: Record<GelFamily, SymbolColor> = {
  warming: 'light-tungsten',
  cooling: 'light-daylight',
  nd: 'light-accessory',
  diffusion: 'plan-line',
}

/** How a part of a symbol is drawn. A selected light glows and is outlined in the colour of the selection. */
export function paintOf(
  role: SymbolRole,
  { colorTemperature = 'tunable', isSelected = false, gel = '' }: PaintOptions = {},
): SymbolPaint {
  // Selection wins over the temperature: a selected daylight light glows in 'brand-text', not
  // 'light-daylight'. The template only type-checks while each ColorTemperature has a token named
  // "light-…" in SymbolColor.
  const glow: SymbolColor = isSelected ? 'brand-text' : `light-${colorTemperature}`
  const edge: SymbolPaint = isSelected
    ? { stroke: 'brand-text', strokeWidth: 2 }
    : { stroke: 'light-rim', strokeWidth: 1.2 }
  // There is no default on purpose of the types: with strict null checks, a new SymbolRole without
  // a case here is a compile error instead of an undefined paint.
  switch (role) {
    case 'beam':
      return { fill: glow, isBeam: true }
    case 'glow':
      return { fill: glow }
    case 'glowLine':
      return { stroke: glow, strokeWidth: 3 }
    case 'housing':
      return { fill: 'light-housing', ...edge }
    case 'deep':
      return { fill: 'light-deep', ...edge }
    case 'surface':
      return { fill: 'plan-floor', ...edge }
    case 'leaf':
      return { stroke: isSelected ? 'brand-text' : 'light-housing' }
    case 'accessory':
      return { fill: 'light-accessory' }
    case 'arm':
      return { stroke: 'light-accessory', strokeWidth: 2 }
    case 'rib':
    case 'rim':
      return { stroke: 'light-rim', strokeWidth: 1 }
    case 'mesh':
      return { stroke: 'light-rim', strokeWidth: 0.8 }
    case 'white':
      return { fill: 'paper' }
    case 'gel':
      // A gel that belongs to no known family is painted as diffusion, in 'plan-line', so the part
      // never ends up without a fill.
      return { fill: gelColors[gelFamilyOf(gel) ?? 'diffusion'] }
    case 'gelGrid':
      return { stroke: 'light-accessory', strokeWidth: 1 }
    case 'outline':
      return { fill: 'plan-floor', stroke: isSelected ? 'brand-text' : 'text-primary', strokeWidth: 1.3 }
    case 'detail':
      return { stroke: 'text-primary', strokeWidth: 0.8 }
    case 'hatch':
      return { stroke: 'text-primary', strokeWidth: 0.6 }
    case 'face':
      return { stroke: isSelected ? 'brand-text' : 'text-primary', strokeWidth: 2.6 }
    case 'ink':
      return { fill: 'text-primary' }
    case 'north':
      return { fill: 'status-error' }
    case 'wall':
      return { fill: isSelected ? 'brand-text' : 'plan-wall' }
    case 'thing':
      return { fill: 'plan-floor', stroke: isSelected ? 'brand-text' : 'plan-line', strokeWidth: 1.5 }
    case 'thingLine':
      return { stroke: isSelected ? 'brand-text' : 'plan-line', strokeWidth: 1 }
    case 'person':
      return { fill: 'plan-person', stroke: isSelected ? 'brand-text' : 'plan-floor', strokeWidth: 1.2 }
    case 'camera':
      return { fill: 'plan-person', stroke: isSelected ? 'brand-text' : 'plan-floor', strokeWidth: 1.5 }
  }
}
