/*
 * Shows by example when a typed number is a quantity and when it belongs to the name. Counts may
 * stand in front or behind; measures, formats such as "4x5" and known names stay whole.
 */
import { expect, it } from 'vitest'
import { splitTypedName } from './countedName'

// A row with only a text expects no split.
it.each<[text: string, quantity?: string, name?: string]>([
  ['3 sandbags', '3', 'sandbags'],
  ['3x sandbags', '3', 'sandbags'],
  ['12 Mini LF', '12', 'Mini LF'],
  ['2 50 mm lenses', '2', '50 mm lenses'],
  ['2 24-70 mm zooms', '2', '24-70 mm zooms'],
  ['2 C300', '2', 'C300'],
  ['4 M18 HMI', '4', 'M18 HMI'],
  ['3 650er Dedo', '3', '650er Dedo'],
  ['2 4x4 frames', '2', '4x4 frames'],
  ['2 Polfilter', '2', 'Polfilter'],
  ['6 V-Mount 150 Wh', '6', 'V-Mount 150 Wh'],
  ['3 c-stands', '3', 'c-stands'],
  ['2 Stk. Akku', '2', 'Akku'],
  ['Sandbag x3', '3', 'Sandbag'],
  ['SmallHD Cine 7 x2', '2', 'SmallHD Cine 7'],
  ['V-Mount x 8', '8', 'V-Mount'],
  ['Canon C70 x2', '2', 'Canon C70'],
  ['Apple box (4x)', '4', 'Apple box'],
  ['Akku V-Mount, 12 Stück', '12', 'Akku V-Mount'],
  ['Frame 4 x 4'],
  ['Extender 2x'],
  ['Monitor (2)'],
  ['50 mm lens'],
  ['12 V battery'],
  ['2 kW'],
  ['5 m cable'],
  ['5 D'],
  ['20 m2 Molton'],
  ['4 er Lader'],
  ['4x5'],
  ['4 x 4 frame'],
  ['4 pin XLR'],
  ['4 Bank'],
  ['7 Artisans Prime'],
  ['416 Plus', '416', 'Plus'],
  ['3'],
])('reads %j', (text, quantity, name) => {
  // Stands in for a lookup of known names. "416 Plus" is not among them, so it is split.
  const isName = (whole: string) => whole === '7 Artisans Prime'
  // Without a quantity the expected value is undefined, which is also what a refused split
  // returns.
  expect(splitTypedName(text, isName)).toEqual(quantity && { quantity, name })
})
