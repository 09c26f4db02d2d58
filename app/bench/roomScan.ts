/*
 * Measures how long a room scan takes from its JSON text to the things of a plan. It needs no
 * browser: the scan is made up once, then parsed and converted 30 times, and the median counts.
 */
import { convertRoomScan, parseRoomScan } from '../src/data/preproduction/room-scan'
import { type Figure, median } from './support/serve'

/**
 * A 4 × 4 matrix written column by column, without any rotation; the last four numbers are the
 * position. at(3, 2) ends in 3, 0, 2, 1.
 */
const at = (x: number, z: number) => [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, 0, z, 1]
/**
 * Stands the things in rows of twelve, one apart: index 14 is at x 2, z 1. The identifier starts
 * with the fields as JSON, so walls without fields are called {}-0, {}-1 and so on, which the
 * doors and windows refer to as their parents.
 */
const things = (count: number, fields: object) =>
  Array.from({ length: count }, (_, index) => ({
    identifier: `${JSON.stringify(fields)}-${index}`,
    transform: at(index % 12, Math.floor(index / 12)),
    dimensions: [1.2, 2.4, 0.6],
    ...fields,
  }))

/** A furnished flat as a phone has measured it: from the file to the things of a plan. */
export async function run(): Promise<Figure[]> {
  const file = JSON.stringify({
    walls: things(40, {}),
    doors: things(10, { parentIdentifier: '{}-1' }),
    windows: things(10, { parentIdentifier: '{}-2' }),
    objects: things(90, { category: 'chair' }),
  })
  const times = Array.from({ length: 30 }, () => {
    const start = performance.now()
    const { nodes } = convertRoomScan(parseRoomScan(file), 50)
    // 40 walls, 10 doors, 10 windows and 90 objects make 150. A conversion that loses some would
    // look fast, so it fails here instead.
    if (nodes.length !== 150) throw new Error(`found ${nodes.length} things`)
    return performance.now() - start
  })
  return [{ name: 'a room of 150 walls and things', value: median(times), unit: 'ms', target: 100 }]
}
