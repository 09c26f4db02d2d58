/*
 * Runs a scan all the way from text to plan, then tries the refusals of the parser, damaged walls,
 * and the calls to the phone's scanner. The conversion tests use 50 canvas units to a metre, so
 * the expected numbers can be worked out by hand. The scanner is replaced by a global object that
 * each of its tests sets up afresh.
 */
import { afterEach, describe, expect, it } from 'vitest'
import { withLabels } from '../floorplan'
import { parseRoomScan, parseRoomTransform } from './parseRoomScan'
import { probeRoomScanSupport, startRoomScan } from './roomScanPlugin'
import { computeNodesBounds, convertRoomScan } from './scanToNodes'

/** A surface at x and z, turned by a quarter if wished. */
const at = (x: number, z: number, isTurned = false) =>
  isTurned
    ? [0, 0, 1, 0, 0, 1, 0, 0, -1, 0, 0, 0, x, 0, z, 1]
    : [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, 0, z, 1]
/**
 * Mixes the accepted spellings on purpose: sizes as a list and as x, y, z, a placement as 16
 * numbers and as four columns, one of them an object, and categories as text and as a key. Both
 * walls have their middle at x 2, z 3, which therefore becomes 0, 0 on the plan.
 */
const room = {
  walls: [
    { identifier: 'w', transform: at(2, 3), dimensions: [5, 2.4, 0] },
    { transform: at(2, 3, true), dimensions: { x: 4, y: 2.4, z: 0 } },
  ],
  doors: [
    {
      transform: { columns: [[1, 0, 0, 0], [0, 1, 0, 0], [0, 0, 1, 0], { x: 3, y: 0, z: 3, w: 1 }] },
      dimensions: [0.9, 2, 0],
      parentIdentifier: 'w',
    },
  ],
  objects: [
    { category: 'bed', transform: at(2, 3), dimensions: [1.6, 0.5, 2] },
    { category: { aquarium: {} }, transform: at(2, 3), dimensions: [1, 1, 1] },
  ],
}

it('turns a scan into things of a plan, around the middle of its walls', () => {
  const { nodes, footprint, unknown } = convertRoomScan(
    parseRoomScan(JSON.stringify({ capturedRoom: room })),
    50,
  )
  expect(footprint).toEqual({ widthM: 5, depthM: 4, areaM2: 20 })
  // The door stands at x 3, one metre from the middle, hence 50; its 0.9 m make 45. The aquarium
  // has no symbol and so yields no node.
  expect(
    nodes.map(({ draft }) => [draft.type, draft.x, draft.y, draft.rotation, draft.properties.width]),
  ).toEqual([
    ['wall', 0, 0, 0, 250],
    ['wall', 0, 0, 90, 200],
    ['door', 50, 0, 0, 45],
    ['furniture', 0, 0, 0, 80],
  ])
  const inGerman = (key: string) => ({ 'plan.addWall': 'Wand', 'plan.addDoor': 'Tür' })[key] ?? key
  const drafts = nodes.map(({ draft }) => draft)
  // Converted drafts have an empty label, which is filled in here by language; a label that is
  // already set stays as it is. The bed shows its key, since `inGerman` has no word for it.
  expect(withLabels([...drafts, { ...drafts[0], label: 'Fake wall' } as never], inGerman)).toMatchObject(
    ['Wand', 'Wand', 'Tür', 'plan.things.bed', 'Fake wall'].map((label) => ({ label })),
  )
  expect(nodes[2]?.draft.properties.host_wall_id).toBe('w')
  expect(unknown).toEqual(['aquarium'])
  // The second wall is turned by 90 degrees, so its box has no breadth of its own and gets the
  // least width of 1.
  expect(computeNodesBounds(nodes.slice(1, 2).map(({ draft }) => draft))).toMatchObject({
    width: 1,
    height: 200,
  })
})

// Sources are given both as text and as an object, since the parser takes either. 2001 walls are
// just one above the limit.
it.each([
  ['{', 'invalid_json'],
  ['{"projects":[]}', 'not_a_room_scan'],
  ['{"floors":[{}]}', 'empty_scan'],
  [{ walls: Array(2001).fill({}) }, 'too_large'],
])('refuses %.20j', (source, code) => expect(() => parseRoomScan(source)).toThrow(code))

it('ignores a placement that is no number, or lies beyond every room', () => {
  expect(parseRoomTransform([...at(0, 0).slice(0, 15), Number.NaN])).toBeUndefined()
  expect(convertRoomScan(parseRoomScan({ walls: [{ transform: at(1e9, 0) }] }), 50).nodes).toEqual([])
})

it('leaves out walls that lack their size or place, and counts them', () => {
  const [wall] = room.walls
  // The second wall has no size and the third no placement; either lack is enough to leave a wall
  // out.
  const walls = [wall, { transform: at(2, 3) }, { dimensions: [5, 2.4, 0] }]
  const { nodes, brokenWalls } = convertRoomScan(parseRoomScan({ walls }), 50)
  expect([nodes.length, brokenWalls]).toEqual([1, 2])
})

describe('in the phone shell', () => {
  // The shell is a global, so it would leak into the next test if it stayed.
  afterEach(() => {
    delete (globalThis as { kvrPhoneShell?: unknown }).kvrPhoneShell
  })
  const shellWith = (plugin: object) => {
    ;(globalThis as { kvrPhoneShell?: unknown }).kvrPhoneShell = {
      isNativePlatform: () => true,
      getPlatform: () => 'ios',
      Plugins: { RoomScan: plugin },
    }
  }

  // An answer without `available` is an error, not a "no": the phone has not said anything about
  // itself.
  it.each([
    [async () => ({ available: true }), 'SUPPORTED'],
    [async () => ({ available: false }), 'UNSUPPORTED'],
    [async () => ({}), 'ERROR'],
  ])('knows whether the phone can scan: %s %s', async (isAvailable, status) => {
    shellWith({ isAvailable })
    expect((await probeRoomScanSupport()).status).toBe(status)
  })

  // Cancelling can arrive as an answer or as a rejection, and both must end in the same code.
  // Blank text counts as a failed scan.
  it.each([
    [async () => ({ cancelled: true }), 'CANCELLED'],
    [() => Promise.reject(new Error('User cancelled')), 'CANCELLED'],
    [() => Promise.reject(new Error('RoomPlan unsupported')), 'UNAVAILABLE'],
    [async () => ({ json: ' ' }), 'FAILED'],
  ])('says how a scan ended: %s %s', async (startScan, code) => {
    shellWith({ startScan })
    await expect(startRoomScan()).rejects.toMatchObject({ code })
  })
})
