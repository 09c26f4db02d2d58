/*
 * Checks that the printed price already contains the percent and keeps up to four decimals: 52.37
 * at 25% gives 13.0925, not 13.09.
 */
import { expect, it } from 'vitest'
import { figuresIn, payLineFactors } from '.'

it.each([
  [{ hours: 35 / 60, price: 52 }, '0:35 h × 52.00'],
  [{ hours: 1.5, price: 48 }, '1:30 h × 48.00'],
  [{ hours: 3, price: 480 / 9 }, '3:00 h × 53.3333'],
  [{ hours: 10.5, price: 52.37, percent: 25 }, '10:30 h × 13.0925'],
])('writes factors by which a pencil comes to the amount: %o', (line, text) => {
  expect(payLineFactors({ kind: 'overtime', amount: 0, ...line }, figuresIn('en'))).toBe(text)
})
