/*
 * Checks that the resolution worked out from a picture's pixels leads back to the paper's size,
 * whichever side is longer.
 */
import { expect, it } from 'vitest'
import { dpiOfScan } from './scansToPdf'

it.each([
  ['an A4 sheet', 1600, 2263, 210, 297],
  ['one before a small camera', 800, 1131, 210, 297],
  ['one that lies on its side', 1131, 800, 297, 210],
  ['a long receipt', 960, 2400, 126, 315],
  ['the same from a small camera', 320, 800, 126, 315],
])('gives %s its size in mm', (_, width, height, wide, high) => {
  // For 320 by 800 pixels the longer side decides.
  const dpi = dpiOfScan(width, height)
  expect([width, height].map((pixels) => Math.round((pixels / dpi) * 25.4))).toEqual([wide, high])
})
