import { expect, it } from 'vitest'
import { formatWeight, readWeight, weightFieldText } from './formatWeight'

it.each([
  [450, '450 g', '15.9 oz'],
  [660, '0.66 kg', '1.46 lb'],
  [12_400, '12.4 kg', '27.3 lb'],
])('writes %d grams as people say them', (grams, metric, imperial) => {
  expect(formatWeight(grams, 'en', 'metric')).toBe(metric)
  expect(formatWeight(grams, 'en', 'imperial')).toBe(imperial)
})

it.each([
  ['12 kg', 'kg', 12_000],
  ['12 kg', 'lb', 12_000],
  ['26 lb', 'kg', 11_793],
  ['26', 'lb', 11_793],
  ['8 oz.', 'kg', 227],
  ['450g', 'lb', 450],
  ['1,5', 'kg', 1500],
  ['-2', 'kg', undefined],
  ['heavy', 'kg', undefined],
] as const)('reads "%s" in a field for %s', (text, unit, grams) => {
  expect(readWeight(text, 'de', unit)).toBe(grams)
})

it('reads what it writes into a field without changing the weight as people see it', () => {
  for (const pounds of ['0.01', '1.25', '26', '312.4']) {
    const grams = readWeight(pounds, 'en', 'lb') ?? 0
    expect(weightFieldText(grams, 'en', 'lb')).toBe(pounds)
  }
})
