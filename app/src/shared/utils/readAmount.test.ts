/*
 * Checks how amounts and quantities are read in English and German, where the same mark can mean
 * thousands or decimals, and that written amounts can be read back.
 */
import { expect, it } from 'vitest'
import { readQuantity } from './quantity'
import { formatAmount, readAmount } from './readAmount'

// "12,080" is 12080 in English but 12.08 in German; "1.234,50" has both marks and is the same in
// each. Amounts are rounded to cents, so "−0,005" becomes -0.01. Marks that fit no grouping, as in
// "18.5018.50", give undefined.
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
  ['45,– €', 45, 45],
  ['.5', 0.5, 0.5],
  ['12,34,567.50', 1234567.5, 1234567.5],
  ['2,100.351,000', undefined, undefined],
  ['18.5018.50', undefined, undefined],
  ['abc', undefined, undefined],
  ['', undefined, undefined],
])('reads "%s" as %s in English and %s in German', (text, english, german) => {
  expect(readAmount(text, 'en')).toBe(english)
  expect(readAmount(text, 'de')).toBe(german)
})

// Unlike amounts, quantities are not rounded to cents: "0.125" stays 0.125.
it('reads quantities likewise, with all their digits, and nothing that has letters in it', () => {
  expect(['1,000', '1,5', '0.125', '2 000', '3x'].map((text) => readQuantity(text, 'en'))).toEqual([
    1000,
    1.5,
    0.125,
    2000,
    undefined,
  ])
  expect(['1.000', '1,125'].map((text) => readQuantity(text, 'de'))).toEqual([1000, 1.125])
})

it.each([12080, 1234.5, -0.01, 999999.99, 0])('reads %s again as it was written', (amount) => {
  // Writing and reading must use the same locale, since "12.080" is 12080 in German but 12.08 in
  // English.
  for (const locale of ['en', 'de']) expect(readAmount(formatAmount(amount, locale), locale)).toBe(amount)
})
