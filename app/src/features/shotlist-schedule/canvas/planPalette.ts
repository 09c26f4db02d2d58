import type { SymbolColor } from '@/data/lighting/symbols'

export type PlanColor = SymbolColor | 'plan-grid' | 'surface-sunken' | 'status-error' | 'text-muted'

export interface PlanPalette {
  /** As the canvas takes it; with an opacity where one is given. */
  color: (name: PlanColor, alpha?: number) => string
  beamAlpha: number
  font: string
}

/** The colours of the current look: a canvas knows nothing of tokens. */
export function readPalette(element: Element): PlanPalette {
  const style = getComputedStyle(element)
  const known = new Map<string, string>()
  const triple = (name: string) => {
    const value = known.get(name) ?? style.getPropertyValue(`--v2-${name}`).trim()
    known.set(name, value)
    return value
  }
  return {
    color: (name, alpha = 1) => `rgb(${triple(name)} / ${alpha})`,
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
