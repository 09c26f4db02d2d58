/*
 * Checks `fittingTabs` with four tabs of 100 and a "More" button of 60, from a row that holds
 * everything down to one too narrow for a single tab.
 */
import { expect, it } from 'vitest'
import { fittingTabs } from './fittingTabs'

const tabs = ['a', 'b', 'c', 'd'].map((id) => ({ id, width: 100 }))

// Four tabs and three gaps make 406, the exact limit. At 400, three tabs take 304 and "More" with
// its gap 62, together 366.
it.each([
  ['all of them when they fit', 406, 'a', ['a', 'b', 'c', 'd']],
  ['the first ones beside "More"', 400, 'a', ['a', 'b', 'c']],
  ['the active one, at its place', 280, 'd', ['a', 'd']],
  ['the active one alone when nothing fits', 50, 'c', ['c']],
])('keeps %s', (_, width, active, shown) => expect(fittingTabs(tabs, active, width, 60)).toEqual(shown))
