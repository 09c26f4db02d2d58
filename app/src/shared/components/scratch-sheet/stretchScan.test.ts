import { expect, it } from 'vitest'
import { mapToCorners } from './stretchScan'

it('finds each corner of a sheet that was photographed at a slant, and refuses corners on one line', () => {
  const corners = [
    { x: 0.2, y: 0.1 },
    { x: 0.8, y: 0.2 },
    { x: 0.95, y: 0.9 },
    { x: 0.05, y: 0.8 },
  ] as const
  const map = mapToCorners(corners)
  const found = [map?.(0, 0), map?.(1, 0), map?.(1, 1), map?.(0, 1)]
  for (const [index, { x, y }] of corners.entries()) {
    expect(found[index]?.x).toBeCloseTo(x)
    expect(found[index]?.y).toBeCloseTo(y)
  }
  // The middle of the sheet is where its diagonals meet, not the mean of its corners.
  expect(map?.(0.5, 0.5).y).toBeLessThan(0.5)
  const line = corners.map(({ x }) => ({ x, y: x }))
  expect(mapToCorners([line[0], line[1], line[2], line[3]] as unknown as typeof corners)).toBeNull()
})
