import { expect, it } from 'vitest'
import type { DayCamera } from '../records/shootingDays'
import { camerasOfNewDay } from './camerasOfNewDay'

const camera = (letter: string, name: string, fields: Partial<DayCamera> = {}): DayCamera => ({
  id: letter,
  letter,
  name,
  packageRef: `package ${letter}`,
  ...fields,
})
const a = camera('A', 'LF')
const b = camera('B', 'FX6')
const c = camera('C', 'Drone')
const packages = [a, b, c].map(({ packageRef = '' }) => packageRef)

it.each([
  ['as the day before had them', [a, b], [a, b], [a, b], ['A LF', 'B FX6']],
  ['with one that has joined the shoot', [a, c], [a, c], [a, b, c], ['A LF', 'B FX6', 'C Drone']],
  ['without one that is there no longer', [a, b, c], [a, b, c], [a, b], ['A LF', 'B FX6']],
  ['without one that somebody has taken off the day', [a], [a, b], [a, b], ['A LF']],
  ['with another body', [a, b], [a, b], [a, camera('B', 'FX9')], ['A LF', 'B FX9']],
  [
    'with the name that somebody gave one',
    [a, { ...b, name: 'Splash' }],
    [a, b],
    [a, camera('B', 'FX9')],
    ['A LF', 'B Splash'],
  ],
  [
    'with a new package in place of a deleted one',
    [a, camera('B', 'Old', { packageRef: 'deleted' })],
    [a, camera('B', 'Old', { packageRef: 'deleted' })],
    [a, b],
    ['A LF', 'B FX6'],
  ],
  ['after a day of an older version', [a, b], null, [a, camera('B', 'FX9'), c], ['A LF', 'B FX6', 'C Drone']],
])('begins a day with its cameras %s', (_case, before, plannedThen, planned, expected) => {
  const earlier = [{ cameraPackages: before, plannedCameras: plannedThen }]
  const cameras = camerasOfNewDay(before, { planned, packageIds: new Set(packages), earlier })
  expect(cameras.map(({ letter, name }) => `${letter} ${name}`)).toEqual(expected)
})

it('takes over settings that are planned otherwise now, unless somebody has noted others', () => {
  const then = camera('A', 'LF', { metadata: { codec: 'ProRes', fps: '25', gamma: 'Log' } })
  const before = { ...then, metadata: { ...then.metadata, fps: '50', lut: 'Night' } }
  const now = camera('A', 'LF', { metadata: { codec: 'RAW', fps: '24' } })
  const earlier = [{ cameraPackages: [before], plannedCameras: [then] }]
  const [first] = camerasOfNewDay([before], { planned: [now], packageIds: new Set(packages), earlier })
  expect(first?.metadata).toEqual({ codec: 'RAW', fps: '50', lut: 'Night' })
})
