/*
 * Pins the placement of a panel, with the default gap of 4 and margin of 8.
 */
import { expect, it } from 'vitest'
import { computeAnchoredPanelPosition } from './anchoredPanel'

// Just fits: 800 - 700 leaves 100, and 90 + 8 needs 98. Off the top: 30 - 200 - 4 is negative, so
// the margin wins.
it.each([
  ['above when only there is room', { top: 670, bottom: 700 }, 200, 800, { top: 466, openUp: true }],
  ['below when it just fits', { top: 670, bottom: 700 }, 90, 800, { top: 704, openUp: false }],
  ['below while its height is unknown', { top: 670, bottom: 700 }, 0, 800, { top: 704, openUp: false }],
  ['never off the top', { top: 30, bottom: 60 }, 200, 80, { top: 8, openUp: true }],
])('opens %s', (_, anchorRect, panelHeight, viewportHeight, placement) =>
  expect(computeAnchoredPanelPosition({ anchorRect, panelHeight, viewportHeight })).toEqual(placement),
)
