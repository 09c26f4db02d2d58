/*
 * Checks the arithmetic behind a floor plan on small hand-made data: optics, labels, lamp
 * addresses, the line between two actors, snapping, timed moves and beams. One builder makes the
 * nodes, and smaller ones on top of it shape moving cameras, lamps and walls. Inputs are chosen so
 * that the expected numbers can be worked out by hand. An unturned camera or lamp looks towards
 * negative y, which explains the minus signs in cones and beams. The last test runs the real
 * set-ups through the check for the line, so a change to either can break it.
 */
import { describe, expect, it } from 'vitest'
import { letterOf } from '@/data/projects'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { Shot } from '@/data/records/shots'
import type { Project } from '@/types'
import { beamShape, solidWalls } from './beamShape'
import {
  angleOfView,
  coneOf,
  resolveCameraFocalLength,
  resolveCameraSensorWidth,
  sensorWidthOnPlan,
} from './cameraOptics'
import { cameraSetupOf } from './cameraSetup'
import { layoutHeightTicks } from './elevationLayout'
import { addCameraKeyframe, changeLeg, deleteCameraKeyframe, poseAt } from './keyframes'
import { detect180DegreeLine } from './lineOfAction'
import { drawNode, textLines } from './nodeDrawing'
import { computeLabelSlots, findPatchConflicts, floorPlanCameraLabel } from './nodeLabels'
import { patchListOf } from './patchList'
import { buildCoverage, planSetups } from './setups'
import { computeSnap, snapToAngle } from './snapping'

/**
 * Gives a complete node at the origin, of which a test names just the fields it is about. Passing
 * `properties` replaces the empty object as a whole.
 */
const node = (
  id: string,
  type: FloorPlanNode['type'],
  fields: Partial<FloorPlanNode> = {},
): FloorPlanNode => ({
  id,
  type,
  floor_plan_id: 'f',
  project_id: 'p',
  label: '',
  x: 0,
  y: 0,
  rotation: 0,
  properties: {},
  ...fields,
})

describe('what a camera sees', () => {
  // Holds just the two branches of a project that the optics read here, hence the cast through
  // `unknown`. The ids `a` and `l` must match the gear ids of `shot` below, or nothing would be
  // found.
  const project = (sensorMode: string, lens = {}, camera = {}) =>
    ({
      settings: { cameraPackages: [{ id: 'a', camera: 'LF', sensorMode, ...camera }] },
      projectRequirements: { lenses: { selectedLenses: [{ id: 'l', ...lens }] } },
    }) as unknown as Project
  const shot = { camera_gear_id: 'a', lens_gear_id: 'l' }
  // The node's own 20 mm and 50 mm are what the tables expect wherever neither project nor
  // catalogue knows better.
  const own = node('c', 'camera', { properties: { sensorWidthMm: 20, focalLengthMm: 50 } })

  it.each([
    ['Open Gate LF', {}, 54],
    ['S16 HD', {}, 12.5],
    ['Something', {}, 20],
    ['4K 16:9', {}, 31.7],
    ['4K 16:9', { sensorModeWidthMm: '24.89 mm' }, 24.89],
  ])('knows the sensor of %s', (mode, camera, width) => {
    // The catalogue knows one mode, so the other names have to be resolved without it. In the last
    // row the width written in the project, 24.89, wins over the catalogue's 31.7, and its unit is
    // cut off.
    const catalogue = [{ name: 'LF', sensorModes: [{ name: '4K 16:9', widthMm: 31.7 }] }]
    expect(resolveCameraSensorWidth(own, shot, project(mode, {}, camera), catalogue)).toBe(width)
  })

  it.each([
    ['a new camera', {}, 36.7],
    ['one of an older plan', { sensorWidthMm: 24.9 }, 36.7],
    ['one whose sensor somebody typed', { sensorWidthMm: 24.9, isSensorChosen: true }, 24.9],
    ['one with another width', { sensorWidthMm: 20 }, 20],
  ])('draws %s as the first mode of its camera unless something was chosen', (_, properties, width) => {
    const catalogue = [{ name: 'LF', sensorModes: [{ name: 'Open Gate', widthMm: 36.7 }] }]
    // A stored 24.9 counts as a default unless `isSensorChosen` is set, so the camera's 36.7
    // replaces it. A stored 20 differs from that default and is kept as a choice.
    expect(sensorWidthOnPlan({ properties }, shot, project(''), catalogue)).toBe(width)
    expect(sensorWidthOnPlan({ properties: {} }, undefined, undefined, [])).toBe(24.9)
  })

  it.each([
    ['nothing', [], {}, '1.50:1'],
    ['a wider one', ['16:9', '2.39:1'], {}, '2.39:1'],
    ['one for phones', ['9:16'], {}, '1.50:1'],
    ['one that the lens squeezes', ['2.39:1'], { lensType: 'anamorphic' }, '1.50:1'],
    [
      'one that it squeezes by half',
      ['2.39:1'],
      { lensType: 'anamorphic', notes: '2x squeeze' },
      '2.39:1',
      0.8,
    ],
    ['one that leaves out the sides', ['4:3'], {}, '1.33:1', 0.89],
  ])('frames the picture as it is delivered: %s', (_, aspectRatio, lens, expected, share = 1) => {
    // A sensor of 36 by 24 is 1.50:1. With a 2x squeeze it covers 3:1, of which 2.39 takes 2.39 /
    // 3, about 0.8 of the width; 4:3 takes 1.33 / 1.5, about 0.89.
    const cameras = [{ name: 'LF', sensorModes: [{ name: 'Open Gate', widthMm: 36, heightMm: 24 }] }]
    const planned = project('Open Gate', { name: 'Lens' }, { aspectRatio })
    const catalogue = { cameras, lenses: [{ name: 'Lens', ...lens }] }
    const linked = { ...own, linked_shot_id: 's' }
    const { aspectText, widthShare } = cameraSetupOf(linked, shot as Shot, planned, catalogue)
    expect([aspectText, widthShare]).toEqual([expected, expect.closeTo(share, 2)])
  })

  it.each([
    ['spherical', 40],
    ['anamorphic', 72],
  ])('draws how much a camera sees through a lens that is %s', (lensType, degrees) => {
    const cameras = [{ name: 'LF', sensorModes: [{ name: 'Open Gate', widthMm: 36, heightMm: 24 }] }]
    const catalogue = { cameras, lenses: [{ name: 'Lens', lensType, notes: 'For LF; 2x squeeze' }] }
    const { angle } = cameraSetupOf(
      { ...own, linked_shot_id: 's' },
      shot as Shot,
      project('Open Gate', { name: 'Lens' }),
      catalogue,
    )
    // With 50 mm, half the angle is atan(18 / 50), which gives about 40 degrees in all. The 2x
    // squeeze doubles the width seen to 72 mm, so atan(36 / 50) gives about 72.
    expect(Math.round(angle ?? 0)).toBe(degrees)
  })

  it.each([
    [{ focalLengthMm: 35 }, 35],
    [{ focalLength: '35mm T1.5' }, 35],
    [{ focalLength: '24-70mm' }, 50],
    [{ focalLength: '100-400mm' }, 100],
    [{}, 50],
  ])('knows the lens %j', (lens, length) =>
    expect(resolveCameraFocalLength(own, shot, project('', lens))).toBe(length),
  )

  it('draws no cone for what is not known, and none backwards', () => {
    // An unknown focal length has to pass through both functions as "no cone" instead of turning
    // into NaN coordinates.
    expect(coneOf(angleOfView(36, undefined), 100)).toBeNull()
    expect(angleOfView(36, 18)).toBeCloseTo(90)
    // The list is flat, x and y in turn: the tip, then the two far corners. Half of 90 degrees has
    // a tangent of 1, so at a distance of 100 the corners lie 100 to either side.
    expect(coneOf(90, 100)?.map(Math.round)).toEqual([0, 0, -100, -100, 100, -100])
    // Index 3 is the y of the first far corner. It stays in front of the camera even at 200
    // degrees, where the tangent of half the angle is negative.
    expect(coneOf(200, 10)?.[3]).toBe(-10)
  })
})

it('names cameras by their shots, and several of one shot apart', () => {
  const cameras = [
    node('b', 'camera', { linked_shot_id: '4' }),
    node('a', 'camera', { linked_shot_id: '4' }),
    node('c', 'camera', { linked_shot_id: '5' }),
    node('d', 'camera', { label: 'Crane' }),
  ]
  // Node `b` comes first in the list yet becomes 4.2, so the numbers within a shot don't follow
  // the order of the list. A camera alone on its shot gets no suffix.
  const labels = cameras.map((camera) => floorPlanCameraLabel(camera, cameras, (id) => ({ shot_number: id })))
  expect(labels).toEqual(['Shot 4.2', 'Shot 4.1', 'Shot 5', 'Crane'])
})

it('breaks long notes between words', () => {
  // The first line has 32 characters, so the 16 passed in is not a number of characters.
  expect(textLines('Rain bar above the slipway, runs until the lamp goes out', 16)).toEqual([
    'Rain bar above the slipway, runs',
    'until the lamp goes out',
  ])
  expect(textLines('a\nb', 16)).toEqual(['a', 'b'])
})

it('moves labels of neighbours apart', () => {
  const there = [
    node('a', 'prop'),
    node('b', 'prop'),
    node('c', 'prop', { properties: { labelOffset: 1 } }),
    node('w', 'wall'),
  ]
  // All four stand on the same spot. The first keeps its place, the second moves down by 14, and
  // the third has an offset of its own and is left alone, as is the wall.
  expect([...computeLabelSlots(there)]).toEqual([['b', { x: 0, y: 14 }]])
})

it('finds lamps that share addresses', () => {
  const lamp = (id: string, address: number, channels = 1, universe = 1) =>
    node(id, 'light', { properties: { address, universe, baseLight: { name: 'x', channels } as never } })
  // Lamp `a` takes addresses 1 to 4 and so meets `b` at 4. Address 5 is the first free one, and
  // the same 4 in another universe doesn't collide.
  expect([...findPatchConflicts([lamp('a', 1, 4), lamp('b', 4), lamp('c', 5), lamp('d', 4, 1, 2)])]).toEqual([
    'a',
    'b',
  ])
})

it('finds cameras beyond the line between two people', () => {
  const people = [node('p', 'actor'), node('q', 'actor', { x: 100 })]
  const cameras = [
    node('on', 'camera', { x: 50 }),
    node('r', 'camera', { y: 50 }),
    node('o', 'camera', { y: -9 }),
  ]
  // The line runs along y = 0 and is lengthened by half the distance at both ends, from -50 to
  // 150. The camera at y = 0 is on neither side, so the next one, `r`, sets the side and `o` at -9
  // is beyond.
  expect(detect180DegreeLine([...people, ...cameras])).toMatchObject({
    from: { x: -50 },
    to: { x: 150 },
    reference: { id: 'r' },
    offenders: [{ id: 'o' }],
  })
  // With a third person it is unclear which pair the line belongs to, and two people less than one
  // unit apart give no usable direction.
  expect(detect180DegreeLine([...people, node('t', 'actor')])).toBeNull()
  expect(detect180DegreeLine([node('p', 'actor'), node('q', 'actor', { x: 0.5 })])).toBeNull()
})

it('lines things up with others, but not with pictures', () => {
  const others = [node('i', 'background', { x: 101 }), node('c', 'camera', { x: 104, y: 300 })]
  // The background at 101 is nearer but is passed over, so x goes to the camera at 104. Its y of
  // 300 is too far off to pull.
  expect(computeSnap({ id: 'n', x: 100, y: 100 }, others, 1)).toEqual({
    x: 104,
    y: 100,
    guides: [{ type: 'vertical', at: 104 }],
  })
  // With 4 as the third argument the reach shrinks, and the same 4 units are too far. The flag in
  // the next call turns snapping off.
  expect(computeSnap({ id: 'n', x: 100, y: 100 }, others, 4).guides).toEqual([])
  expect(computeSnap({ id: 'n', x: 100, y: 100 }, others, 1, true).x).toBe(100)
  expect(snapToAngle({ x: 0, y: 0 }, 100, 3)).toMatchObject({ y: 0, snappedAngle: 0, didSnap: true })
  // This one lies exactly at 0 degrees, but 4 units are too short a line to snap.
  expect(snapToAngle({ x: 0, y: 0 }, 4, 0).didSnap).toBe(false)
})

describe('a move', () => {
  // Each mark stands at x equal to its time, so a position tells the moment, and its id is the
  // time as text. The node itself is the start, at time 0 with rotation 0.
  const at = (...times: number[]) =>
    node('c', 'camera', {
      linked_shot_id: 's',
      properties: {
        keyframes: times.map((timeMs) => ({
          id: String(timeMs),
          timeMs,
          x: timeMs,
          y: 0,
          rotation: 350,
          linked_subshot_id: `s${timeMs}`,
          controlPointX: null,
          controlPointY: null,
        })),
      },
    })
  const times = (moved: FloorPlanNode) => moved.properties.keyframes?.map(({ timeMs }) => timeMs)

  it('gets marks at its end, each with a shot', () => {
    const { updatedNode, subshotId } = addCameraKeyframe(at(2000), () => ({ id: 'new' }))
    expect(updatedNode.properties.keyframes?.[1]).toMatchObject({
      x: 2000,
      timeMs: 4000,
      linked_subshot_id: 'new',
    })
    expect(subshotId).toBe('new')
    // An actor gets its mark too, but the callback isn't asked for a shot.
    expect(addCameraKeyframe(node('a', 'actor'), () => ({ id: 'new' })).subshotId).toBeNull()
  })

  it('loses a mark with its leg', () => {
    const start = at(2000, 5000, 6000)
    // Taking out 5000 removes its leg of 3000, so 6000 becomes 3000. Taking out 2000 moves both
    // others forward by 2000.
    expect(['5000', '6000', '2000'].map((id) => times(deleteCameraKeyframe(start, id)))).toEqual([
      [2000, 3000],
      [2000, 5000],
      [3000, 4000],
    ])
    // An unknown id answers the very same object, so callers can tell by identity that nothing
    // changed.
    expect(deleteCameraKeyframe(start, 'x')).toBe(start)
  })

  it('takes longer to a mark, and arrives later at all others', () => {
    // The leg to 5000 took 3000 and now takes 1000, so that mark and the one after it come 2000
    // earlier. A negative duration counts as 0.
    expect(times(changeLeg(at(2000, 5000, 6000), '5000', 1000))).toEqual([2000, 3000, 4000])
    expect(times(changeLeg(at(2000, 5000), '2000', -5))).toEqual([0, 3000])
  })

  it('turns the shorter way', () => {
    // From 0 to 350 the shorter way is -10 degrees, and halfway that is -5.
    expect(poseAt(at(2000), 1000)).toMatchObject({ rotation: -5 })
    expect(poseAt(at(2000), 500).x).toBeCloseTo(500)
    expect(poseAt(at(2000), 9000).x).toBe(2000)
    expect([0, 25, 26, 52].map(letterOf)).toEqual(['A', 'Z', 'AA', 'BA'])
  })
})

it('keeps heights readable', () => {
  const high = (heightCm: number | undefined, id = String(heightCm)) =>
    node(id, 'light', { properties: { heightCm } })
  // One centimetre is one unit here, so 250 sits at 50. Then 246 would sit at 54 and is pushed to
  // 62, one gap further; 400 is above the ceiling and is held at 6. The lamp without a height is
  // left out.
  const bands = layoutHeightTicks([high(250), high(250, 'b'), high(246), high(undefined), high(400)], {
    height: 300,
    ceiling: 300,
    gap: 12,
  })
  expect(bands.map(({ heightCm, members, y, nudged }) => [heightCm, members.length, y, nudged])).toEqual([
    [400, 1, 6, true],
    [250, 2, 50, false],
    [246, 1, 62, true],
  ])
  const many = layoutHeightTicks(
    Array.from({ length: 20 }, (_, index) => high(index)),
    { height: 100, ceiling: 300, gap: 12 },
  )
  // Twenty ticks 12 apart need 228 units but have 88, so they must be squeezed between the margins
  // instead of running off the end.
  expect([many[0]?.y, many.at(-1)?.y]).toEqual([6, 94])
})

describe('the lamps of a plan', () => {
  const wall = (y: number, width: number) => node(`wall ${y}`, 'wall', { y, properties: { width } })
  const beam = coneOf(90, 100) ?? []
  const lamp = { x: 0, y: 0, rotation: 0 }
  // Every second number is a y, and the beam points to negative y, so the lowest one with its sign
  // turned is the reach. The points are in the lamp's own frame, which is why this also holds for
  // a turned lamp.
  const farthest = (nodes: FloorPlanNode[], from = lamp) =>
    Math.round(-Math.min(...beamShape(beam, from, solidWalls(nodes)).filter((_, index) => index % 2)))

  it('shine as far as a wall, and out of its windows', () => {
    expect(farthest([])).toBe(100)
    expect(farthest([wall(-60, 400)])).toBe(60)
    expect(farthest([wall(-60, 400)], { ...lamp, rotation: 180 })).toBe(100)
    // It hangs on that one.
    expect(farthest([wall(-2, 400)])).toBe(100)
    // The window spans x from 5 to 35 at a distance of 60. Rays through its edges reach 5 * 100 /
    // 60, about 8, and 35 * 100 / 60, about 58, at the far end.
    const pane = node('pane', 'window', { x: 20, y: -60, properties: { width: 30 } })
    const corners = beamShape(beam, lamp, solidWalls([wall(-60, 400), pane]))
    const beyond = corners.flatMap((x, index) => (corners[index + 1] === -100 ? Math.round(x) : []))
    expect([beyond[0], beyond.at(-1)]).toEqual([8, 58])
  })

  it('are listed by channel, and alike ones without one together', () => {
    const light = (id: string, name: string, properties = {}) =>
      node(id, 'light', { properties: { baseLight: { name }, ...properties } })
    const rows = patchListOf([
      ...['a', 'b'].map((id) => light(id, 'Bulb')),
      light('c', 'Panel', { channel: 12, universe: 2, address: 101, kelvin: 4300, heightCm: 230 }),
      light('d', 'Fresnel', { channel: 2, gel: 'Full CTO' }),
    ])
    // Channels sort as numbers, since as text "12" would come before "2".
    expect(rows.map(({ count, channel, device }) => [channel, device, count])).toEqual([
      ['2', 'Fresnel', 1],
      ['12', 'Panel', 1],
      ['', 'Bulb', 2],
    ])
    expect(rows[1]).toMatchObject({ color: '4300 K', height: '230 cm', address: '2/101' })
  })

  it('are as large as the plan says', () => {
    const [usual, double] = [50, 100].map((ppm) => drawNode(node('a', 'light'), false, ppm))
    expect(double?.width).toBe(2 * (usual?.width ?? 0))
  })
})

it('begins no set-up with a camera beyond the line between two people', () => {
  const crossed = planSetups.filter((setup) => {
    // Drafts have no ids yet, so their index stands in. Set-ups without a line give undefined and
    // drop out of the filter like those with no offenders.
    const nodes = buildCoverage(setup, 50).map((draft, index) => ({ ...draft, id: String(index) }))
    return detect180DegreeLine(nodes)?.offenders.length
  })
  // Comparing ids instead of a count makes a failure name the set-ups concerned.
  expect(crossed.map(({ id }) => id)).toEqual([])
})
