/*
 * Pins down how camera packages get their letters and what follows when a removal changes them.
 * The cases run from the assignment itself, through the labels on offer, to gear rows, category
 * names and camera names that carry a letter. The last ones compare the settings before and after
 * to find the camera that took over a removed one's letter.
 */
import { expect, it } from 'vitest'
import type { CameraPackage, Project } from '@/types'
import { assignCameraPackageLetters, changeCameraPackages, listCameraPackageLetters } from './cameraLetters'
import { findRelettered } from './findRelettered'

/**
 * Builds packages from their stored letter indexes, where 0 is A and undefined means none is
 * stored. Ids count from 1, so p3 is the third permanent package and t1 the first temporary one.
 */
const settings = (permanent: (number | undefined)[], temporary: (number | undefined)[] = []) => {
  const build = (prefix: string) => (letterIndex: number | undefined, index: number) => ({
    id: `${prefix}${index + 1}`,
    letterIndex,
    camera: 'Body',
  })
  return {
    cameraPackages: permanent.map(build('p')),
    temporaryCameraPackages: temporary.map(build('t')),
  }
}

/**
 * Joins the letters in the order of the packages, permanent before temporary.
 */
const lettersOf = (project: Pick<Project, 'settings'>) =>
  [...assignCameraPackageLetters(project).values()].map(({ letter }) => letter).join('')

// In the last case the temporary package holds A and the second permanent one C, so the first
// permanent one gets B although it is listed first. In the third, index 5 is too high for two
// cameras and A is claimed, which leaves B.
it.each([
  ['a stored letter comes first', [1, undefined], [], 'BA'],
  ['the first of several claims wins', [0, 0, 0], [], 'ABC'],
  ['a letter out of range is given up', [5, 0], [], 'BA'],
  ['temporary packages share the letters', [undefined, 2], [0], 'BCA'],
])('gives each camera its own letter: %s', (_case, permanent, temporary, letters) => {
  expect(lettersOf({ settings: settings(permanent, temporary) })).toBe(letters)
})

it('offers only packages with a camera, under their own letters', () => {
  const { cameraPackages } = settings([undefined, undefined, undefined])
  ;(cameraPackages[1] as CameraPackage).camera = ''
  // The package without a camera is not offered but still uses up B, so the third one stays C.
  expect(listCameraPackageLetters({ settings: { cameraPackages } }).map(({ label }) => label)).toEqual([
    'A Cam',
    'C Cam',
  ])
})

it('relabels the rows in the same update when removing cameras changes letters', () => {
  // The shared row has one assignment for each of its three pieces; the others have a single
  // assignment.
  const rows = [
    { id: '1', name: 'Shared', quantity: 3, cameraAssignments: ['A Cam', 'B Cam', 'C Cam'] },
    { id: '2', name: 'Only A', quantity: 1, cameraAssignment: 'A Cam' },
    { id: '3', name: 'Only B', quantity: 1, cameraAssignment: 'B Cam' },
  ]
  const rig = { id: '4', name: 'Rig', quantity: 1, source: 'special-setup', cameraAssignment: 'C Cam' }
  const project: Project = {
    id: 'p',
    name: '',
    settings: settings([0, 1, 2]),
    categories: [
      { id: 'c', name: 'Camera', items: rows },
      { id: 's', name: 'C Cam - Car Rig', items: [rig] },
    ],
    temporaryGear: [],
  }
  // Only the third camera stays. Its stored index 2 is out of range for a single camera, so C
  // becomes A.
  const next = changeCameraPackages(project, (current) => ({
    ...current,
    cameraPackages: current.cameraPackages?.filter(({ id }) => id === 'p3'),
  }))
  expect(lettersOf(next)).toBe('A')
  const [camera, special] = next.categories
  // The list keeps its length: places of removed cameras turn blank and the third follows its
  // camera to A. The row that was for the old A loses its assignment, and must not pass to the
  // camera that is A now.
  expect(camera?.items.map((item) => item.cameraAssignments ?? item.cameraAssignment)).toEqual([
    ['', '', 'A Cam'],
    undefined,
    undefined,
  ])
  // The letter also stands in the category's name, which has to change together with the row
  // inside.
  expect(special).toMatchObject({ name: 'A Cam - Car Rig', items: [{ cameraAssignment: 'A Cam' }] })
})

it('renames cameras that are named after their letter, and no others', () => {
  const { cameraPackages } = settings([0, 1, 2, 3])
  const labels = ['Drone', 'Cam B', 'Cam C', 'D Cam']
  const named = cameraPackages.map((entry, index) => ({ ...entry, label: labels[index] }))
  const project: Project = {
    id: 'p',
    name: '',
    settings: { cameraPackages: named },
    categories: [],
    temporaryGear: [],
  }
  const without = (gone: string) =>
    changeCameraPackages(project, (current) => ({
      ...current,
      cameraPackages: current.cameraPackages?.filter(({ id }) => id !== gone),
    }))
  const namesOf = (next: Project) =>
    listCameraPackageLetters(next).map(({ letter, name }) => `${letter}: ${name}`)
  // Three cameras are left, so the fourth can't keep D and takes the free B. Its label was its
  // letter and follows; Cam C keeps both letter and label.
  expect(namesOf(without('p2'))).toEqual(['A: Drone', 'C: Cam C', 'B: B Cam'])
  expect(namesOf(without('p1'))).toEqual(['B: Cam B', 'C: Cam C', 'A: A Cam'])
})

// Without p1, the third camera's index is too high for two cameras and it moves to the free A.
// Without p3, the first two keep their letters and nobody takes C, so there is nothing to tell.
it.each([
  ['p1', 'Cam 3 is A'],
  ['p3', undefined],
])('tells which camera takes the letter of %s once that is removed', (gone, expected) => {
  const before = { settings: settings([0, 1, 2]) }
  const after = {
    settings: { cameraPackages: before.settings.cameraPackages.filter(({ id }) => id !== gone) },
  }
  const found = findRelettered(before, after)
  expect(found && `${found.name} is ${found.letter}`).toBe(expected)
})
