/*
 * Checks `roundMoney` on halves, float noise and large sums, in both signs.
 */
import { expect, it } from 'vitest'
import { roundMoney } from './money'

it.each([
  [8.165, 8.17],
  [1.005, 1.01],
  [3 * 19.99, 59.97],
  [0.1 + 0.2, 0.3],
  [2.344_999_9, 2.34],
  [0.004, 0],
  [0, 0],
  [123_456_789.125, 123_456_789.13],
  [9_999_999_999_999.99, 9_999_999_999_999.99],
])('rounds %d to %d, and its reversal to the opposite', (amount, rounded) => {
  expect(roundMoney(amount)).toBe(rounded)
  // Negating 0 gives -0, which `toBe` tells from 0.
  expect(roundMoney(-amount)).toBe(rounded === 0 ? 0 : -rounded)
})
