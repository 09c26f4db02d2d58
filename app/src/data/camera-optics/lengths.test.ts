/*
 * Pins how lengths are shown, read as typed, and written into fields. Reading takes a comma or a
 * point as the decimal mark whatever the locale, so text written for either locale has to survive
 * the way back through `readLength`.
 */
import { expect, it } from 'vitest'
import { type LengthUnit, type LengthUnits, lengthFieldText, measureText, readLength } from '.'

// Rows sit close to where the format changes: 99.6 mm is past the 99.5 limit and turns into
// metres.
it.each<[mm: number, units: LengthUnits, text: string, decimals?: 3]>([
  [0.04, 'metric', '0.04 mm'],
  [3.17, 'metric', '3.2 mm'],
  [77.4, 'metric', '77 mm'],
  [99.6, 'metric', '0.10 m'],
  [2562.1, 'metric', '2.56 m'],
  [2562.1, 'metric', '2.562 m', 3],
  [31_040, 'metric', '31.0 m'],
  [168_200, 'metric', '168 m'],
  [Number.POSITIVE_INFINITY, 'metric', '∞'],
  [3.17, 'imperial', '0.12 in'],
  [77.4, 'imperial', '3.0 in'],
  // 11.96 inches are a foot, not "12.0 in" or "0′ 12.0″".
  [303.8, 'imperial', '1′ 0.0″'],
  [608.6, 'imperial', '2′ 0.0″'],
  [2562.1, 'imperial', '8′ 4.9″'],
  [2562.1, 'imperial', '8′ 4.87″', 3],
  [168_200, 'imperial', '552 ft'],
])('shows %d mm in %s units as %s', (mm, units, text, decimals) => {
  expect(measureText(mm, units, { locale: 'en', decimals })).toBe(text)
})

// "5 1/2" stays one number, 5.5 ft, whereas "8 6 in" splits into 2438.4 + 152.4 mm. "1/0" is
// infinite and therefore refused.
it.each<[typed: string, unit: LengthUnit, mm: number | undefined]>([
  ['1.5', 'm', 1500],
  ['1,5', 'm', 1500],
  ['1.500', 'm', 1500],
  ['250 cm', 'm', 2500],
  ['150', 'mm', 150],
  ['5.5', 'ft', 1676.4],
  ["5'6", 'ft', 1676.4],
  ['5′ 6″', 'ft', 1676.4],
  ['5 6', 'ft', 1676.4],
  ['5 ft 6 1/2 in', 'm', 1689.1],
  ['6"', 'ft', 152.4],
  ['18 in', 'ft', 457.2],
  ['18 "', 'ft', 457.2],
  ['18 1/2 in', 'ft', 469.9],
  ['8 6 in', 'ft', 2590.8],
  ['5 1/2', 'ft', 1676.4],
  ['5 1/2', 'in', 139.7],
  ['∞', 'm', Number.POSITIVE_INFINITY],
  ['', 'm', undefined],
  ['-2', 'm', undefined],
  ['1/0', 'in', undefined],
  ['two', 'ft', undefined],
])('reads %s, typed where %s are meant', (typed, unit, mm) => {
  const read = readLength(typed, unit)
  if (mm === undefined) expect(read).toBeUndefined()
  else expect(read).toBeCloseTo(mm, 6)
})

it('writes into a field what it reads again', () => {
  for (const locale of ['en', 'de']) {
    for (const unit of ['m', 'mm', 'ft', 'in'] as const) {
      const text = lengthFieldText(3_048, unit, locale)
      // Grouping would break this: "3,048" reads as 3.048.
      expect(readLength(text, unit), text).toBeCloseTo(3_048, 0)
    }
  }
  expect(lengthFieldText(2000, 'm', 'de')).toBe('2,00')
  // Whole inches drop their ".00".
  expect(lengthFieldText(1676.4, 'ft', 'en')).toBe('5′ 6″')
})
