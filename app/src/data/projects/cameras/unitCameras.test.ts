/*
 * Checks which cameras the label of each single unit names, first for rows that people give to
 * cameras by hand, then for batteries planned from camera packages. The labels are compared as a
 * list with one entry per unit, so both their number and their order count.
 */
import { expect, it } from 'vitest'
import type { CameraPackage, GearItem, Project } from '@/types'
import { camerasOnLabels, regeneratePackageGear, toggleCamera, withQuantity } from '..'

// With three units each of the two cameras gets one and the third stays blank; a single unit has
// to name both.
it.each([
  ['one for each camera, and a spare', 3, ['A Cam', 'B Cam', '']],
  ['a lens set that two cameras share', 1, ['A Cam, B Cam']],
])('names on the labels of units their cameras: %s', (_, quantity, labels) => {
  const item: GearItem = { id: 'row', name: 'Prime set', quantity, cameraAssignments: ['A Cam'] }
  expect(camerasOnLabels(toggleCamera(item, 'B Cam', true, {}, null), {}, null)).toEqual(labels)
})

it.each([
  [['C'], 'CCCC'],
  [['C', 'A'], 'CCAA'],
  [['C', 'A', 'A'], 'CCCC'],
  [['C', 'C'], '    '],
])('names on each label the camera to which a row was given: %j', (presses, labels) => {
  const batteries: GearItem = { id: 'row', name: 'Brick', quantity: 4 }
  // Each press reverses the state of its letter, so a second "A" takes the row away from A again
  // and C gets all four back.
  const given = presses.reduce(
    (item, letter) => toggleCamera(item, letter, !item.cameraAssignments?.includes(letter), {}, null),
    batteries,
  )
  // A blank label becomes a space, so that one character of the expected string stands for one
  // unit.
  expect(camerasOnLabels(given, {}, null).map((label) => label || ' ')).toEqual([...labels])
})

const camera = (id: string, batteryCount: number): CameraPackage => ({
  id,
  camera: 'Body',
  battery: 'Brick',
  batteryCount,
})

/** The batteries that packages ask for. */
function plan(cameraPackages: CameraPackage[]) {
  const project: Project = {
    id: 'p',
    name: '',
    categories: [],
    temporaryGear: [],
    settings: { cameraPackages },
  }
  const rows = regeneratePackageGear({ project }).categories.flatMap(({ items }) => items)
  return { project, bricks: rows.find(({ name }) => name === 'Brick') as GearItem }
}

// The packages ask for 2 and 1, so a fourth battery belongs to nobody. Where they ask for 2 and 2
// but only three are left, no battery can be told apart and each label names both cameras.
it.each([
  ['all for the only camera', [camera('a', 3)], 3, ['A Cam', 'A Cam', 'A Cam']],
  [
    'as many as each camera asks for',
    [camera('a', 3), camera('b', 1)],
    4,
    ['A Cam', 'A Cam', 'A Cam', 'B Cam'],
  ],
  ['a spare that a person added', [camera('a', 2), camera('b', 1)], 4, ['A Cam', 'A Cam', 'B Cam', '']],
  ['fewer than asked for', [camera('a', 2), camera('b', 2)], 3, Array(3).fill('A Cam, B Cam')],
])('names the camera of each battery that packages planned: %s', (_, cameraPackages, quantity, labels) => {
  const { project, bricks } = plan(cameraPackages)
  expect(camerasOnLabels(withQuantity(bricks, quantity), project, null)).toEqual(labels)
})

it('leaves no planned battery without a camera once another one gets some', () => {
  const { project, bricks } = plan([camera('a', 4)])
  // All four were planned for A; giving the row to B as well splits them two and two.
  const shared = toggleCamera(bricks, 'B Cam', true, project, null)
  expect(camerasOnLabels(shared, project, null)).toEqual(['A Cam', 'A Cam', 'B Cam', 'B Cam'])
})
