/*
 * Checks how single amounts are read with their sign and currency, and how a whole column settles
 * what a comma or a point means.
 */
import { expect, it } from 'vitest'
import { decimalSignOf, parseAmount } from './parseAmount'

it.each([
  ['1.234,56', 1234.56],
  ['1,234.56', 1234.56],
  ['-15.00 €', -15],
  ['EUR 50,00', 50],
  ['-50,00CHF', -50, 'CHF'],
  ['(123,45)', -123.45],
  ['12,00-', -12],
  ['1.200,- €', 1200],
  ['CHF 45.–', 45, 'CHF'],
  ['−3,5', -3.5],
  ['1.234', 1234],
  ['1,234', 1234],
  ['1 234,5', 1234.5],
  ["1'234.50 CHF", 1234.5, 'CHF'],
  ['0.125', 0.13],
  ['-49.900000', -49.9],
  ['offen', undefined],
  ['--', undefined],
  ['12,-5', undefined],
  ['02.04. 12 x', undefined],
  ['', undefined],
])('reads "%s" as %s', (text, amount, currency = 'EUR') => {
  // Rows without a currency of their own expect EUR, the default of `parseAmount`. Amounts are
  // rounded to cents, so "0.125" gives 0.13.
  expect(parseAmount(text)).toEqual(amount === undefined ? null : { amount, currency })
})

it('takes from the whole column what a comma means', () => {
  // "1.450" could be either and is passed over; "2.500,75" has both marks, so its last one parts
  // the cents.
  expect(decimalSignOf(['1.450', '2.500,75'])).toBe(',')
  expect(decimalSignOf(['1,450', '-3.5'])).toBe('.')
  expect(decimalSignOf(['1.450', '12'])).toBeNull()
  expect([parseAmount('1.450', 'EUR', ',')?.amount, parseAmount('1.450', 'EUR', '.')?.amount]).toEqual([
    1450, 1.45,
  ])
})
