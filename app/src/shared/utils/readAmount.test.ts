import { expect, it } from 'vitest'
import { formatAmount, readAmount } from './readAmount'

it.each([
  ['12,080', 12080, 12.08],
  ['12.080', 12.08, 12080],
  ['1,234.50', 1234.5, 1234.5],
  ['1.234,50', 1234.5, 1234.5],
  ['1.234.567', 1234567, 1234567],
  ['€ 1 200,5', 1200.5, 1200.5],
  ['-300', -300, -300],
  ['−0,005', -0.01, -0.01],
  ['1500,', 1500, 1500],
  ['.5', 0.5, 0.5],
  ['abc', undefined, undefined],
  ['', undefined, undefined],
])('reads "%s" as %s in English and %s in German', (text, english, german) => {
  expect(readAmount(text, 'en')).toBe(english)
  expect(readAmount(text, 'de')).toBe(german)
})

it.each([12080, 1234.5, -0.01, 999999.99, 0])('reads %s again as it was written', (amount) => {
  for (const locale of ['en', 'de']) expect(readAmount(formatAmount(amount, locale), locale)).toBe(amount)
})
