/*
 * Checks both functions together: the state shows only where letters name it, and a missing state
 * or postal code leaves no stray comma or blank.
 */
import { expect, it } from 'vitest'
import { cityWithState, placeLine } from './placeLine'

it.each([
  ['DE', '10119', 'Berlin', 'Berlin', '10119 Berlin'],
  ['', '10119', 'Berlin', '', '10119 Berlin'],
  ['GB', 'W1D 6QF', 'London', 'Greater London', 'London W1D 6QF'],
  ['US', '90038', 'Los Angeles', 'CA', 'Los Angeles, CA 90038'],
  ['US', '', 'Los Angeles', '', 'Los Angeles'],
])('writes a place in "%s" as %s', (countryCode, postalCode, city, state, line) => {
  expect(placeLine({ postalCode, city: cityWithState(city, state, countryCode), countryCode })).toBe(line)
})
