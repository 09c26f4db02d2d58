/*
 * Checks the edit distance for an empty text and for texts of unequal and equal length.
 */
import { expect, it } from 'vitest'
import { levenshtein } from './levenshtein'

it.each([
  ['', 'abc', 3],
  ['kitten', 'sitting', 3],
  ['flaw', 'lawn', 2],
])('counts the edits from "%s" to "%s"', (a, b, distance) => {
  expect(levenshtein(a, b)).toBe(distance)
})
