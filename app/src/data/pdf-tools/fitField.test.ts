/*
 * Checks that fitField drops blanks only from overlong texts with more digits than letters, and
 * cuts at the limit.
 */
import { expect, it } from 'vitest'
import { fitField } from './fitField'

it.each([
  ['GB29 NWBK 6016 1331 9268 19', 22, 'GB29NWBK60161331926819'],
  ['12 345 678 901', 11, '12345678901'],
  ['Anna Maria Winterfeld', 15, 'Anna Maria Wint'],
  ['10115 Berlin', 12, '10115 Berlin'],
])('fits “%s” into %i places', (text, places, expected) => {
  expect(fitField(text, places)).toBe(expected)
})
