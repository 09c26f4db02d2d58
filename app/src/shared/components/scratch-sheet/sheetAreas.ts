/*
 * Divides the drawings of a lens and a monitor into areas: areaAt turns a point into the word that
 * is stored, and areaLabel turns that word into text for the reader.
 */
import type { diagramTypeOf } from '@/data/owned-gear'
import type { Translate } from '@/i18n'

export type Diagram = NonNullable<ReturnType<typeof diagramTypeOf>>

export const drawingSizes = {
  lens: { width: 200, height: 100 },
  monitor: { width: 192, height: 114 },
} as const

/** The area of the item that a point of the drawing lies in, as it is stored. */
export function areaAt(diagram: Diagram, x: number, y: number): string {
  // The border belongs to the back: 99.9 is front, 100 is back.
  if (diagram === 'lens') return x < 100 ? 'front' : 'back'
  // The edges count as screen, so x = 16 is screen and 15.9 is housing.
  return x >= 16 && x <= 176 && y >= 12 && y <= 102 ? 'screen' : 'housing'
}

export function areaLabel(t: Translate, area: string): string {
  const labels: Record<string, string> = {
    front: t('scratchSheet.area.front', 'Front'),
    back: t('scratchSheet.area.back', 'Back'),
    screen: t('scratchSheet.area.screen', 'Screen'),
    housing: t('scratchSheet.area.housing', 'Housing'),
  }
  // A stored word without a label is shown as it is.
  return (Object.hasOwn(labels, area) && labels[area]) || area
}
