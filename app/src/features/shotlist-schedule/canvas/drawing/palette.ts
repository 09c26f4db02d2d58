import type { SymbolColor } from '@/data/lighting/symbols'

export type PlanColor =
  | SymbolColor
  | 'plan-grid'
  | 'surface-sunken'
  | 'text-muted'
  /** The colours of people. */
  | `provider-${number}`

export interface PlanPalette {
  /** A colour as the canvas takes it; with an opacity where one is given. */
  color: (name: PlanColor, alpha?: number) => string
  beamAlpha: number
  font: string
}

/** A picture asks for few colours, thousands of times. */
function remembered(make: (name: PlanColor, alpha: number) => string): PlanPalette['color'] {
  const known = new Map<string, string>()
  return (name, alpha = 1) => {
    const key = `${name} ${alpha}`
    const color = known.get(key) ?? make(name, alpha)
    known.set(key, color)
    return color
  }
}

/** The colours of the current look: a canvas knows nothing of tokens. */
export function readPalette(element: Element): PlanPalette {
  const style = getComputedStyle(element)
  const triple = (name: string) => style.getPropertyValue(`--v2-${name}`).trim()
  return {
    color: remembered((name, alpha) => `rgb(${triple(name)} / ${alpha})`),
    beamAlpha: Number(triple('light-beam-alpha')) || 0.2,
    font: style.fontFamily,
  }
}

/** Ink on paper, whatever the look of the screen. */
export const paperPalette: PlanPalette = {
  color: (name, alpha = 1) => {
    const triples: Partial<Record<PlanColor, string>> = {
      'plan-floor': '255 255 255',
      paper: '255 255 255',
      'surface-sunken': '255 255 255',
      'plan-line': '124 124 124',
      'plan-wall': '66 66 66',
      'plan-person': '28 28 28',
      'plan-grid': '0 0 0',
      'light-tungsten': '255 170 51',
      'light-daylight': '112 184 255',
      'light-tunable': '255 226 158',
      'light-rgb': '205 128 255',
      'light-housing': '58 58 58',
      'light-deep': '38 38 38',
      'light-accessory': '110 110 110',
      'status-error': '200 30 30',
      'text-muted': '110 110 110',
    }
    return `rgb(${triples[name] ?? '20 20 20'} / ${alpha})`
  },
  beamAlpha: 0.26,
  font: 'sans-serif',
}
