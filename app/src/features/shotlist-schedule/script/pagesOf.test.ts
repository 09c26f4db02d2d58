/*
 * Checks the smallest fraction, a full page and a mixed count.
 */
import { expect, it } from 'vitest'
import { pagesText } from './pagesOf'

it.each([
  [0.3, '1/8'],
  [8, '1'],
  [11, '1 3/8'],
])('writes %d eighths as %s', (eighths, text) => {
  expect(pagesText(eighths)).toBe(text)
})
